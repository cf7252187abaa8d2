import { SIGN_IN_FIRST } from "../../app/chatGPT/chatGPTLink";
import { badgeShowing, chatGPTShowing } from "../pages/chatGPTStates";
import { composing, panelShowing } from "../pages/panelStates";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";

const WINDOW = { width: 700, height: 640 };
const SMALLEST_WINDOW = { width: 560, height: 520 };
const LAST = { by: "Sam Ortiz", summary: 'Searched for "B30"' };

export const SHOTS: readonly Shot[] = [
  { name: "chatgpt", state: chatGPTShowing(), viewport: WINDOW },
  { name: "chatgpt-on", state: chatGPTShowing({ state: "on", last: LAST }), viewport: { width: 1100, height: 900 } },
  {
    name: "chatgpt-troubled",
    state: chatGPTShowing({
      state: "connecting",
      problem: "The Plandrel could not be reached. Tessan keeps trying.",
    }),
    viewport: SMALLEST_WINDOW,
  },
  {
    name: "chatgpt-signed-out",
    state: chatGPTShowing({ email: null, problem: SIGN_IN_FIRST }),
    viewport: WINDOW,
  },
  { name: "chatgpt-large-text", state: { ...chatGPTShowing(), ...LARGE_TEXT }, viewport: SMALLEST_WINDOW },
  { name: "chatgpt-badge", state: { ...composing(), chatGPT: badgeShowing() }, viewport: NORMAL },
  {
    name: "chatgpt-badge-connecting",
    state: panelShowing({ chatGPT: badgeShowing({ state: "connecting", last: null }) }),
    viewport: SMALLEST,
  },
];
