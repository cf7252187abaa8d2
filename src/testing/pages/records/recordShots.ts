/*
 * Builds lists of named screenshots for the record views, each with a viewport and a function that
 * makes its state. `small` and `both` add the viewport and the "-small" ending, and the two
 * exported lists combine them with the states of each mode.
 */
import type { Page } from "playwright-core";
import type { PanelState } from "../../../core/panel/panelView";
import type { SearchMode } from "../../../core/panel/searchMode";
import { wornWith } from "../../records/themes";
import { NORMAL, type Shot, SMALLEST } from "../../shot";
import {
  companyShowing,
  demoShowing,
  deniedList,
  deniedRecord,
  firstSyncOf,
  longestShowing,
} from "../../states/recordStates";

/**
 * A function rather than a state, so that listing the shots builds none of them.
 */
type Made = () => PanelState | Promise<PanelState>;

const small = (name: string, state: Made) => ({ name: `${name}-small`, state, viewport: SMALLEST });
const both = (name: string, state: Made) => [{ name, state, viewport: NORMAL }, small(name, state)];
export const toEnd = (page: Page) =>
  page.locator(".detail").evaluate(detail => detail.scrollTo(0, detail.scrollHeight));

/**
 * For "customers" the names are customers, customers-small, customers-long, customers-long-small
 * and customers-long-end-small, the last one scrolled down by `toEnd` first.
 */
export function recordShots(mode: SearchMode, text = ""): readonly Shot[] {
  return [
    ...both(mode, () => companyShowing(mode, text)),
    ...both(`${mode}-long`, () => longestShowing(mode)),
    { ...small(`${mode}-long-end`, () => longestShowing(mode)), prepare: toEnd },
  ];
}

/**
 * The refreshing and unrefreshed shots take two moments of `deniedRecord`, and each shot calls it
 * anew.
 */
export function directoryShots(mode: "customers" | "invoices"): readonly Shot[] {
  return [
    small(`${mode}-demo`, () => demoShowing(mode)),
    small(`${mode}-large-text`, () => ({ ...demoShowing(mode), ...wornWith({ textSize: 1.4, boldText: true }) })),
    small(`${mode}-none`, () => demoShowing(mode, "so-002", "draft")),
    small(`${mode}-loading`, () => firstSyncOf(mode)),
    small(`${mode}-denied`, () => deniedList(mode)),
    ...both(`${mode}-refreshing`, async () => (await deniedRecord(mode)).reading),
    ...both(`${mode}-unrefreshed`, async () => (await deniedRecord(mode)).denied),
  ];
}
