/*
 * Prepares panel states of two lists of past sales, the Shopify orders and the sales history, for
 * tests of the page. The app is the demo, an office with company records, or an office whose
 * service gives a prepared answer. `showing` then waits for the app to be ready, does the acts as
 * panel intents, and returns the panel once the list is loaded. States that must be caught during
 * reading or after signing out take the panel state themselves after further steps.
 */
import type { AppModel } from "../../app/appModel";
import { panelState } from "../../app/panel/panelState";
import type { PanelState } from "../../core/panel/panelView";
import type { JSONObject } from "../../core/values/json";
import { panelIntents } from "../../main/panel/panelIntents";
import { nextTurn } from "../computer/timers";
import { demoModel, testWindows } from "../people/models";
import { officeModelAt } from "../people/office";
import { shopifyAnswer, shopifyPaymentAnswer } from "../records/shopifyOrders";
import { company } from "../service/company/company";
import { MemoryService } from "../service/memoryService";
import { Refusal } from "../service/routes";
import { SALES_HISTORY } from "../service/shop/salesHistory";
import { SHOPIFY_ORDERS } from "../service/shop/shopifyOrders";
import { ZohoRecords } from "../service/zoho/zoho";
import { BUILD } from "./panelStates";

type Send = ReturnType<typeof panelIntents>;
/**
 * These names are also properties of `AppModel`, and `showing` uses them to find the list to wait
 * for.
 */
type List = "shopifyOrders" | "salesHistory";

const LONG_NAME = "Abernathy-Featherstonehaugh Custom Kitchens, Baths and Fine Millwork of Greater Columbus, LLC";

/** Does each of `acts`, and waits until the list is loaded after each. */
async function showing(app: AppModel, name: List, ...acts: readonly ((send: Send) => void)[]): Promise<PanelState> {
  const { list } = app[name];
  const send = panelIntents(app, testWindows());
  // The demo skips this wait. For other apps the acts start only once `checkoutMessage` is null,
  // and there is no limit on the turns, so a message that stays would keep the loop running.
  while (!app.connection.isDemo && app.serviceAccess.checkoutMessage !== null) await nextTurn();
  for (const act of acts) {
    act(send);
    // One turn passes before `isReading` is first checked, so a read that begins slightly after
    // the act is still waited for.
    do await nextTurn();
    while (list.isReading);
  }
  return panelState(app, ...BUILD);
}

const showOrders = (send: Send) => send.showShopifyOrders();
const showHistory = (send: Send) => send.showSalesHistory();

/**
 * Uses `always`, so that repeated reads of the route get the same answer. The status is 200, so
 * `answer` arrives as an ordinary response body despite the class name `Refusal`.
 */
function answering(route: string, answer: JSONObject): AppModel {
  const service = new MemoryService(new ZohoRecords());
  service.always(route, { answer: new Refusal(200, answer) });
  return officeModelAt(service);
}

/**
 * The first order has one payment for each of five states, with IDs 7000 to 7004. Only place 0 is
 * falsy and gets the long gateway name, and only the payment in state "review" has a note. The
 * second order is the opposite case, without payments.
 */
const LONG_ORDERS = [
  shopifyAnswer({
    name: "#WORTHINGTON-2026-000184-R2",
    total: "1234567.89",
    refunded: "53.13",
    financialStatus: "PARTIALLY_REFUNDED",
    fulfillmentStatus: "PARTIALLY_FULFILLED",
    customer: { id: "201", name: LONG_NAME },
    salesOrder: { id: "301", number: "SO-COLUMBUS-2026-000184-R2" },
    payments: ["recorded", "manual", "waiting", "review", "unseen"].map((state, place) =>
      shopifyPaymentAnswer({
        id: `700${place}`,
        gateway: place ? "shopify_payments" : "buy_now_pay_later_in_four_interest_free_installments",
        processedAt: "2026-01-05T15:00:00.000Z",
        state,
        note: state === "review" ? "The payment is larger than the invoice. Check both in Zoho Books." : null,
      }),
    ),
    refunds: [{ id: "8001", amount: "53.13", state: "unseen", createdAt: "2026-01-06T15:00:00.000Z" }],
  }),
  shopifyAnswer({ id: "6000", cancelled: null, payments: [] }),
];

