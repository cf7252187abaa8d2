import type { Page } from "playwright-core";
import { NORMAL, type Shot, SMALLEST } from "../shot";
import { DESIGN_STATES } from "../states/designStates";

const { found, many, none, failed, notAllowed } = DESIGN_STATES;

const prepare = (page: Page) =>
  page.locator(".designs").evaluate(designs => designs.closest("section")?.scrollIntoView({ block: "center" }));

export const SHOTS: readonly Shot[] = [
  { name: "designs", state: found, viewport: NORMAL, prepare },
  { name: "designs-small", state: found, viewport: SMALLEST, prepare },
  { name: "designs-many-small", state: many, viewport: SMALLEST, prepare },
  { name: "designs-none-small", state: none, viewport: SMALLEST, prepare },
  { name: "designs-failed", state: failed, viewport: NORMAL, prepare },
  { name: "designs-not-allowed-small", state: notAllowed, viewport: SMALLEST, prepare },
];
