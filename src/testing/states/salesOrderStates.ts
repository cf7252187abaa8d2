/*
 * Drives a quote from its first check to its sales order, and takes the list of sales orders
 * through its own states. `orderDesk` opens the panel on an in-memory service that a `Prepare` may
 * change first; `reviewing` then shows the checks in one of two places and plays the situation's
 * act. The acts build on each other: `submit` runs `acknowledge`, which runs `putRight`. Between
 * steps `atRest` lets the requests finish, except where a state is meant to show one still open.
 */
import type { PanelState } from "../../core/panel/panelView";
import type { SalesOrderFix } from "../../core/salesOrders/salesOrderCheck";
import type { JSONObject } from "../../core/values/json";
import { nextTurn } from "../computer/timers";
import type { Quoting } from "../people/quoting";
import { checkAnswer, salesOrderAnswer } from "../records/salesOrders";
import { SAM } from "../service/account";
import type { MemoryService } from "../service/memoryService";
import { SquareRegister } from "../service/money/squareRegister";
import { Refusal } from "../service/routes";
import { PaidQuotes } from "../service/shop/paidQuotes";
import { SALES_ORDER, SALES_ORDERS } from "../service/shop/salesOrders";
import { ZohoRecords } from "../service/zoho/zoho";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { Documents, zohoDocument } from "../service/zoho/zohoDocuments";
import { collecting } from "./paymentLinkStates";
import { shown } from "./quoteStates";
import { demoShowing } from "./recordStates";
import { madeOnce } from "./statesOf";

/**
 * Changes the service's records or answers; `orderDesk` hands it on to `collecting`, so it gets
 * the service and not the panel.
 */
type Prepare = (service: MemoryService) => void;

/**
 * The quote that these helpers check, fix and submit. It is also the first entry of `ENTRIES`, so
 * that `openSalesOrder(ID)` finds it in that list too.
 */
const ID = "501";
const LONG_NAME = "Abernathy-Featherstonehaugh Custom Kitchens, Baths and Fine Millwork of Greater Columbus, LLC";

/**
 * Test data: Ann Smith has paid for her quote. Her phone and shipping address are missing, and the quote wasn't checked
 * yet.
 */
function paidQuote(): ZohoRecords {
  const zoho = new ZohoRecords();
  const documents = zoho.of(Documents);
  zoho.of(Contacts).all = [
    zohoContact("201", "Ann Smith", {
      contact_persons: [{ first_name: "Ann", email: "ann@mail.example", is_primary_contact: true }],
      billing_address: { address: "12 Elm Court", street2: "Suite 4", city: "Columbus", state: "OH", zip: "43215" },
    }),
  ];
  const panel = { name: "Finished end panel, cut to size", quantity: 1, rate: 189 };
  documents.set("quotes", [
    zohoDocument("quotes", ID, { date: "2026-01-09", total: 1250, line_items: [panel] }),
    zohoDocument("quotes", "502"),
  ]);
  // The deposit names its quote by number, `QT-501`, and not by a record ID.
  documents.add("retainerInvoices", zohoDocument("retainerInvoices", "601", DEPOSIT));
  return zoho;
}

/**
 * `paidQuote` stands above this constant but reads it only when called, after the module has
 * loaded.
 */
const DEPOSIT = { status: "paid", project_or_estimate_name: `QT-${ID}` };

/**
 * Waits until no list is read, no quote is being found, and the review of quote 501 has nothing
 * under way. Work on another quote's review is not waited for. There is no time limit, so a
 * request that never gets an answer must not be followed by this call.
 */
export async function atRest({ app: { salesOrders } }: Quoting): Promise<void> {
  const { pipeline, reviews } = salesOrders;
  // One turn passes before the first look, so that work started by the `send` just before has a
  // chance to show up in these flags.
  do await nextTurn();
  while (pipeline.isReading || salesOrders.isFinding || reviews.of(ID).doing !== null);
}