/**
 * The first entry fills in many fields with long texts. The second has just an ID, kind, amount
 * and currency, so the page is also tested with the other fields absent.
 */
const LONG_SALES = [
  {
    ...{ id: "c1", kind: "checkout", stateTitle: "Payment received · recording in Zoho", amount: "1234567.89" },
    ...{ number: "QT-COLUMBUS-2026-000184-R2", quoteId: "501", customerName: LONG_NAME },
    ...{ invoiceNumber: "INV-COLUMBUS-2026-000184-R2", salesOrderNumber: "SO-COLUMBUS-2026-000184-R2" },
    ...{ registerInvoice: "QX-000184", receipt: "7C1A", createdAt: "2026-01-05T15:00:00.000Z" },
    problem:
      "The payment is on Square, and Zoho Books refused the invoice because its customer has been merged with another one. Choose Refresh & resume on the quote.",
  },
  { id: "c2", kind: "gift", amount: "12.5", currency: "CAD" },
];

export const SHOPIFY_STATES = {
  demo: () => showing(demoModel(), "shopifyOrders", showOrders),
  demoOrder: async () => {
    const app = demoModel();
    // The list is loaded first because the order's ID is taken from its second row. The same app
    // is then passed on, with the list already showing.
    const { shopifyOrders } = await showing(app, "shopifyOrders", showOrders);
    return showing(app, "shopifyOrders", send => send.openShopifyOrder(shopifyOrders?.rows[1]?.id));
  },
  company: () => showing(officeModelAt(new MemoryService(company())), "shopifyOrders", showOrders),
  long: () =>
    showing(
      answering(SHOPIFY_ORDERS, { organizationId: "700000001", orders: LONG_ORDERS }),
      "shopifyOrders",
      showOrders,
    ),
  // Opens order 6001. The second of the `LONG_ORDERS` has ID 6000, so this is for the first one,
  // which leaves its ID to `shopifyAnswer`.
  longOrder: () =>
    showing(
      answering(SHOPIFY_ORDERS, { organizationId: "700000001", orders: LONG_ORDERS }),
      "shopifyOrders",
      showOrders,
      send => send.openShopifyOrder("6001"),
    ),
  // The response has status 200 but neither `organizationId` nor `orders`, so the failure comes
  // from its content and not from its status.
  failed: () => showing(answering(SHOPIFY_ORDERS, {}), "shopifyOrders", showOrders),
} satisfies Record<string, () => Promise<PanelState>>;

export const HISTORY_STATES = {
  demo: () => showing(demoModel(), "salesHistory", showHistory),
  company: () => showing(officeModelAt(new MemoryService(company())), "salesHistory", showHistory),
  long: () => showing(answering(SALES_HISTORY, { entries: LONG_SALES, checkouts: true }), "salesHistory", showHistory),
  // The range is reversed: `from` is January 31 and `to` is January 5.
  problem: () =>
    showing(demoModel(), "salesHistory", showHistory, send =>
      send.searchSalesHistory({ text: "Abernathy", kind: "exchange", from: "2026-01-31", to: "2026-01-05" }),
    ),
  nothing: () => showing(demoModel(), "salesHistory", showHistory, send => send.searchSalesHistory({ text: "Zoe" })),
  async reading() {
    const service = new MemoryService(company());
    const app = officeModelAt(service);
    // Without acts, this only waits until the app is ready. The list stays unopened, so its
    // request can be held first.
    await showing(app, "salesHistory");
    service.hold(SALES_HISTORY);
    // `showing` can't do this step, because it would wait for the end of a read that is being
    // held.
    app.salesHistory.list.open();
    return panelState(app, ...BUILD);
  },
  signedOut: async () => {
    const app = officeModelAt(new MemoryService(company()));
    await showing(app, "salesHistory", showHistory);
    // Disconnects only after the history is loaded, and takes the state without another turn.
    app.payments.disconnect();
    return panelState(app, ...BUILD);
  },
} satisfies Record<string, () => Promise<PanelState>>;
