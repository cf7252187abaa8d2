import type { ReviewAction } from "../../core/squareSales/review/reviewAction";
import { withID } from "../../core/values/lists";
import type { Chance } from "./chance";
import type { Seller } from "./seller";

export const QUOTES = Array.from({ length: 24 }, (_, place) => String(501 + place));
/** A cabinet comes back of each. */
export const PAID_INVOICES = Array.from({ length: 24 }, (_, place) => String(801 + place));
/** Each owes as much as any of the sales on Register came to. */
export const OPEN_INVOICES = ["901", "902", "903"] as const;

/** After some visits the customer comes with the next three of them. */
export const paidInvoice = (visits: number, record: number) => nextThree(PAID_INVOICES, visits / 25)[record] as string;
export const quoteOf = (visits: number, record: number) => quotesOf(visits)[record] as string;
const quotesOf = (visits: number) => nextThree(QUOTES, visits / 6);

/** Before the next press somebody may wait until the last has its answer. */
type Pause = "answer" | undefined;

const ENDS_CLAIM: readonly ReviewAction[] = ["finish_claim", "undo_claim", "settle_claim"];

interface Visit {
  readonly seller: Seller;
  readonly chance: Chance;
  /** No two visits have the same. */
  readonly number: number;
  /** Which of the customer's quotes or invoices it is about. */
  readonly record: 0 | 1 | 2;
  /** Notes what the customer hears that they get back for an invoice. */
  readonly tell: (invoiceID: string, amount: string) => void;
  /** Notes what the panel has said to whoever serves them. */
  readonly read: (text: string) => void;
  /** Enters in Books by hand what a claim that stopped would have brought. */
  readonly enter: (itemID: string) => void;
}

/** Something that a customer wants, press by press. Whoever gets no answer presses again. */
export type Errand = (visit: Visit) => Generator<Pause>;

export const MONEY_ERRANDS: { readonly [wish: string]: Errand } = {
  *"a payment link"({ seller, chance, number, record }) {
    const id = quoteOf(number, record);
    yield* goTo(seller, "quotes", id);
    const unfinished = seller.state.documents?.detail?.square?.links.find(({ retry }) => retry);
    if (unfinished) yield* again(chance, () => seller.send("retryPaymentLink", unfinished.id));
    seller.send("beginPaymentRequest");
    if (chance.happens(0.6)) seller.send("setPaymentAmount", id, chance.one(["100.00", "250.00", "400.00", "1000.00"]));
    yield* again(chance, () => seller.send("requestPayment", id));
  },

  *"a link for several quotes"({ seller, chance, number, record }) {
    const first = quoteOf(number, record);
    const others = quotesOf(number).filter(id => id !== first);
    yield* goTo(seller, "quotes", first);
    seller.send("beginPackage");
    for (const id of others) if (chance.happens(0.7)) seller.send("toggleQuoteInPackage", id);
    yield "answer";
    const deposit = chance.one(seller.state.quotePackage?.funds?.rows ?? []);
    if (deposit && chance.happens(0.5)) seller.send("toggleDeduction", deposit.id);
    if (chance.happens(0.4)) seller.send("setPackageCharge", first, chance.one(["100.00", "250.00"]));
    yield;
    yield* again(chance, () => seller.send("createPackageLink"));
    seller.send("closePackage");
  },

  *"to pay on Register"({ seller, chance, number, record }) {
    const id = quoteOf(number, record);
    yield* goTo(seller, "quotes", id);
    // Whoever stands at the counter needs no link any more.
    for (const { id: link, cancel, check } of seller.state.documents?.detail?.square?.links ?? []) {
      if (cancel) seller.send("cancelPaymentLink", link);
      else if (check) seller.send("checkPaymentLink", link);
      yield "answer";
    }
    yield* again(chance, () => seller.send("startCheckout", id));
    const sale = seller.state.documents?.detail?.checkout?.card;
    if (sale && chance.happens(0.3)) yield* again(chance, () => seller.send("cancelCheckout", sale.id));
  },

  *"to be done soon"({ seller, chance, number, record }) {
    const id = quoteOf(number, record);
    yield* goTo(seller, "quotes", id);
    seller.send("checkSalesOrder");
    yield "answer";
    seller.send("beginPaymentRequest");
    const presses = [
      () => seller.send("requestPayment", id),
      () => seller.send("startCheckout", id),
      () => seller.send("submitSalesOrder", id),
    ];
    for (const _ of presses) chance.one(presses)();
    yield "answer";
  },

  *"their order"({ seller, chance, number, record }) {
    const id = quoteOf(number, record);
    yield* goTo(seller, "quotes", id);
    seller.send("checkSalesOrder");
    yield;
    yield* again(chance, () => seller.send("submitSalesOrder", id));
    if (chance.happens(0.5)) seller.send("recheckSalesOrder", id);
    yield;
    yield* again(chance, () => seller.send("submitSalesOrder", id));
  },

  "to give a cabinet back": visit => giveBack(visit, null),

  /** Only one field is filled in: the money goes back, and the cabinet stays where it is. */
  "their money for a cabinet": visit => giveBack(visit, null, "quantity"),

  /** For what is in one of their quotes. While they think about it, somebody may sell them that quote in another way. */
  *"another cabinet instead"(visit) {
    const { chance, number } = visit;
    const quote = chance.one([0, 1, 2] as const);
    yield* giveBack(visit, quoteOf(number, quote));
    if (chance.happens(0.3)) return;
    const others = ["a payment link", "to pay on Register", "their order"] as const;
    yield* (MONEY_ERRANDS[chance.one(others)] as Errand)({ ...visit, record: quote });
  },

  *"what they paid on Register to count"(visit) {
    const { seller, chance, record } = visit;
    yield* goTo(seller, "invoices", OPEN_INVOICES[record]);
    seller.send("openSquareClaim");
    yield "answer";
    const sales = seller.state.squareSales?.claim?.sales ?? [];
    const sale = chance.one(sales.filter(({ isExact }) => isExact));
    if (sale) yield* again(chance, () => claim(visit, sale.id));
    seller.send("closeSquareClaim");
  },

  /** The hand is a row too low. Some have paid for something else too, so that this is their sale after all. */
  *"the sale above somebody else's to count"(visit) {
    const { seller, chance, record } = visit;
    yield* goTo(seller, "invoices", OPEN_INVOICES[record]);
    seller.send("openSquareClaim");
    yield "answer";
    const sales = seller.state.squareSales?.claim?.sales ?? [];
    const below = sales.find(({ isExact, canClaim }) => !isExact && canClaim);
    if (below) claim(visit, below.id);
    yield "answer";
    if (below && chance.happens(0.3)) yield* again(chance, () => claim(visit, below.id));
    seller.send("closeSquareClaim");
  },

  /** As a deposit. Whoever has time looks after what has stopped, too. */
  *"what they paid on Register to count for a quote"(visit) {
    const { seller, chance, number, record, read } = visit;
    yield* goTo(seller, "quotes", quoteOf(number, record));
    seller.send("openSquareClaim");
    yield "answer";
    const { sales = [], items = [] } = seller.state.squareSales?.claim ?? {};
    const sale = chance.one(sales.filter(({ canClaim }) => canClaim));
    const item = chance.one(items);
    if (item && chance.happens(0.1)) {
      yield* again(chance, () => {
        read(withID(seller.state.squareSales?.claim?.items ?? [], item.id)?.notice ?? "");
        seller.send("actOnSquareReview", item.id, "claim", "It is theirs", "", false);
      });
    } else if (sale) yield* again(chance, () => claim(visit, sale.id));
    seller.send("closeSquareClaim");
    if (chance.happens(0.5)) yield* endStoppedClaims(visit);
  },

  *"a new quote"({ seller, number, chance }) {
    seller.send("clearQuote");
    seller.send("switchMode", "items");
    seller.send("selectItem", "1");
    seller.send("addSelectedToQuote");
    seller.send("switchMode", "customers");
    seller.send("selectCustomer", "201");
    seller.send("addSelectedToQuote");
    yield;
    // No two wishes come to the same total.
    seller.send("setQuantity", "1", String(100 + number));
    yield* again(chance, () => seller.send("createOrOpenQuoteDraft"));
  },
};

