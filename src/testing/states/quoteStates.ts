/*
 * Plays a user of the quote composer and captures the panel at chosen moments. `quoting` sets up a
 * shop, a customer and lines; `kitchen`, `lacking` and `inheriting` build on it; and the entries
 * of `QUOTES` make further changes and end in `shown`. Most steps send a request and return at
 * once, so a state needs `atRest` to show the outcome, and leaves it out to show work in progress.
 * Answers for the simulated service must be set before the step that asks for them.
 */
import { clock } from "../../app/http/runtime";
import { panelState } from "../../app/panel/panelState";
import type { PanelState } from "../../core/panel/panelView";
import { plainText } from "../../core/quote/quoteText";
import { Decimal } from "../../core/values/decimal";
import { Quoting, smallShop } from "../people/quoting";
import { MemoryService } from "../service/memoryService";
import { finishInTessan } from "../service/quote/plandrelPage";
import { PRICE_LIST_RATES } from "../service/quote/priceLists";
import { SHIPPING } from "../service/quote/shipping";
import { Refusal } from "../service/routes";
import { showroom, zohoItem, zohoSays } from "../service/zoho/zoho";
import { LOCATION_IDS, PRICE_LIST_IDS, TAX_IDS } from "../service/zoho/zohoBooks";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { CREATE_ESTIMATE } from "../service/zoho/zohoEstimates";
import { BUILD } from "./panelStates";

const KITCHEN = ["B30_WS", "W3030_WS", "SB36_WS"];
const LONG_SKU = "B30-2DR-FE-SC-FINISHED-LEFT-PLYWOOD_WSx";
const LONG_NAME = "Abernathy-Featherstonehaugh Custom Kitchens, Baths and Fine Millwork of Greater Columbus, LLC";

/** Panel with only eight search results, because drawing all would take longer than most tests. */
export function shown({ app }: Pick<Quoting, "app">): PanelState {
  const state = panelState(app, ...BUILD);
  // Cuts the rows in a copy, so the app keeps all its results. When there are no items, the empty
  // value passes through as it is.
  return { ...state, items: state.items && { ...state.items, rows: state.items.rows.slice(0, 8) } };
}

/** Opens the composer with a line for each of `items`. A number adds that many items. */
export async function quoting(items: readonly string[] | number, customer?: string): Promise<Quoting> {
  const zoho = showroom();
  // Ids 7001 and 7002 are used by later steps to set quantities and rates. The first item has no
  // rate, and the second has 3 in stock.
  zoho.items = [
    ...zoho.items,
    zohoItem("7001", "PANEL_CUSTOM", 0, { name: "Finished end panel, cut to size", rate: null }),
    zohoItem("7002", LONG_SKU, 3, {
      name: "30″ White Shaker Base Cabinet with two full-extension soft-close drawers and a finished left end panel",
      rate: 1234.5678,
    }),
  ];
  // Replaces the showroom's contacts with those of the small shop and two more. Id 21 is the
  // customer that `design` names.
  zoho.of(Contacts).all = [
    ...smallShop().of(Contacts).all,
    zohoContact("21", "Olivia Nguyen", {
      company_name: "Maple Street Remodeling",
      contact_persons: [{ is_primary_contact: true, mobile: "(614) 555-0187" }],
    }),
    zohoContact("22", LONG_NAME, { company_name: "Abernathy-Featherstonehaugh Holdings, Incorporated" }),
  ];
  // The records are complete before the app starts, since the catalog is read from it right below.
  const at = await new Quoting(new MemoryService(zoho)).ready();
  // Without a customer the quote has none, which `refused` relies on.
  if (customer) await at.choose(customer);
  const catalog = at.app.catalog.current.items;
  // A number takes items from the start of the catalog, or all of them if it has fewer. SKUs keep
  // the order in which they are given, and one that the catalog lacks adds no line.
  const chosen =
    typeof items === "number"
      ? catalog.slice(0, items)
      : items.flatMap(sku => catalog.filter(item => item.sku === sku));
  for (const [place, item] of chosen.entries()) {
    at.quote.lines.add(item);
    // Quantities go 1, 2, 3, 1 and so on, so neighboring lines differ. The line must be added
    // first, because it is found by its item's id.
    at.quote.lines.setQuantity(Decimal.of(1 + (place % 3)), item.id);
  }
  await at.atRest();
  // Comes after the wait, since work still under way could raise another toast.
  at.app.toast.clear();
  return at;
}

/** Quote with three lines for a customer, ready to be created. */
export function kitchen(customer = "Olivia"): Promise<Quoting> {
  return quoting(KITCHEN, customer);
}

export async function atTradePrices(): Promise<Quoting> {
  const at = await kitchen();
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  // Prices of the list come with a request of their own, so the lines have them only after this
  // wait.
  await at.atRest();
  return at;
}

