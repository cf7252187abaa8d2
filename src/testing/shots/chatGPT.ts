import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { AT_WORK, badgeShowing, chatGPTShowing, SIGNED_OUT } from "../states/chatGPTStates";
import { composing, panelShowing } from "../states/panelStates";

const WINDOW = { width: 700, height: 640 };
const SMALLEST_WINDOW = { width: 560, height: 520 };
const troubled = chatGPTShowing({
  state: "connecting",
  problem: "The Plandrel could not be reached. Check the internet connection: Tessan tries again in a moment.",
});
const longSummary = badgeShowing({
  last: { by: "Sam Ortiz", summary: 'Searched for "pantry cabinets with soft-close hinges"' },
});

export const SHOTS: readonly Shot[] = [
  { name: "chatgpt", state: chatGPTShowing(), viewport: WINDOW },
  { name: "chatgpt-on", state: AT_WORK, viewport: { width: 1100, height: 900 } },
  { name: "chatgpt-troubled", state: troubled, viewport: SMALLEST_WINDOW },
  { name: "chatgpt-signed-out", state: SIGNED_OUT, viewport: WINDOW },
  { name: "chatgpt-large-text", state: { ...chatGPTShowing(), ...LARGE_TEXT }, viewport: SMALLEST_WINDOW },
  { name: "chatgpt-badge", state: { ...composing(), chatGPT: badgeShowing() }, viewport: NORMAL },
  {
    name: "chatgpt-badge-large-text",
    state: { ...composing(), chatGPT: longSummary, ...LARGE_TEXT },
    viewport: SMALLEST,
  },
  {
    name: "chatgpt-badge-connecting",
    state: panelShowing({ chatGPT: badgeShowing({ state: "connecting", last: null }) }),
    viewport: SMALLEST,
  },
];
