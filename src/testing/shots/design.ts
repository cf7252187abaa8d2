import type { Page } from "playwright-core";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { QUOTES } from "../states/quoteStates";

const toDesign = (page: Page) => page.getByRole("button", { name: "Open design" }).focus();

export const SHOTS: readonly Shot[] = [
  { name: "design-opened", state: QUOTES.design, viewport: NORMAL, prepare: toDesign },
  { name: "design-notes", state: QUOTES.designNotes, viewport: NORMAL, prepare: toDesign },
  { name: "design-notes-top-small", state: QUOTES.designNotes, viewport: SMALLEST },
  { name: "design-notes-small", state: QUOTES.designNotes, viewport: SMALLEST, prepare: toDesign },
  {
    name: "design-large-text-small",
    state: async () => ({ ...(await QUOTES.designNotes()), ...LARGE_TEXT }),
    viewport: SMALLEST,
  },
];