/** Quote with more of its second item than in stock. The last item is out of stock. */
async function lacking(): Promise<Quoting> {
  const at = await quoting(["B30_WS", LONG_SKU, "PANEL_CUSTOM"], "Olivia");
  // One more than the 3 in stock.
  at.send.setQuantity("7002", "4");
  // Books has no rate for this item, so the quote gets one here.
  at.send.setRate("7001", "85");
  at.quote.tell(null);
  return at;
}

/**
 * Awaits `act` but not the requests it starts, so `act` has to wait for them itself unless the
 * state should show them pending. An omitted customer falls back to the default of `kitchen`.
 */
async function kitchenAfter(act: (at: Quoting) => unknown, customer?: string): Promise<PanelState> {
  const at = await kitchen(customer);
  await act(at);
  return shown(at);
}

/**
 * Presses Create, waits for the outcome, and returns to the composer, so that the captured state
 * shows the composer after Create.
 */
async function create(at: Quoting): Promise<void> {
  at.send.createOrOpenQuoteDraft();
  await at.atRest();
  at.app.quoteActions.showQuoteComposer();
}

/** Composer in which Create asks about entries from another customer's quote. */
export async function inheriting(): Promise<Quoting> {
  const at = await kitchen("Abernathy");
  at.send.setDiscountKind("percentage");
  at.send.setDiscountText("12.5");
  at.send.setShippingText("75");
  at.send.selectLocation(LOCATION_IDS.warehouse);
  at.send.setSheet("project", "Lake house");
  // The first customer's quote is created with its entries before the customer changes. That makes
  // the discount, shipping, location and project another customer's entries for the next quote.
  await create(at);
  await at.choose("Olivia");
  at.app.toast.clear();
  return at;
}

/** Quote that lacks a cabinet, since Books gave no price for it, and has entries from another customer's quote. */
async function wanting(): Promise<Quoting> {
  const at = await inheriting();
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  await at.atRest();
  // Refuses a single request. It has to come after the wait above, or the request for the whole
  // quote's prices would use it up.
  at.service.next(PRICE_LIST_RATES, { answer: new Refusal(400, { error: "Not now." }) });
  for (const sku of ["W3036_WS", "DB18_WS"]) {
    const item = at.app.catalog.current.items.find(each => each.sku === sku);
    if (item) at.quote.lines.add(item);
    // Waiting within the loop gives each cabinet its own request, so the refusal meets the first
    // one and the second is priced as usual.
    await at.atRest();
  }
  at.app.toast.clear();
  return at;
}

