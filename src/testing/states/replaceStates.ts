/*
 * Puts the panel into the stages of replacing a quote's lines and hands back the state at that
 * moment. Entries start from a quote of their own, drive it through `replacing`, and end with
 * `shown`. What the price list service will do has to be arranged before `applyReplace`, which is
 * why `locked` and `failed` set it up first.
 */
import type { PanelState } from "../../core/panel/panelView";
import type { Quoting } from "../people/quoting";
import { PRICE_LIST_RATES } from "../service/quote/priceLists";
import { atTradePrices, kitchen, quoting, shown } from "./quoteStates";

/** Opens "Replace lines" for the line at `place`, and picks the first result of each search. */
export function replacing(at: Quoting, place: number, ...searches: readonly string[]): Quoting {
  at.send.openReplace(at.pane.lines[place]?.id);
  for (const search of searches) {
    at.send.searchReplacement(search);
    at.send.pickFirstReplacement();
  }
  return at;
}

/** Every state of "Replace lines", for tests of the page. */
export const REPLACING = {
  opened: async () => shown(replacing(await kitchen(), 1)),
  picked: async () => shown(replacing(await kitchen(), 2, "db18", "b1")),
  async long() {
    const at = replacing(await quoting(200), 120, "b15", "b18", "panel_custom", "plywood", "w");
    // The ticked line, at place 122, is another one than the line at 120 that opened "Replace
    // lines".
    at.send.tickReplaceLine(at.pane.lines[122]?.id, true);
    return shown(at);
  },
  async longNames() {
    const at = await quoting(["B30_WS", "PANEL_CUSTOM", "B30-2DR-FE-SC-FINISHED-LEFT-PLYWOOD_WSx"]);
    at.send.setQuantity("7002", "1,250");
    return shown(replacing(at, 2, "panel_custom", "plywood"));
  },
  noMatches: async () => shown(replacing(await kitchen(), 0, "zzz")),
  async locked() {
    const at = replacing(await atTradePrices(), 2, "b18");
    at.service.hold(PRICE_LIST_RATES);
    at.send.applyReplace();
    return shown(at);
  },
  async failed() {
    const at = replacing(await atTradePrices(), 2, "b18");
    // Two dropped answers are queued, so a second request for the rates fails like the first. The
    // words only set the number of rounds.
    for (const _ of ["at first", "again"]) at.service.next(PRICE_LIST_RATES, { answer: "dropped" });
    at.send.applyReplace();
    await at.atRest();
    return shown(at);
  },
} satisfies Record<string, () => Promise<PanelState>>;
