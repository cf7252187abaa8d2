/*
 * Brings the trim sheet into one situation after another through the same intents the page sends,
 * and takes the panel state that results. Most recipes share one helper, which sets up a kitchen,
 * includes crown, runs the recipe's own steps and takes the state last. Answers to be held or
 * dropped are arranged before the step that asks for them.
 */
import { panelState } from "../../app/panel/panelState";
import type { PanelState } from "../../core/panel/panelView";
import { dec } from "../../core/values/decimal";
import { testModel } from "../people/models";
import { Quoting, smallShop } from "../people/quoting";
import { BASES, Trimming } from "../people/trimming";
import { MemoryService } from "../service/memoryService";
import { PRICE_LIST_RATES } from "../service/quote/priceLists";
import { FloorPlans, KITCHEN_DESIGN, TRIM } from "../service/quote/trim";
import { PRICE_LIST_IDS } from "../service/zoho/zohoBooks";
import { BUILD } from "./panelStates";
import { shown } from "./quoteStates";

const KITCHEN = { ...BASES, SB36_WS: 1, W3030_WS: 3, W2430_WS: 2, SHOE_WS: 1 };
/**
 * The recipes that use this link never ask for the design.
 */
const NOT_IN_THE_CLOUD = { design: { ...KITCHEN_DESIGN, cloud: false } };
const LONG_NAME = "Abernathy-Featherstonehaugh lake house, kitchen and butler's pantry, second revision";

async function kitchen(link: object, act: (at: Trimming) => unknown = () => {}): Promise<PanelState> {
  const at = await Trimming.over(KITCHEN, link);
  at.send.setTrimIncluded("crown", true);
  await act(at);
  // Comes after the recipe's steps, so that a toast they raised doesn't get into the state.
  at.app.toast.clear();
  return shown(at);
}

/**
 * Waits for rest, so that what a recipe then arranges for the rates meets its own request and not
 * one begun by this choice.
 */
async function withPriceList(at: Trimming): Promise<void> {
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  await at.atRest();
}

/** Every state of "Toe kick & molding", for tests of the page. */
export const TRIMS = {
  estimated: () => kitchen(NOT_IN_THE_CLOUD),
  /** Design with gray lower cabinets and a white island. */
  colours: async () => {
    const at = await Trimming.over({ B24_GS: 2, SB36_GS: 1, LS36_GS: 1, DB36_WS: 2, W3030_WS: 3, TK8_NS: 3 });
    return shown(at);
  },
  unreadable: () =>
    kitchen(NOT_IN_THE_CLOUD, ({ send }) => {
      send.typeTrimLength("toe-kick", `10' 6"`);
      send.highlightTrim("crown");
      send.typeTrimLength("crown", "two walls");
    }),
  design: () => kitchen({}),
  asking: () => kitchen({}, at => at.askDesignAndWait()),
  exact: () => kitchen({}, at => at.askDesign()),
  estimatedAgain: () => kitchen({}, at => at.askDesign().then(() => at.send.setTrimIncluded("shoe", false))),
  /** The quote already has trim of every kind. Some of it is counted again, and some stays. */
  changing: () =>
    kitchen(NOT_IN_THE_CLOUD, async at => {
      const skus = ["TK8_WS", "CM2_WS", "CM4_WS", "SM8_WS", "SBM8_WS", "OCM8_WS", "LRM8_WS"];
      // The sheet is closed while the lines are added and opened again once all is at rest, so it
      // opens on a quote that already has them.
      at.send.closeTrim();
      // A SKU the catalog doesn't find is left out instead of failing.
      const items = skus.flatMap(sku => at.app.catalog.lineItemFor("", sku) ?? []);
      // Copies with long SKUs: "TK8_WS" becomes "TK8-FINISHED-LEFT-PLYWOOD_WS". The id gets a
      // prefix, so that a copy isn't taken for its original.
      const long = items.map(item => ({
        ...item,
        id: `long ${item.id}`,
        sku: item.sku.replace("_", "-FINISHED-LEFT-PLYWOOD_"),
      }));
      // With all seven SKUs found, this adds ten lines of 4 each: the seven and the first three
      // long copies.
      at.quote.lines.addLines(
        [...items, ...long.slice(0, 3)].map(item => ({ item, quantity: dec("4") })),
        false,
      );
      await at.atRest();
      at.send.openTrim("click");
      at.send.chooseTrim("crown", "CM2_WS");
      at.send.setTrimIncluded("scribe", false);
    }),
  notAnswered: () =>
    kitchen({}, at => {
      at.service.next(TRIM, { answer: "dropped" });
      return at.askDesign();
    }),
  longNames: () =>
    kitchen({}, at => {
      const runs = { "toe-kick": [132, 78], crown: [1350.125, 1080, 12.75], base: [24], scribe: [34.5, 30] };
      const notes = { crown: `Crown won't fit under the ceiling in ${LONG_NAME}.`, shoe: "Shoe was drawn by hand." };
      const plan = { name: LONG_NAME, toeKickSKU: "TK8-FINISHED-PLYWOOD_WS", runs, notes };
      // Replaces the plan under the design's id before the design is asked for, so the answer is
      // made from this one.
      at.service.zoho.of(FloorPlans).byID.set(KITCHEN_DESIGN.id, plan);
      for (const role of ["light-rail", "base", "corner", "scribe"]) at.send.setTrimIncluded(role, true);
      return at.askDesign();
    }),
  pricing: () =>
    kitchen(NOT_IN_THE_CLOUD, async at => {
      await withPriceList(at);
      at.service.hold(PRICE_LIST_RATES);
      // Not awaited: the rates are held, so the state is taken while the quote still waits for
      // them.
      at.send.setTrimOnQuote(at.sheet.version);
    }),
  notPriced: () =>
    kitchen(NOT_IN_THE_CLOUD, async at => {
      await withPriceList(at);
      // Two answers are dropped, since one alone would let a second try succeed. Only the number
      // of words counts here, not what they say.
      for (const _ of ["at first", "again"]) at.service.next(PRICE_LIST_RATES, { answer: "dropped" });
      await at.set();
    }),
  async demo() {
    const app = testModel();
    app.connection.useDemo();
    app.quoteActions.addSelectedToQuote();
    app.trim.open(false);
    app.toast.clear();
    return panelState(app, ...BUILD);
  },
  async none() {
    const zoho = smallShop();
    // Must come before the service is made and the quoting is ready, so that the catalog never has
    // this toe kick.
    zoho.items = zoho.items.filter(({ sku }) => sku !== "TK8_WS");
    const at = await new Quoting(new MemoryService(zoho)).ready();
    at.send.openTrim("click");
    return shown(at);
  },
} satisfies Record<string, () => Promise<PanelState>>;
