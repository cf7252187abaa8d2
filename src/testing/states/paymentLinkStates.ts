/*
 * Prepares panel states of a quote's payment links, for tests of the page. `records` makes the
 * Zoho records and links, `collecting` opens the quote on a service with them, and `atRest` waits
 * until the links are loaded. Most entries go through `after`, which starts from a quote with one
 * link over $500.00, acts on it and takes the panel state. Whatever must affect the first loading
 * goes into `prepare`, and later changes go into `act`.
 */
import { MAKER } from "../../core/maker";
import type { PanelState } from "../../core/panel/panelView";
import { dec } from "../../core/values/decimal";
import type { JSONObject } from "../../core/values/json";
import { nextTurn } from "../computer/timers";
import { lookUp } from "../people/office";
import { Quoting } from "../people/quoting";
import { SAM } from "../service/account";
import { MemoryService } from "../service/memoryService";
import { CREATE_LINK, PAYMENT_LINKS } from "../service/money/paymentLinks";
import { SquareLinks } from "../service/money/squareLinks";
import { Refusal } from "../service/routes";
import { PaidQuotes } from "../service/shop/paidQuotes";
import { ZohoRecords } from "../service/zoho/zoho";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { Documents, zohoDocument } from "../service/zoho/zohoDocuments";
import { shown } from "./quoteStates";
import { demoShowing } from "./recordStates";
import { madeOnce } from "./statesOf";

const QUOTE = zohoDocument("quotes", "501", { total: 2000, date: "2026-01-09" });
const LONG_NOTE =
  "The customer paid the deposit in cash at the counter of the Worthington showroom, and Bartholomew has the receipt.";

/** Quote over $2,000.00 with a payment link for each of `amounts`. */
export function records(...amounts: readonly string[]): ZohoRecords {
  const zoho = new ZohoRecords();
  zoho.of(Contacts).all = [zohoContact("201", "Ann Smith")];
  zoho.of(Documents).set("quotes", [QUOTE, zohoDocument("quotes", "502")]);
  zoho.of(PaidQuotes); // Created before the links, because it marks existing links as paid.
  // Links are made for the same `QUOTE` one after the other, in the order of `amounts`.
  for (const amount of amounts) zoho.of(SquareLinks).make(QUOTE, dec(amount));
  return zoho;
}

/** Opens the quote, and waits until its payment links are loaded. */
export async function collecting(zoho: ZohoRecords, prepare: (service: MemoryService) => void = () => {}) {
  const service = new MemoryService(zoho);
  // Runs before `Quoting` is created, so that even its first requests meet the prepared service.
  prepare(service);
  const at = new Quoting(service);
  await lookUp(at.app, "quotes");
  await atRest(at);
  return at;
}

/**
 * Suits only quote 501, whose ID is fixed in the condition below.
 */
export async function atRest({ app, service }: Quoting): Promise<void> {
  const { paymentLinks, serviceAccess } = app;
  // Without a setup message, the links count as awaited until the service has been asked for them.
  // This keeps the wait from ending before the read has begun. With a setup message no request is
  // expected, so `notSetUp` doesn't wait forever.
  const isWaiting = () => serviceAccess.setupMessage === null && service.askedOf(PAYMENT_LINKS).length === 0;
  // At least one turn passes before the first check, which gives a preceding action time to start
  // its work.
  do await nextTurn();
  while (isWaiting() || paymentLinks.known.isReading("501") || paymentLinks.isMaking("501"));
}

/** Payment link in the service's format. */
function row(id: string, changes: JSONObject): JSONObject {
  // `changes` come last and replace the defaults, as with the `url` of null in link 8. The ID is
  // also the end of the invoice number: "8" gives "RET-00128".
  return {
    id,
    organizationId: MAKER.organizationID,
    estimateId: "501",
    estimateNumber: "QT-501",
    customerId: "201",
    currency: "USD",
    amount: 500,
    url: `https://squareup.com/pay-invoice/${id}`,
    invoiceNumber: `RET-0012${id}`,
    retainerId: id,
    ...changes,
  };
}

/**
 * Replacing the amount leaves the fee as it is: the payment of 500 in link 4 still has a fee of
 * 7.55.
 */
const payment = (changes: JSONObject = {}) => ({ amount: 250, fee: 7.55, date: "2026-01-12", ...changes });

