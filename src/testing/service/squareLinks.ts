/*
 * Simulates payment links and keeps the deposits and payments in Books in step with them. `make`
 * creates a link together with its retainer invoice, `pay` adds a payment to the link alone, and
 * `check` then carries it over to Books. Links are replaced and not edited, so a link that a
 * caller holds is outdated after the next change to it. What a user sees as the state isn't stored
 * but follows from `step` and the payments, through `linkState`.
 */
import { Decimal, dec } from "../../core/values/decimal";
import { type JSONObject, JSONValue } from "../../core/values/json";
import { nth } from "./companyContacts";
import type { ZohoRecords } from "./zoho";
import { Documents, zohoDocument } from "./zohoDocuments";

const SQUARE_SHARE = dec("0.029");
const SQUARE_CHARGE = dec("0.3");
const NO_ANSWER = "Square didn't answer, so this link isn't finished. Choose Retry.";

/** A payment link as the service keeps it. */
export interface SquareLink {
  readonly id: string;
  readonly quote: JSONObject;
  /**
   * The deposit in Books that belongs to this link. The link's own ID is derived from it.
   */
  readonly retainerID: string;
  readonly amount: Decimal;
  /** Null for the person who is signed in. */
  readonly owner: string | null;
  /**
   * Being paid isn't a step, because that follows from the payments.
   */
  readonly step: "creating" | "made" | "cancelled";
  readonly payments: readonly SquarePayment[];
  readonly problem: string | null;
  /**
   * Set by `closeByHand` only, which tells such a link from one that was cancelled.
   */
  readonly closedByHand: { readonly name: string; readonly note: string } | null;
}

interface SquarePayment {
  readonly amount: Decimal;
  /**
   * Goes to Books as bank charges. It doesn't reduce what counts as paid.
   */
  readonly fee: Decimal;
  readonly date: string;
  /**
   * False from `pay` until the next `check`.
   */
  readonly isInBooks: boolean;
}

/** Begins with a link for each deposit in Books. */
export class SquareLinks {
  all: readonly SquareLink[];
  /** While it is false, a link that is made stays unfinished. */
  squareAnswers = true;
  private readonly documents: Documents;

  constructor(zoho: ZohoRecords) {
    this.documents = zoho.of(Documents);
    // A deposit names its quote by number and not by ID, hence the key. Deposits without a
    // matching quote get no link.
    const quotes = new Map(this.documents.all("quotes").map(quote => [quote.estimate_number, quote]));
    this.all = this.documents.all("retainerInvoices").flatMap((retainer, place) => {
      const quote = quotes.get(retainer.project_or_estimate_name);
      return quote ? [depositLink(quote, retainer, place)] : [];
    });
  }

  find(id: unknown): SquareLink | undefined {
    return this.all.find(link => link.id === id);
  }

  ofQuote(estimateID: unknown): readonly SquareLink[] {
    return this.all.filter(({ quote }) => quote.estimate_id === estimateID);
  }

  /** Carries on the owner's unfinished link for the same quote and amount, if there is one. */
  make(quote: JSONObject, amount: Decimal, owner: string | null = null): SquareLink {
    const begun = this.ofQuote(quote.estimate_id).find(
      link => link.owner === owner && isUnfinished(link) && link.amount.eq(amount),
    );
    const link = begun ?? this.begin(quote, amount, owner);
    // A link that is already open goes back as it is, so asking twice makes no second deposit.
    if (link.step !== "creating") return link;
    // Without an answer the link stays at "creating" with its deposit in Books, and a later `make`
    // finishes that same link.
    return this.change(link, this.squareAnswers ? { step: "made", problem: null } : { problem: NO_ANSWER });
  }

  /** The customer pays all that is due, or a part. Books has it after the next check. */
  pay(id: string, part?: Decimal): void {
    const link = this.find(id);
    if (!link || linkState(link) !== "open") throw new Error(`Nobody can pay the link ${id}.`);
    // Caps the payment at what is due. With 100 due, a part of 40 leaves 60, while a part of 150
    // or none at all pays 100.
    const amount = part?.lt(amountDue(link)) ? part : amountDue(link);
    this.change(link, { payments: [...link.payments, squarePayment(amount, today(), false)] });
  }

  /** Records in Books what was paid. */
  check(link: SquareLink): SquareLink {
    const unrecorded = link.payments.filter(({ isInBooks }) => !isInBooks);
    // Nothing new was paid, so Books isn't touched.
    if (unrecorded.length === 0) return link;
    for (const payment of unrecorded) this.record(link, payment);
    // Payments count whether or not Books has them, so the balance is right although the link is
    // updated last. 40 paid out of 100 gives a balance of 60 and "partially_paid".
    const balance = amountDue(link);
    const status = balance.isZero() ? "paid" : "partially_paid";
    this.documents.change("retainerInvoices", link.retainerID, { balance, status });
    // Marks the payments so that the next check doesn't record them a second time.
    return this.change(link, { payments: link.payments.map(payment => ({ ...payment, isInBooks: true })) });
  }

  cancel(link: SquareLink): SquareLink {
    // Voids the deposit too, which is the difference from closing by hand.
    this.documents.change("retainerInvoices", link.retainerID, { balance: 0, status: "void" });
    return this.change(link, { step: "cancelled", problem: null });
  }

