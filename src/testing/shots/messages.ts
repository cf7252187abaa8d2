import type { Page } from "playwright-core";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { MESSAGES, sentMessages } from "../states/messageStates";

const leave = (page: Page) => page.keyboard.press("Escape");
const scrollToLines = (page: Page) => page.locator(".sent-lines").scrollIntoViewIfNeeded();

export const SHOTS: readonly Shot[] = [
  ...Object.entries(MESSAGES).flatMap(([name, state]) => [
    { name: `message-${name}`, state, viewport: NORMAL },
    { name: `message-${name}-small`, state, viewport: SMALLEST },
  ]),
  ...(["email", "sendAgain"] as const).map(name => ({
    name: `message-${name}-large-text-small`,
    state: async () => ({ ...(await MESSAGES[name]()), ...LARGE_TEXT }),
    viewport: SMALLEST,
  })),
  { name: "message-leaving", state: MESSAGES.tooLong, viewport: NORMAL, prepare: leave },
  {
    name: "message-leaving-large-text-small",
    state: async () => ({ ...(await MESSAGES.tooLong()), ...LARGE_TEXT }),
    viewport: SMALLEST,
    prepare: leave,
  },
  { name: "message-sent-lines", state: sentMessages, viewport: NORMAL, prepare: scrollToLines },
  { name: "message-sent-lines-small", state: sentMessages, viewport: SMALLEST, prepare: scrollToLines },
];
