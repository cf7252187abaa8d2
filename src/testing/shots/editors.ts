import type { Page } from "playwright-core";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { EDITORS } from "../states/editorStates";

/** The first Escape only shows what a second one would do. */
const leave = (page: Page) => page.keyboard.press("Escape");
const scrollDown = (page: Page) =>
  page
    .locator(".editor-sheet .scroller")
    .first()
    .evaluate(body => body.scrollTo({ top: body.scrollHeight }));

export const SHOTS: readonly Shot[] = [
  ...Object.entries(EDITORS).flatMap(([name, state]) => [
    { name: `editor-${name}`, state, viewport: NORMAL },
    { name: `editor-${name}-small`, state, viewport: SMALLEST },
  ]),
  { name: "editor-whole", state: EDITORS.quote, viewport: { width: 940, height: 1100 } },
  { name: "editor-end", state: EDITORS.quote, viewport: NORMAL, prepare: scrollDown },
  { name: "editor-leaving", state: EDITORS.doubtful, viewport: NORMAL, prepare: leave },
  {
    name: "editor-leaving-large-text-small",
    state: async () => ({ ...(await EDITORS.doubtful()), ...LARGE_TEXT }),
    viewport: SMALLEST,
    prepare: leave,
  },
  {
    name: "editor-large-text-small",
    state: async () => ({ ...(await EDITORS.quote()), ...LARGE_TEXT }),
    viewport: SMALLEST,
  },
];