/** Opens the quote, before its first check. */
export async function orderDesk(prepare: Prepare = () => {}, zoho = paidQuote()): Promise<Quoting> {
  const desk = await collecting(zoho, prepare);
  // Sales orders are usable once this message is gone, so callers can send their first command
  // right after `orderDesk`.
  while (desk.app.serviceAccess.salesOrdersMessage !== null) await nextTurn();
  return desk;
}

/** Ways to open a quote's checks: in its section, or in the sheet. */
const LOOKS = {
  async section(desk: Quoting): Promise<void> {
    desk.send.checkSalesOrder();
    await atRest(desk);
  },
  async sheet(desk: Quoting): Promise<void> {
    // The list is loaded first, and the quote is opened from it only when that reading is over.
    await list(desk);
    desk.send.openSalesOrder(ID);
    await atRest(desk);
  },
};

/**
 * Taken from the keys of `LOOKS`, so a new way to open the checks becomes a valid place by itself.
 */
export type ReviewPlace = keyof typeof LOOKS;

async function list(desk: Quoting): Promise<void> {
  desk.send.showSalesOrders();
  await atRest(desk);
}

/**
 * Types a value and then sends it by one of two commands. Email and phone belong to the customer's
 * contact, so "phone" goes through `fixSalesOrderContact`, while "deliveryMethod" goes through
 * `chooseSalesOrder`. Nothing is awaited here, so callers can look at the panel while the save is
 * running.
 */
function save({ send }: Quoting, fix: SalesOrderFix, text: string): void {
  const isContact = fix === "email" || fix === "phone";
  send.typeSalesOrderFix(ID, fix, text);
  send[isContact ? "fixSalesOrderContact" : "chooseSalesOrder"](ID, fix);
}

/**
 * Fills in what `paidQuote` leaves out, one fix at a time. Each save comes to rest before the next
 * starts, so no two of them overlap.
 */
async function putRight(desk: Quoting): Promise<void> {
  save(desk, "phone", "(614) 555-0100");
  await atRest(desk);
  save(desk, "deliveryMethod", "Own truck");
  await atRest(desk);
  // The date lies far ahead so that it stays in the future whenever the tests run.
  save(desk, "shipmentDate", "2099-01-05");
  await atRest(desk);
  // The shipping address is copied from the billing address instead of typed, so `save` can't be
  // used: the copy comes first, then the command that sends it.
  desk.send.shipSalesOrderToBilling(ID);
  desk.send.fixSalesOrderContact(ID, "shipping");
  await atRest(desk);
}

async function acknowledge(desk: Quoting): Promise<void> {
  await putRight(desk);
  // Ticks the check named "charge", after the fixes are in.
  desk.send.acknowledgeSalesOrder(ID, "charge", true);
  await atRest(desk);
}

async function submit(desk: Quoting): Promise<void> {
  await acknowledge(desk);
  desk.send.submitSalesOrder(ID);
  await atRest(desk);
}

/** Quote without a payment. `canOverride` tells whether the user may accept that. */
const unpaid =
  (canOverride: boolean): Prepare =>
  service => {
    service.person = { ...SAM, canOverride };
    service.zoho.of(Documents).set("retainerInvoices", []);
    // `paidQuote` puts quote 501 first, so that is the one taken here. The empty default only
    // covers a list without quotes.
    const [quote = {}] = service.zoho.of(Documents).all("quotes");
    // The delivery choice and the time of the check are stored up front, and the contact below
    // gets a phone number, so this situation needs no act of its own.
    service.zoho.of(PaidQuotes).change(quote, { choices: { deliveryMethod: "Pickup" }, checkedAt: Date.now() });
    service.zoho.of(Contacts).change("201", {
      contact_persons: [{ email: "ann@mail.example", phone: "(614) 555-0100", is_primary_contact: true }],
    });
  };

const answering =
  (salesOrder: JSONObject): Prepare =>
  service => {
    // `Refusal` serves here to give a full answer by hand: its status is 200, so the panel reads
    // the body as a success. The answer stands for later requests too, not just the next one.
    service.always(SALES_ORDER, { answer: new Refusal(200, { salesOrder }) });
  };

