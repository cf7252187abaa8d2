import type { AppModel } from "../../app/appModel";
import { panelState } from "../../app/panel/panelState";
import { catalogOf } from "../../core/catalog/catalog";
import type { InventoryItem } from "../../core/catalog/inventoryItem";
import type { ItemDetail, ItemRow, ItemsPane } from "../../core/catalog/itemsView";
import type { PanelState } from "../../core/panel/panelView";
import { ZohoRequestsLimited } from "../../core/zoho/zohoLimits";
import { demoModel, testModel } from "../people/models";
import { signedInFiles, signedInModel } from "../people/signedIn";
import { connectionWith } from "../service/plandrel";

export const BUILD = ["1.2.0", "0a1b2c3d4e5f"] as const;

/** Panel at the first start, with the test's own changes. */
export function panelShowing(changes: Partial<PanelState> = {}): PanelState {
  return { ...panelState(testModel(), ...BUILD), ...changes };
}

/** Composer in the demo with two lines, after `then` has changed it. */
export function composing(then: (app: AppModel) => void = () => {}): PanelState {
  const app = demoModel();
  for (const rows of [0, 0, 1]) {
    app.items.moveSelection(rows);
    app.quoteActions.addSelectedToQuote();
    app.quote.edits.settleEdits();
  }
  app.quoteActions.showQuoteComposer();
  app.toast.clear();
  then(app);
  return panelState(app, ...BUILD);
}

/** Panel with as much content as possible: a long company name, every banner, a large quote and key hints. */
export const crowdedPanel = panelShowing({
  organizationName:
    "Quorvel Cabinets of Northern New England and the Maritime Provinces, Incorporated, Wholesale Division",
  banners: [
    { text: "Demo · Fictional products, customers, and documents", symbol: "theatermasks", info: true },
    { text: "Alt+Space is taken by another program. Choose other keys in Settings.", symbol: "keyboard" },
    {
      text: "The catalog could not be read because Zoho Inventory didn’t answer in time. Prices and stock are 2 days old and may have changed since. Check the connection, then press Ctrl+Shift+R to read the catalog again.",
      symbol: "exclamationmark.triangle",
    },
  ],
  quoteButton: {
    ...{ count: "1250", filled: true, expanded: false, highlighted: true },
    accessibility: "Show quote with 200 lines, $236,250.00",
  },
  footer: { ...composing().footer, right: "Estimated total · $12,345.00" },
});

const LONG_NEWS =
  "Converted 12 lines to assembled. Quantities kept; replacement catalog prices applied. Enter missing selling rates before creating the quote.";

export const longToast = composing(({ toast }) => toast.show(LONG_NEWS, true));

/** Composer with a step to undo, which has a long name, and a step to redo. */
export const undoOffered = composing(({ quote }) => {
  quote.edits.edit(
    { shippingText: "0" },
    "Applied Preferred contractors and property managers of Greater Columbus, 2026",
  );
  quote.edits.settleEdits();
  quote.clear();
  quote.undo();
});

interface ItemChanges {
  readonly panel?: Partial<PanelState>;
  readonly pane?: Partial<ItemsPane>;
  readonly row?: Partial<ItemRow>;
  readonly detail?: Partial<ItemDetail>;
}

/** Catalog of the demo with one item selected, and the test's own changes. */
export function itemsShowing(sku: string, { panel, pane, row, detail }: ItemChanges = {}): PanelState {
  const app = demoModel();
  app.items.showAll();
  app.items.query = "";
  app.items.selectByID(app.items.results.find(item => item.sku === sku)?.id);
  const state = panelState(app, ...BUILD);
  if (state.items?.detail?.sku !== sku) throw new Error(`The demo has no ${sku}.`);
  const items: ItemsPane = {
    ...state.items,
    rows: state.items.rows.map(shown => (shown.selected ? { ...shown, ...row } : shown)),
    detail: { ...state.items.detail, ...detail },
    ...pane,
  };
  return { ...state, items, ...panel };
}

/** Search with 100 results, numbered from `first`. `selected` is the number of the selected result. */
export function manyMatches(selected: number, first = 0): PanelState {
  const state = itemsShowing("B30_WS");
  const [row] = state.items?.rows ?? [];
  if (!state.items || !row) return state;
  const rows = Array.from({ length: 100 }, (_, place) => {
    const number = first + place;
    const sku = `B${number}_WS`;
    return { ...row, id: String(number), sku, photoSKU: sku, selected: number === selected };
  });
  return { ...state, selectedID: String(selected), items: { ...state.items, rows } };
}

function nothingFound(): PanelState {
  const app = demoModel();
  app.items.query = "b30 walnut";
  return panelState(app, ...BUILD);
}

export const noItems = nothingFound();

/** Search for a complete SKU that a filter hides. `others` are more items in the catalog. */
export function hiddenItem(...others: readonly InventoryItem[]): PanelState {
  const app = demoModel();
  app.catalog.replace(catalogOf([...app.catalog.current.items, ...others]));
  app.preferences.change({ catalogCategory: "uncategorized" });
  app.items.query = "b30_ws";
  return panelState(app, ...BUILD);
}

function firstSync(): PanelState {
  const app = signedInModel(signedInFiles(connectionWith()), {});
  app.items.sync();
  return panelState(app, ...BUILD);
}

export const loadingItems = firstSync();

/** Enables the buttons that the demo disables. */
const LIVE = { openDisabled: false, refreshDisabled: false };
export const refreshingItem = itemsShowing("B30_WS", {
  panel: { banners: [] },
  pane: { syncDisabled: false },
  detail: { ...LIVE, refreshing: true, refreshDisabled: true },
});
export const unrefreshedItem = itemsShowing("B30_WSx", {
  panel: { banners: [] },
  pane: { syncDisabled: false },
  detail: { ...LIVE, detailError: `Could not refresh. ${new ZohoRequestsLimited("inventory", 0).ofRefresh}` },
});

const LONG = {
  name: "30″ × 34½″ × 24″ White Shaker Base Cabinet with two full-extension soft-close drawers, adjustable shelf, concealed hinges, finished left end panel and reinforced plywood box for stone counters · Assembled",
  sku: "B30-2DR-FE-SC-FINISHED-LEFT-PLYWOOD-REINFORCED_WSx",
  price: "$1,234,567.00",
  inactive: true,
};

/** Item with a name of 200 characters, and with equally long numbers. */
export const longItem = itemsShowing("B30_WSx", {
  row: { ...LONG, quantity: "×1250" },
  detail: { ...LONG, available: "1234.0625" },
});

/** Command palette in the demo, after the commands `picked` were used. */
export function paletteShowing(...picked: readonly string[]): PanelState {
  const app = demoModel();
  for (const id of picked) app.palette.record(id);
  app.palette.open();
  return panelState(app, ...BUILD);
}

function tourCards(): readonly PanelState[] {
  const app = testModel();
  app.tour.startTour();
  return app.tour.tourSteps.map(() => {
    const state = panelState(app, ...BUILD);
    app.tour.moveTour(1);
    return state;
  });
}

/** Every card of the tour at the first start. */
export const TOUR_CARDS = tourCards();