function nextThree(ids: readonly string[], times: number): readonly string[] {
  const start = (3 * Math.floor(times)) % ids.length;
  return ids.slice(start, start + 3);
}

/** Whoever presses has read what stands under the row by then. */
function claim({ seller, read }: Visit, saleID: string): void {
  read(withID(seller.state.squareSales?.claim?.sales ?? [], saleID)?.notice ?? "");
  seller.send("claimSquareSale", saleID);
}

function* endStoppedClaims({ seller, chance, enter }: Visit): Generator<Pause> {
  seller.send("showSquareSales", "review");
  yield "answer";
  for (const { id, actions } of seller.state.squareSales?.review.rows ?? []) {
    const { action } = chance.one(actions.filter(offer => ENDS_CLAIM.includes(offer.action))) ?? {};
    if (!action) continue;
    if (action === "settle_claim") enter(id);
    yield* again(chance, () => seller.send("actOnSquareReview", id, action, "It stopped", "The deposit", false));
  }
  seller.send("closeSquareSales");
}

function* giveBack(
  { seller, chance, number, record, tell }: Visit,
  exchangedFor: string | null,
  field: "quantity" | "received" = "received",
): Generator<Pause> {
  const id = paidInvoice(number, record);
  if (chance.happens(0.5)) yield* goTo(seller, "invoices", id);
  else seller.look("invoices", id);
  const refund = () => seller.state.documents?.detail?.refund;
  // Whoever sees that it has been refunded leaves it at that.
  const isDone = () => refund()?.card != null;
  if (isDone()) return;
  // Whoever has begun it before goes on with that.
  if (!refund()?.editor?.reason) {
    seller.send("openRefund", id);
    seller.send("refundLine", id, `${id}1`, field, "1");
    if (exchangedFor) {
      seller.send("refundKind", id, "exchange");
      seller.send("refundQuote", id, `QT-${exchangedFor}`);
    }
    seller.send("refundReason", id, "Damaged");
    yield "answer";
    if (chance.happens(0.4)) return; // The customer thinks about it.
  }
  for (let presses = chance.below(exchangedFor ? 3 : 10); presses >= 0 && !isDone(); presses -= 1) {
    const { canPlanAgain = false, planning = true, refund: amount = null } = refund()?.editor ?? {};
    if (amount !== null && !planning) tell(id, amount);
    seller.send(canPlanAgain ? "planRefundAgain" : "startRefund", id);
    yield chance.happens(0.6) ? "answer" : undefined;
  }
}

/** The lists may still be on their way, after a new start. */
function* goTo(seller: Seller, mode: "quotes" | "invoices", id: string): Generator<Pause> {
  for (let tries = 0; tries < 3 && (tries === 0 || seller.app.shownDocument?.id !== id); tries += 1) {
    seller.look(mode, id);
    yield "answer";
  }
}

function* again(chance: Chance, press: () => void): Generator<Pause> {
  for (let presses = chance.below(4); presses >= 0; presses -= 1) {
    press();
    yield chance.happens(0.6) ? "answer" : undefined;
  }
}