  /** Leaves Books alone. */
  closeByHand(link: SquareLink, name: string, note: string): SquareLink {
    return this.change(link, { step: "cancelled", problem: null, closedByHand: { name, note } });
  }

  retainerNumber({ retainerID }: SquareLink): unknown {
    return this.documents.find("retainerInvoices", retainerID)?.retainerinvoice_number;
  }

  /**
   * Adds the deposit to Books and then a link that is still at "creating". `make` takes it from
   * there.
   */
  private begin(quote: JSONObject, amount: Decimal, owner: string | null): SquareLink {
    const next = this.documents.next("retainerInvoices");
    const retainerID = String(next.retainerinvoice_id);
    const line = { line_item_id: `${retainerID}1000`, description: "Deposit", rate: amount, item_total: amount };
    const retainer = zohoDocument("retainerInvoices", retainerID, {
      ...next,
      ...customerOf(quote),
      date: today(),
      project_or_estimate_name: quote.estimate_number,
      total: amount,
      balance: amount,
      line_items: [line],
    });
    this.documents.add("retainerInvoices", retainer);
    const link = squareLink(quote, retainerID, amount, { owner });
    // New links go to the front, so `ofQuote` lists them before older ones.
    this.all = [link, ...this.all];
    return link;
  }

  /**
   * The whole amount is entered as unused. `check` updates the balance of the deposit itself.
   */
  private record({ quote, retainerID }: SquareLink, { amount, fee, date }: SquarePayment): void {
    const next = this.documents.next("paymentsReceived");
    const payment = zohoDocument("paymentsReceived", String(next.payment_id), {
      ...next,
      ...customerOf(quote),
      date,
      payment_mode: "Credit Card",
      retainerinvoice_id: retainerID,
      amount,
      unused_amount: amount,
      bank_charges: fee,
    });
    this.documents.add("paymentsReceived", payment);
  }

  /**
   * The changes are laid over `link` as it was passed and not over the entry in the list, so
   * callers need the current link. An older one would bring back its old fields.
   */
  private change(link: SquareLink, changes: Partial<SquareLink>): SquareLink {
    const changed = { ...link, ...changes };
    this.all = this.all.map(each => (each.id === link.id ? changed : each));
    return changed;
  }
}

export function linkState(link: SquareLink): "creating" | "open" | "paid" | "recorded" | "cancelled" {
  // Comes before the amounts, so a cancelled link stays "cancelled" whatever was paid on it.
  if (link.step !== "made") return link.step;
  if (!amountDue(link).isZero()) return "open";
  // "paid" means that all the money is in but Books lacks some of it. A link over zero without
  // payments counts as "recorded".
  return link.payments.every(({ isInBooks }) => isInBooks) ? "recorded" : "paid";
}

export function isUnfinished(link: SquareLink): boolean {
  // An open link is included, because it still waits for money.
  return link.step === "creating" || linkState(link) === "open";
}

export function collected({ payments }: SquareLink): Decimal {
  return Decimal.sum(payments.map(({ amount }) => amount));
}

export function amountDue(link: SquareLink): Decimal {
  return link.amount.minus(collected(link));
}

/** The link follows from how far the deposit got. Every third that waits for payment is a colleague's. */
function depositLink(quote: JSONObject, retainer: JSONObject, place: number): SquareLink {
  const amount = JSONValue.number(retainer.total) ?? Decimal.zero;
  const link = squareLink(quote, String(retainer.retainerinvoice_id), amount);
  // A draft deposit stands for a link that Square never confirmed, so it keeps the step "creating"
  // and can be retried.
  if (retainer.status === "draft") return { ...link, problem: NO_ANSWER };
  // A paid deposit gets one payment over the full amount that Books already has, which makes the
  // link "recorded". Any other status starts without payments.
  const payments = retainer.status === "paid" ? [squarePayment(amount, String(retainer.date), true)] : [];
  const owner = retainer.status === "sent" ? nth([null, null, "Dana Whitfield"], place) : null;
  return { ...link, step: "made", payments, owner };
}

function squareLink(
  quote: JSONObject,
  retainerID: string,
  amount: Decimal,
  changes: Partial<SquareLink> = {},
): SquareLink {
  const begun = { owner: null, step: "creating", payments: [], problem: null, closedByHand: null } as const;
  // `changes` comes last, so that it overrides the starting values.
  return { id: `link-${retainerID}`, quote, retainerID, amount, ...begun, ...changes };
}

function squarePayment(amount: Decimal, date: string, isInBooks: boolean): SquarePayment {
  // 2.9% of the amount plus 0.30. For 189 that is 5.481 + 0.30 = 5.781, rounded to 5.78.
  return { amount, fee: amount.times(SQUARE_SHARE).plus(SQUARE_CHARGE).rounded(2, "plain"), date, isInBooks };
}

function customerOf({ customer_id, customer_name, currency_code }: JSONObject): JSONObject {
  return { customer_id, customer_name, currency_code };
}

function today(): string {
  // This is the day in UTC, which near midnight can differ from the local one.
  return new Date().toISOString().slice(0, 10);
}
