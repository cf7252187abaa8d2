import { refundsOf } from "../../app/refunds/refundsState";
import type { PanelState } from "../../core/panel/panelView";
import type { RefundSection } from "../../core/refunds/refundView";
import type { JSONObject } from "../../core/values/json";
import { nextTurn } from "../computer/timers";
import { lookUp } from "../people/office";
import { Quoting } from "../people/quoting";
import { cash, claim, planAnswer, refundAnswer } from "../records/refunds";
import { MemoryService } from "../service/memoryService";
import { PLAN_REFUND, READ_REFUNDS, REFUND_ACTION, START_REFUND } from "../service/money/refunds";
import { Refusal } from "../service/routes";
import { ZohoRecords, zohoItem } from "../service/zoho/zoho";
import { Documents, zohoDocument, zohoLine } from "../service/zoho/zohoDocuments";
import { shown } from "./quoteStates";
import { madeOnce } from "./statesOf";

type Send = Quoting["send"];

/**
 * Merged into each answer given through `Counter.answer`, ahead of the answer's own fields, which
 * can therefore replace these.
 */
const RIGHTS = { live: true, shopifyLive: true, canRefund: true };
const LONG_NAME =
  "30″ White Shaker Base Cabinet with two full-extension soft-close drawers and a finished left end panel";
const LONG_PERSON = "Bartholomew Vanderbilt-Okonkwo";
/**
 * Place 0 has 1,250 units for 236,250, and the others have 2 for 378, which is 189 a unit
 * throughout.
 */
const LONG_LINES = Array.from({ length: 10 }, (_, place) => ({
  lineItemId: String(place),
  name: place % 3 ? `${9 + 3 * place}″ White Shaker Wall Cabinet` : LONG_NAME,
  ...{ quantity: place ? 2 : 1250, amount: place ? 378 : 236250, handedOver: 1 },
}));
/**
 * The shares add up to 200,000 + 36,000 + 250 = 236,250, the refund in the plan of `longest`.
 * Changing one means changing another. The last payment is not eligible although it has a share.
 */
const LONG_PAYMENTS = [
  { paymentId: "p1", kind: "card", refundable: 236250, share: 200000 },
  { paymentId: "p2", kind: "cash", refundable: 36000, share: 36000 },
  { paymentId: "p3", kind: "card", refundable: 250, share: 250, eligible: false },
];

/**
 * One unit is uncollected and the rest are returned and received: 1,250 gives 1,249, and 2 gives
 * 1. The quantity must be at least 1, or the counts turn negative.
 */
const units = (quantity: number) => ({ quantity, uncollected: 1, returned: quantity - 1, received: quantity - 1 });
/**
 * The tenders come to 1,200 + 235,000 + 50 = 236,250, the amount of the refund, and each has a
 * different outcome: cash claimed by another person, a mismatch and a failure.
 */
const IN_REVIEW: JSONObject = {
  ...{ amount: 236250, credit: 236250, mine: false, ownerName: LONG_PERSON, state: "review" },
  problem: "Square refunded $1,200.00 of the $236,250.00, and the invoice has been changed in Zoho Books since.",
  lines: LONG_LINES.map(({ lineItemId, name, quantity }) => ({ lineItemId, name, ...units(quantity) })),
  tenders: [
    cash({ amount: 1200, handback: claim("key", { byName: LONG_PERSON, mine: false }) }),
    { paymentId: "p2", kind: "card", amount: 235000, status: "AMOUNT_MISMATCH", books: "unrecorded" },
    { paymentId: "p3", kind: "card", amount: 50, status: "FAILED", candidates: ["RF-1", "RF-2"] },
  ],
};

/** Test data: Ann Smith has paid $936.00 for cabinets and toe kick, including $100.00 in cash. `more` adds free items. */
export function kitchenSale(more = 0): ZohoRecords {
  const zoho = new ZohoRecords();
  const documents = zoho.of(Documents);
  const cabinet = zohoItem("1", "30″ White Shaker Base Cabinet", 5, { rate: 189 });
  // Free items leave the total as it is. Their ids start at 10 and 700, clear of the two paid
  // items and their lines.
  const gifts = Array.from({ length: more }, (_, at) =>
    zohoLine(`${700 + at}`, zohoItem(`${10 + at}`, `${LONG_NAME}, no. ${at + 1}`, 5, { rate: 0 }), 1),
  );
  const toeKick = zohoItem("2", "Toe kick 8′", 5, { rate: 15 });
  const lines = [zohoLine("601", cabinet, 4), zohoLine("602", toeKick, 12), ...gifts];
  // 4 cabinets at 189 and 12 toe kicks at 15 make 756 + 180 = 936. The payments below, 100 and
  // 836, cover it exactly, so the balance is zero.
  const paid = { total: 936, balance: 0, status: "paid", line_items: lines };
  documents.set("invoices", [zohoDocument("invoices", "501", paid)]);
  documents.set("quotes", [zohoDocument("quotes", "701", { total: 900 })]);
  // The payment belongs to the invoice through this id, not through its place in a list.
  const payment = (id: string, payment_mode: string, amount_applied: number) =>
    zohoDocument("paymentsReceived", id, { payment_mode, invoices: [{ invoice_id: "501", amount_applied }] });
  documents.set("paymentsReceived", [payment("801", "Cash", 100), payment("802", "Credit Card", 836)]);
  return zoho;
}

