/*
 * Supplies states of the ChatGPT window and its badge by passing made-up statuses through the
 * app's own functions. Both start from `OFF` and lay the given changes over it, so a test names
 * only what matters to it.
 */
import { type ChatGPTStatus, SIGN_IN_FIRST } from "../../app/chatGPT/chatGPTLink";
import { chatGPTBadge, chatGPTWindowState } from "../../app/chatGPT/chatGPTState";
import type { ChatGPTWindowState } from "../../core/chatGPT/chatGPTView";

/**
 * A complete status, so that partial changes always result in a complete one.
 */
const OFF: ChatGPTStatus = { state: "off", email: "anna.keller@quorvel.example", problem: null, last: null };
const LAST = { by: "Sam Ortiz", summary: 'Searched for "B30"' };

/** ChatGPT window with control turned off, unless `changes` differ. */
export function chatGPTShowing(changes: Partial<ChatGPTStatus> = {}): ChatGPTWindowState {
  // Changes come last and win, even when they are null, which is how `SIGNED_OUT` removes the
  // email.
  return chatGPTWindowState({ ...OFF, ...changes }, false);
}

export const SIGNED_OUT = chatGPTShowing({ email: null, problem: SIGN_IN_FIRST });
export const AT_WORK = chatGPTShowing({ state: "on", last: LAST });

/**
 * Unlike the window, the badge starts with control turned on and a last action. A test for any
 * other case has to change these fields.
 */
export const badgeShowing = (changes: Partial<ChatGPTStatus> = {}) =>
  chatGPTBadge({ ...OFF, state: "on", last: LAST, ...changes });