/** Payment links in every state, with all texts that the service may send. */
const EVERY_LINK = [
  row("8", {
    state: "creating",
    url: null,
    problem: "Square didn't answer, so this link isn't finished. Choose Retry.",
    canCancel: true,
  }),
  row("7", {
    amount: 1234567.89,
    invoiceNumber: "RET-COLUMBUS-2026-000184-R2-DEPOSIT",
    state: "open",
    collected: 250,
    payments: [payment(), payment({ date: "2026-01-14", removedInBooks: true })],
    notInBooks: [{ amount: 1250, why: "was taken for an invoice that somebody has voided in Zoho Books since" }],
    problem: "Zoho Books can't be reached with this company's connection, so no payment can be recorded there.",
    checkable: true,
  }),
  row("6", { state: "open", checkable: true, canCancel: true }),
  row("5", { state: "paid", waiting: "The Plandrel will record this payment in Zoho Books.", checkable: true }),
  row("4", { state: "recorded", payments: [payment({ amount: 500 })], refunded: 120 }),
  row("3", { state: "cancelled", closedByHand: { name: "Bartholomew Vanderbilt-Okonkwo", note: LONG_NOTE } }),
  row("2", { state: "disputed" }),
];

async function everyLink(): Promise<Quoting> {
  // `records()` makes no links here, because the service's answer is replaced by `EVERY_LINK`.
  // With `always`, a repeated read gets the same list.
  const at = await collecting(records(), service =>
    service.always(PAYMENT_LINKS, { answer: new Refusal(200, { links: EVERY_LINK, asked: 1750 }) }),
  );
  const { log } = at.app.messages;
  for (const [channel, recipient] of [
    ["email", "maximiliana.abernathy-featherstonehaugh@accounts-payable.fine-millwork.example"],
    ["text", "+16145550134"],
  ] as const) {
    // The key ends in the ID of link 7, so both messages, one by email and one by text, belong to
    // that link. Each is begun and then confirmed.
    log.confirm(log.begin({ key: "link:7", channel, recipient }));
  }
  return at;
}

async function after(act: (at: Quoting) => unknown, prepare?: (service: MemoryService) => void): Promise<PanelState> {
  const at = await collecting(records("500"), prepare);
  // Acts may be synchronous or not. Awaiting them ensures that an asynchronous one is finished
  // before the state is taken.
  await act(at);
  return shown(at);
}

export const PAYMENT_LINK_STATES = madeOnce({
  none: async () => shown(await collecting(records())),
  one: () => after(() => {}),
  every: async () => shown(await everyLink()),
  form: () => after(({ send }) => send.beginPaymentRequest()),
  async refused() {
    return after(async at => {
      at.send.beginPaymentRequest();
      // The form must be open before the amount is entered, and the amount must be there before
      // the request.
      at.send.setPaymentAmount("501", "1,25");
      at.send.requestPayment("501");
    });
  },
  making: () =>
    after(async at => {
      // Held before the request is made. The loop below waits until the service has been asked,
      // and `atRest` wouldn't do, because it waits while the link is being made.
      at.service.hold(CREATE_LINK);
      at.send.beginPaymentRequest();
      at.send.requestPayment("501");
      while (at.service.askedOf(CREATE_LINK).length === 0) await nextTurn();
    }),
  async elsewhere() {
    const zoho = records();
    // Made directly in the records with a person's name as third argument, which `records` doesn't
    // pass for its own links.
    zoho.of(SquareLinks).make(QUOTE, dec("700"), "Bartholomew Vanderbilt-Okonkwo");
    return shown(await collecting(zoho));
  },
  // The dropped answer has to be set in `prepare`, since the links are already loaded when `act`
  // runs.
  unread: () =>
    after(
      () => {},
      service => service.next(PAYMENT_LINKS, { answer: "dropped" }),
    ),
  notSetUp: () =>
    after(
      () => {},
      service => {
        // Changes a copy, so `SAM` stays as it is for other states.
        service.person = { ...SAM, configured: false };
      },
    ),
  /** The account is being loaded again. */
  checking: () =>
    after(({ app, service }) => {
      // Held before the refresh, which isn't awaited, so the state is taken while the account is
      // still being read.
      service.hold("GET /api/tessan/account");
      app.payments.refreshAccount();
    }),
  demo: async () => demoShowing("quotes"),
} satisfies Record<string, () => Promise<PanelState>>);