/** Every state of the composer, for tests of the page. */
export const QUOTES = {
  empty: async () => shown(await quoting([])),
  ready: async () => shown(await kitchen()),
  long: async () => shown(await quoting(200, "Olivia")),
  async longNames() {
    const at = await quoting([LONG_SKU, "PANEL_CUSTOM", "HINGE_SC"], "Abernathy");
    // Typed with a thousands separator, as a user might.
    at.send.setQuantity("7002", "1,250");
    return shown(at);
  },
  async largeTotal() {
    const at = await quoting([LONG_SKU], "Elena");
    // At a rate of 1234.5678, this many come to about 1.54 million.
    at.send.setQuantity("7002", "1,250");
    return shown(at);
  },
  short: async () => shown(await lacking()),
  async stale() {
    const at = await lacking();
    // The replacement below calls this saved function. If it read `clock.now` instead, it would
    // call itself without end.
    const { now } = clock;
    // Moves the clock 16 minutes ahead, just while the state is computed, so the stock looks that
    // much older. `shown` is synchronous, so no other code runs at the shifted time, and the clock
    // is put back before the state is returned.
    clock.now = () => now() + 16 * 60_000;
    const state = shown(at);
    clock.now = now;
    return state;
  },
  wanting: async () => shown(await wanting()),
  changed: () =>
    kitchenAfter(async at => {
      await create(at);
      // The first line goes from 1 to 4 after the quote was created, so the composer differs from
      // what Books has.
      at.send.setQuantity(at.pane.lines[0]?.id ?? "", "4");
      await at.atRest();
      at.app.toast.clear();
    }),
  discounted: () =>
    kitchenAfter(({ send }) => {
      send.setDiscountKind("percentage");
      send.setDiscountText("10");
      send.setShippingText("125.00");
    }),
  discountError: () =>
    kitchenAfter(({ send }) => {
      send.setDiscountKind("percentage");
      // More than the whole price, so this percentage can't be applied.
      send.setDiscountText("110");
    }),
  pictureOnly: () =>
    kitchenAfter(({ send }) => {
      send.setTaxMode("picture");
      send.setSheet("project", "Lake house kitchen");
      send.setSheet("number", "QT-000123");
      send.setSheet("assemblyFeeText", "1,250");
    }),
  pictureErrors: () =>
    kitchenAfter(({ app, send }) => {
      send.setTaxMode("picture");
      // Just above 100 percent, and the fee below is less than zero, so two fields are in error at
      // once.
      send.setPictureTax("percentageText", "101");
      send.setSheet("assemblyFeeText", "-5");
      app.pictures.notice =
        "Cabinet photos could not be updated. Saved photos stay available. The storefront answered 503.";
    }, "Abernathy"),
  calculating: () =>
    kitchenAfter(({ service, send }) => {
      // Keeps the shipping request open. It must be held before the calculation starts, and
      // nothing waits for it, so the state is caught midway.
      service.hold(SHIPPING);
      send.setShippingDestination("482 Maple Street, Dublin, OH 43017");
      send.calculateShipping();
    }),
  byTheMile: () => kitchenAfter(at => at.calculate("482 Maple Street, Dublin, OH 43017")),
  leastCharge: () => kitchenAfter(at => at.calculate("48 Abernathy-Featherstonehaugh Boulevard, Upper Arlington, OH")),
  noRoute: () => kitchenAfter(at => at.calculate("Maple Street")),
  exempt: () => kitchenAfter(() => {}, "Carmen"),
  taxGone: () =>
    kitchenAfter(async at => {
      at.send.selectTax(TAX_IDS.ohio);
      // The tax is chosen while Books still has it, and then removed there. The sync tells the app
      // about the loss.
      at.books.taxes = at.books.taxes.filter(tax => tax.tax_id !== TAX_IDS.ohio);
      await at.sync();
    }),
  matching: () => kitchenAfter(at => at.pick("Bill")),
  pricing: () =>
    kitchenAfter(({ service, send }) => {
      // Held before the list is chosen, so the panel is seen while it waits for prices.
      service.hold(PRICE_LIST_RATES);
      send.selectPriceList(PRICE_LIST_IDS.trade);
    }),
  // Has no wait, unlike `create`, so the request is still under way when the state is taken.
  creating: () => kitchenAfter(({ send }) => send.createOrOpenQuoteDraft()),
  created: () => kitchenAfter(create),
  notOpened: () =>
    kitchenAfter(at => {
      // Replaced before the button is pressed, so that opening the page fails.
      at.app.options.platform.openURL = () => Promise.reject(new Error("No browser."));
      at.send.openQuoteInPlandrel();
      return at.atRest();
    }),
  design: () =>
    kitchenAfter(at => {
      // The design has the same customer as the quote, contact 21, and two SKUs that are already
      // on it.
      at.finishDesign(finishInTessan({ B30_WS: 2, W3030_WS: 3 }, { customerId: "21" }));
      return at.atRest();
    }),
  designNotes: () =>
    kitchenAfter(at => {
      const design = { id: "k7Qe2", name: `${LONG_NAME}, showroom kitchen`, cloud: true };
      // Here the design belongs to customer 99 instead of the quote's 21, and it names a quote
      // that already exists in Books.
      const others = { design, customerId: "99", booksQuote: { id: "4100", number: "QT-000042" } };
      at.finishDesign(finishInTessan({ B30_WS: 2, "BLB42-45_WS": 1, OC3396_WS: 1 }, others));
      return at.atRest();
    }),
  unconfirmed: () =>
    kitchenAfter(at => {
      // Create gets no response, so the app can't tell whether Books made the estimate.
      at.service.next(CREATE_ESTIMATE, { answer: "dropped" });
      return create(at);
    }),
  /** An assistant's quote has no tax, although its customer pays tax. */
  async untaxed() {
    const at = await kitchen();
    const { draft } = at.quote;
    // Writes the current draft as text without its tax, and reads that text back into the same
    // composer.
    at.quote.importing.importQuoteText(plainText({ ...draft, tax: null }, "USD"));
    return shown(at);
  },
  async inherited() {
    const at = await inheriting();
    // This is the second Create. The first one, within `inheriting`, made the other customer's
    // quote.
    await create(at);
    return shown(at);
  },
  /** Create was pressed without a customer. */
  async refused() {
    const at = await quoting(KITCHEN);
    await create(at);
    return shown(at);
  },
  /** Books has refused the quotes of two customers. The composer has a third customer's quote. */
  async left() {
    const at = await kitchen("Abernathy");
    const refusal = { answer: zohoSays(400, { code: 4, message: "The customer's credit limit has been reached." }) };
    // These are the next customers, not the refused ones. The first pass has the opening
    // customer's quote refused and moves on to the first name; the second has that quote refused
    // and moves on to the last name, whose quote stays in the composer with one cabinet.
    for (const customer of ["Bill", "Ann"]) {
      // Answers one request, so it is set again in each pass.
      at.service.next(CREATE_ESTIMATE, refusal);
      await create(at);
      // Empties the composer before the next customer is chosen, so the refused quote's lines
      // don't carry over.
      at.send.clearQuote();
      await at.choose(customer);
      await at.add("B30_WS");
    }
    at.quote.tell(null);
    at.app.toast.clear();
    return shown(at);
  },
} satisfies Record<string, () => Promise<PanelState>>;
