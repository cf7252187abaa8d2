import type { ReviewAction } from "../../core/squareSales/review/reviewAction";
import { withID } from "../../core/values/lists";
import type { Chance } from "./chance";
import type { Seller } from "./seller";

export const QUOTES = Array.from({ length: 24 }, (_, place) => String(501 + place));
/** The customer returns a cabinet from each of these invoices. */
export const PAID_INVOICES = Array.from({ length: 24 }, (_, place) => String(801 + place));
/** Each of these invoices is open for $100, like several of the Square sales. */
export const OPEN_INVOICES = ["901", "902", "903"] as const;

/** Moves on to the next three invoices after every 25 visits. */
export const paidInvoice = (visits: number, record: number) => nextThree(PAID_INVOICES, visits / 25)[record] as string;
export const quoteOf = (visits: number, record: number) => quotesOf(visits)[record] as string;
const quotesOf = (visits: number) => nextThree(QUOTES, visits / 6);

/** Pause between two clicks. "answer" waits for pending responses. */
type Pause = "answer" | undefined;

const ENDS_CLAIM: readonly ReviewAction[] = ["finish_claim", "undo_claim", "settle_claim"];

interface Visit {
  readonly seller: Seller;
  readonly chance: Chance;
  /** Different for each visit. */
  readonly number: number;
  /** Index of the quote or invoice among the customer's current three. */
  readonly record: 0 | 1 | 2;
  /** Notes the refund that the customer was promised for an invoice. */
  readonly tell: (invoiceID: string, amount: string) => void;
  /** Notes a text that the salesperson has read in the panel. */
  readonly read: (text: string) => void;
  /** Notes that a message about an invoice is begun. Returns a function that notes what the salesperson reads in it. */
  readonly write: (invoiceID: string) => (text: string) => void;
  /** Records the payment of a stopped claim in Books, as the office would by hand. */
  readonly enter: (itemID: string) => void;
}

/** A customer's request as a series of clicks. Clicks are repeated at random, as if there was no response. */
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
    // A customer at the counter no longer needs a payment link.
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

  /** Refunds the money only. The cabinet doesn't return to stock, because just one field is filled in. */
  "their money for a cabinet": visit => giveBack(visit, null, "quantity"),

  /** Exchanges a cabinet for the items of a quote. The quote may be sold in another way before the exchange is finished. */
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

  /** The customer may have paid deposits that nobody has taken off the invoice. */
  *"what they still owe"({ seller, chance, record, write }) {
    const id = OPEN_INVOICES[record];
    yield* goTo(seller, "invoices", id);
    const read = write(id);
    seller.send("messageDocument", id, "email");
    // A message that failed earlier opens again, with what was known then. Sending it reads everything again.
    if (!seller.state.message?.loading) return seller.send("closeMessage");
    yield "answer";
    for (let presses = chance.below(5); presses > 0 && seller.state.message; presses -= 1) {
      read(seller.state.message.confirm ?? "");
      seller.send("sendMessage");
      yield "answer";
    }
    seller.send("closeMessage");
  },

  /** Clicks the row below the right sale by mistake. Some customers really paid that sale, so it may be confirmed. */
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

  /** Claims a Square sale as a deposit. Sometimes finishes stopped claims afterwards. */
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
    // Gives each new quote its own total.
    seller.send("setQuantity", "1", String(100 + number));
    yield* again(chance, () => seller.send("createOrOpenQuoteDraft"));
  },
};

function nextThree(ids: readonly string[], times: number): readonly string[] {
  const start = (3 * Math.floor(times)) % ids.length;
  return ids.slice(start, start + 3);
}

/** Claims a sale, having read the notice in its row. */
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
  // Stops once the panel shows the refund.
  const isDone = () => refund()?.card != null;
  if (isDone()) return;
  // Continues a refund that was begun earlier.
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

/** Opens a record. Retries, because the lists may still be loading after a restart. */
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