/**
 * Stretches the page with long names, a seven-digit total and 17 checks: one long error, 14
 * warnings, and two more with long summaries. The error's details run from
 * RET-COLUMBUS-2026-000180 to 000185.
 */
const LONGEST = salesOrderAnswer(
  {
    organizationId: SAM.booksOrganizationId,
    ...{ estimateNumber: "QT-COLUMBUS-2026-000184-R2", customerName: LONG_NAME, state: "blocked", canOverride: true },
    quote: { total: 1234567.89, currency: "USD", lines: 1250 },
    deliveryMethods: [
      "Prairie Freight Lines, liftgate and inside delivery",
      "Own truck",
      "Customer's carrier, called an hour before",
      "Pickup",
      "Scioto Freight",
    ],
    choices: { deliveryMethod: "Own truck" },
  },
  [
    checkAnswer("long", {
      ...{ level: "error", overridable: true, fix: "deliveryMethod" },
      title: "The customer's retainer and the deposits of the two quotes before it",
      summary: `${LONG_NAME} paid a retainer for another quote. `.repeat(5),
      detail: Array.from({ length: 6 }, (_, at) => `RET-COLUMBUS-2026-00018${at} is for QT-COLUMBUS-2026-000183.`),
    }),
    ...Array.from({ length: 14 }, (_, at) => checkAnswer(`more${at}`, { level: "warning", fix: "tax" })),
    checkAnswer("passed", { fix: "phone", summary: `${LONG_NAME} can be called. `.repeat(2) }),
    checkAnswer("noted", { note: "strong", fix: "billing", summary: `${LONG_NAME} has moved. `.repeat(3) }),
  ],
);

/**
 * `prepare` works on the service before the panel opens; `act` works on the panel once the checks
 * are shown. Without either, the state is that of the plain paid quote.
 */
interface Situation {
  readonly prepare?: Prepare;
  readonly act?: (desk: Quoting) => unknown;
}

/** Stages of a quote before its sales order. */
const REVIEWS = {
  blocked: {},
  unpaid: { prepare: unpaid(true) },
  unpaidForOthers: { prepare: unpaid(false) },
  warned: { act: putRight },
  ready: { act: acknowledge },
  /** A colleague has put the quote on Square Register. */
  onRegister: {
    async act(desk) {
      await acknowledge(desk);
      const { zoho } = desk.service;
      // The quote goes on the register after the panel's last check, so the panel first learns of
      // it when it submits.
      zoho.of(SquareRegister).putOn(zoho.of(Documents).find("quotes", ID) ?? {}, "Dana Whitfield");
      desk.send.submitSalesOrder(ID);
      // `atRest` doesn't watch checkouts, so this waits for the sale itself to appear.
      while (!desk.app.checkouts.sale(ID)) await nextTurn();
    },
  },
  submitted: { act: submit },
  /** The customer's changed quote was invoiced instead. */
  soldInstead: {
    prepare: ({ zoho }) => zoho.of(Documents).change("quotes", "502", { status: "invoiced" }),
    async act(desk) {
      // The link from 501 to 502 is made before the fixes, so the checks that follow them already
      // run with it in place.
      desk.app.quoteHistory.replaced(ID, "502");
      await acknowledge(desk);
    },
  },
  refused: { act: desk => save(desk, "email", "ann at home") },
  saving: {
    act(desk) {
      // Must be set before the save, which takes this answer. The act then returns without
      // `atRest`, because the save stays open.
      desk.service.next(SALES_ORDER, { answer: "never" });
      save(desk, "phone", "(614) 555-0100");
    },
  },
  unanswered: {
    async act(desk) {
      desk.service.next(SALES_ORDER, { answer: "dropped" });
      save(desk, "phone", "(614) 555-0100");
      await atRest(desk);
    },
  },
  longest: { prepare: answering(LONGEST) },
} satisfies Record<string, Situation>;