/** Simulated user who refunds Ann's invoice. */
export class Counter {
  readonly service: MemoryService;
  readonly desk: Quoting;
  readonly send: Send;

  /**
   * The default sale is built anew for each counter, so one counter's refund doesn't show up at
   * another.
   */
  constructor(sale = kitchenSale()) {
    this.service = new MemoryService(sale);
    this.desk = new Quoting(this.service);
    this.send = this.desk.send;
  }

  /** Selects the invoice, and waits until its refunds are loaded. */
  async arrive(): Promise<void> {
    // Quotes are loaded too, since an exchange refers to one. Invoices come last, so that the
    // panel ends up showing an invoice.
    await lookUp(this.desk.app, "quotes");
    await lookUp(this.desk.app, "invoices");
    // This counts requests and not answers, hence the further turn after it, in which the answer
    // can arrive.
    while (this.service.askedOf(READ_REFUNDS).length === 0) await nextTurn();
    await nextTurn();
  }

  /** Answers every request of a route with this response. */
  answer(route: string, answer: JSONObject): void {
    // The class also carries ordinary answers: with status 200, this is a success.
    this.service.always(route, { answer: new Refusal(200, { ...RIGHTS, ...answer }) });
  }

  /**
   * Checks once before it waits, so a condition that already holds returns at once. There is no
   * time limit: a condition that never comes true keeps the loop going. While no document is
   * shown, it goes on waiting.
   */
  async until(isSo: (section: RefundSection) => boolean): Promise<RefundSection> {
    const { app } = this.desk;
    for (;;) {
      const section = app.shownDocument && refundsOf(app, app.shownDocument);
      if (section && isSo(section)) return section;
      await nextTurn();
    }
  }

  async planned(): Promise<void> {
    // Can be used right after a change only if the change marks the editor as planning at once.
    // Otherwise the previous plan would pass for the new one.
    await this.until(({ editor }) => editor !== null && !editor.planning);
  }

  async open(): Promise<void> {
    this.send.openRefund("501");
    await this.planned();
  }

  /** Fills in a refund for all cabinets, in cash and to the card. */
  async choose(): Promise<void> {
    await this.open();
    this.send.refundLine("501", "601", "received", "4");
    // The plan for the four cabinets has to be there before the caller goes on to divide its
    // amount.
    await this.planned();
    this.send.refundReason("501", "Damaged in transit");
  }

  async start(): Promise<RefundSection> {
    await this.choose();
    this.send.refundShare("501", "801", "100");
    // With the 100 in cash, the shares make 756, which is the price of the four cabinets.
    this.send.refundShare("501", "802", "656");
    this.send.startRefund("501");
    return this.until(({ card }) => card !== null);
  }
}

async function atCounter(act: (counter: Counter) => unknown, prepare = (_: Counter) => {}): Promise<PanelState> {
  const counter = new Counter();
  // Comes before the arrival, so that even the first read of the refunds gets the prepared
  // answers.
  prepare(counter);
  await counter.arrive();
  await act(counter);
  return shown(counter.desk);
}