export type ReviewName = keyof typeof REVIEWS;
export const REVIEW_NAMES = Object.keys(REVIEWS) as readonly ReviewName[];

export async function reviewing(name: ReviewName, place: ReviewPlace): Promise<Quoting> {
  // The wider type lets both fields be read from entries that lack them, such as `blocked`.
  const { prepare, act }: Situation = REVIEWS[name];
  const desk = await orderDesk(prepare);
  await LOOKS[place](desk);
  await act?.(desk);
  // Messages left by the acts are removed, so the result shows the review alone.
  desk.app.toast.clear();
  return desk;
}

/**
 * Fills in shared fields by place, and an entry's own fields win. The first gets ID 501 and
 * QT-000123, the fifth 505 and QT-000119. Times go back an hour per place, except for the
 * submitted entry, which keeps December 24, 2025 because months count from zero.
 */
const ENTRIES = [
  { state: "blocked", errors: 2, warnings: 1 },
  { state: "unchecked" },
  { state: "uncertain", estimateNumber: "QT-COLUMBUS-2026-000184-R2", customerName: LONG_NAME },
  { state: "ready", customerName: "Olivia Nguyen" },
  { state: "submitted", salesOrderNumber: "SO-00042", updatedAt: Date.UTC(2025, 11, 24) },
].map((entry, at) => ({
  ...{ estimateId: String(501 + at), estimateNumber: `QT-000${123 - at}`, customerName: "Ann Smith" },
  updatedAt: Date.now() - at * 3_600_000,
  ...entry,
}));

const listing =
  (entries: readonly JSONObject[]): Prepare =>
  service => {
    service.always(SALES_ORDERS, {
      answer: new Refusal(200, { organizationId: SAM.booksOrganizationId, entries }),
    });
  };

/**
 * `act` runs after the list has come to rest. It has to do its own waiting if its request should
 * finish before the state is taken.
 */
async function listed(entries: readonly JSONObject[], act: Situation["act"] = () => {}): Promise<PanelState> {
  const desk = await orderDesk(listing(entries));
  await list(desk);
  await act(desk);
  return shown(desk);
}

export const SALES_ORDER_STATES = madeOnce({
  unchecked: async () => {
    const desk = await orderDesk();
    await list(desk);
    desk.send.closeSalesOrders();
    return shown(desk);
  },
  demo: async () => demoShowing("quotes"),
  list: () => listed(ENTRIES),
  // Sixty copies of the unchecked entry, numbered 900 to 959 so that their IDs differ.
  longList: () =>
    listed(
      Array.from({ length: 60 }, (_, at) => ({
        ...ENTRIES[1],
        estimateId: `${900 + at}`,
        estimateNumber: `QT-${900 + at}`,
      })),
    ),
  emptyList: () => listed([]),
  notFound: async () => {
    const desk = await orderDesk();
    await list(desk);
    // The dropped answer is meant for the refresh, which asks for the list, while the search is
    // sent right behind it. One wait covers both.
    desk.service.next(SALES_ORDERS, { answer: "dropped" });
    desk.send.refreshSalesOrders();
    desk.send.findSalesOrder("QT-COLUMBUS-2026-000999-R2");
    await atRest(desk);
    return shown(desk);
  },
  finding: () =>
    listed(ENTRIES, desk => {
      // The search is left unanswered and not awaited, so the state shows it still running.
      desk.service.next(SALES_ORDER, { answer: "never" });
      desk.send.findSalesOrder("QT-000123");
    }),
  opening: () =>
    listed(ENTRIES, desk => {
      desk.service.next(SALES_ORDER, { answer: "never" });
      desk.send.openSalesOrder(ID);
    }),
  notOpened: () =>
    listed(ENTRIES, async desk => {
      desk.service.next(SALES_ORDER, { answer: "dropped" });
      desk.send.openSalesOrder(ID);
      await atRest(desk);
    }),
} satisfies Record<string, () => Promise<PanelState>>);