export const REFUND_STATES = madeOnce({
  offered: () => atCounter(() => {}),
  // Has no wait, so the editor is caught before its first plan arrives.
  planning: () => atCounter(({ send }) => send.openRefund("501")),
  planned: () => atCounter(counter => counter.open()),
  chosen: () => atCounter(counter => counter.choose()),
  /** Refund for a cabinet that the customer keeps. */
  withoutGoods: () =>
    atCounter(async counter => {
      await counter.open();
      // Sets the quantity to refund, while `choose` sets how many came back. No cabinet is
      // received here.
      counter.send.refundLine("501", "601", "quantity", "1");
      await counter.planned();
    }),
  /** The user had divided the refund between cash and card, and then changed its amount. */
  splitAnew: () =>
    atCounter(async counter => {
      await counter.choose();
      counter.send.refundShare("501", "801", "100");
      counter.send.refundShare("501", "802", "656");
      // The shares of 100 and 656 fit a refund of 756. The charge changes that amount, so they no
      // longer add up to it.
      counter.send.refundCharges("501", "20");
      await counter.planned();
    }),
  exchange: () =>
    atCounter(async counter => {
      await counter.choose();
      counter.send.refundKind("501", "exchange");
      // Quote 701 of `kitchenSale` totals 900, more than the 756 for the cabinets.
      counter.send.refundQuote("501", "QT-701");
      await counter.planned();
    }),
  failed: () =>
    atCounter(async counter => {
      await counter.open();
      // Set after the first plan has arrived, so the editor is open and has a plan when the next
      // one fails.
      counter.service.always(PLAN_REFUND, { answer: "dropped" });
      counter.send.refundKind("501", "exchange");
      counter.send.refundQuote("501", "QT-702");
      await counter.planned();
    }),
  longest: () =>
    atCounter(
      async counter => {
        await counter.open();
        // Line "0" is from the prepared plan and not from the sale: the planned lines replace
        // those of the invoice.
        counter.send.refundLine("501", "0", "received", "1250");
        counter.send.refundShare("501", "p2", "0");
        await counter.planned();
      },
      counter => {
        const gift = { lineItemId: "gift", name: "Gift card", quantity: 1, amount: 100, giftCard: true };
        const plan = { lines: [...LONG_LINES, gift], tenders: LONG_PAYMENTS, credit: 236250, refund: 236250 };
        counter.answer(PLAN_REFUND, { plan: planAnswer(plan) });
      },
    ),
  /** The refund request got no response, so its outcome is unknown. */
  unanswered: () =>
    atCounter(async counter => {
      await counter.choose();
      counter.service.always(START_REFUND, { answer: "dropped" });
      counter.service.next(READ_REFUNDS, { late: 0 }); // The read before the refund request succeeds.
      // Takes over once the single answer above is used up. Reads after the failed request fail as
      // well, so nothing can settle whether the refund was made.
      counter.service.always(READ_REFUNDS, { answer: "dropped" });
      counter.send.startRefund("501");
      // Waits for the request to have ended with the editor locked. Comparing with false keeps a
      // missing editor from passing.
      await counter.until(({ editor }) => editor?.starting === false && editor.locked);
    }),
  /** The refund request got no response. The next read finds no refund, but it may still be made. */
  inDoubt: () =>
    atCounter(async counter => {
      await counter.choose();
      // One request is dropped and reads go on working, unlike in `unanswered`. The next read can
      // therefore say that there is no refund so far, and the user may start again.
      counter.service.next(START_REFUND, { answer: "dropped" });
      counter.send.startRefund("501");
      await counter.until(({ editor, doubt }) => doubt !== null && editor?.canStart === true);
    }),
  handBackAsked: () => atCounter(counter => counter.start()),
  handBackNow: () =>
    atCounter(async counter => {
      const { card } = await counter.start();
      counter.send.beginHandBack(card?.id, "801");
      // A tender that can be abandoned shows that handing back the cash has begun.
      await counter.until(({ card }) => card?.tenders.some(({ abandon }) => abandon) === true);
    }),
  /** The request to hand back cash got no response, so other devices may not know about it. */
  handBackUnanswered: () =>
    atCounter(async counter => {
      const { card } = await counter.start();
      // Set after the refund was started, so the refund itself exists and just the actions on it
      // get no response.
      counter.service.always(REFUND_ACTION, { answer: "dropped" });
      counter.send.beginHandBack(card?.id, "801");
      await counter.until(({ card }) => card?.tenders.some(({ abandon }) => abandon) === true);
    }),
  /** Cash to hand back in a refund with long texts. */
  handBackLongest: () =>
    withRefund({
      ...{ amount: 236250, credit: 236250, lines: LONG_LINES.map(line => ({ ...line, ...units(2) })) },
      tenders: [
        { paymentId: "p1", kind: "card", amount: 200000, status: "PENDING" },
        { paymentId: "p3", kind: "card", amount: 250, status: "PENDING" },
        cash({ paymentId: "p2", amount: 36000 }),
      ],
    }),
  // The claim has another key and another person's name, so the cash is being handed back from a
  // different place.
  handBackElsewhere: () => withRefund({ tenders: [cash({ handback: claim("other", { byName: "Dana" }) })] }),
  complete: () =>
    withRefund({
      ...{ state: "completed", salesReturnNumber: "RMA-00012", creditNoteNumber: "CN-00042" },
      tenders: [{ paymentId: "p1", kind: "card", amount: 50, status: "COMPLETED" }],
    }),
  inReview: () => withRefund(IN_REVIEW),
} satisfies Record<string, () => Promise<PanelState>>);

/** Panel with a refund that has these fields, in the service's format. */
function withRefund(changes: JSONObject): Promise<PanelState> {
  // The refund is in the service's answer before the counter arrives, so the first read already
  // brings it. The step that follows just waits for its card to show.
  return atCounter(
    counter => counter.until(({ card }) => card !== null),
    counter => counter.answer(READ_REFUNDS, { refunds: [refundAnswer(changes)] }),
  );
}
