import { fieldAmount } from "../../../core/paymentLinks/paymentLink";
import { lesser } from "../../../core/quotePackage/deductible";
import { Decimal, dec } from "../../../core/values/decimal";
import { deepEqual } from "../../../core/values/equal";
import { type JSONObject, JSONValue } from "../../../core/values/json";
import { nth } from "../company/companyContacts";
import type { ZohoRecords } from "../zoho/zoho";
import { Documents, zohoDocument } from "../zoho/zohoDocuments";

const SQUARE_SHARE = dec("0.029");
const SQUARE_CHARGE = dec("0.3");
const NO_ANSWER = "Square didn't answer, so this link isn't finished. Choose Retry.";

export interface SquareLink {
  readonly id: string;
  /** Part of the amount for each quote. */
  readonly shares: readonly LinkShare[];
  /** First quote, if the link is for several. */
  readonly quote: JSONObject;
  readonly retainerID: string;
  readonly amount: Decimal;
  /** Name of a colleague, or null for the signed-in user. */
  readonly owner: string | null;
  readonly step: "creating" | "made" | "cancelled";
  readonly payments: readonly SquarePayment[];
  readonly problem: string | null;
  readonly closedByHand: { readonly name: string; readonly note: string } | null;
}

export interface LinkShare {
  readonly quote: JSONObject;
  readonly amount: Decimal;
  /** Deposits and credits subtracted from this quote, in the service's format. */
  readonly deductions: readonly JSONObject[];
}

interface SquarePayment {
  readonly amount: Decimal;
  readonly fee: Decimal;
  readonly date: string;
  readonly isInBooks: boolean;
}

/** Payment links of the simulated service. At the start, there is one for each deposit in Books. */
export class SquareLinks {
  all: readonly SquareLink[];
  /** False leaves new links unfinished, as if Square didn't respond. */
  squareAnswers = true;
  /** False lets the service accept combined links that ask for too much. */
  isCareful = true;
  private readonly documents: Documents;

  constructor(zoho: ZohoRecords) {
    this.documents = zoho.of(Documents);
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
    return this.all.filter(link => shareOf(link, estimateID));
  }

  make(quote: JSONObject, amount: Decimal, owner: string | null = null): SquareLink {
    return this.makeFor([{ quote, amount, deductions: [] }], owner);
  }

  /** Continues the owner's unfinished link for these shares, or creates a new link. */
  makeFor(shares: readonly LinkShare[], owner: string | null = null): SquareLink {
    const link = this.underWay(shares, owner) ?? this.begin(shares, owner);
    if (link.step !== "creating") return link;
    return this.change(link, this.squareAnswers ? { step: "made", problem: null } : { problem: NO_ANSWER });
  }

  underWay(shares: readonly LinkShare[], owner: string | null = null): SquareLink | undefined {
    return this.all.find(
      link => link.owner === owner && isUnfinished(link) && deepEqual(terms(link.shares), terms(shares)),
    );
  }

  /** Simulates the customer's payment, in full or in part. The next check records the payment in Books. */
  pay(id: string, part?: Decimal): void {
    const link = this.find(id);
    if (!link || linkState(link) !== "open") throw new Error(`Nobody can pay the link ${id}.`);
    const amount = part?.lt(amountDue(link)) ? part : amountDue(link);
    this.change(link, { payments: [...link.payments, squarePayment(amount, today(), false)] });
  }

  /** Records payments in Books, except for links closed by hand, whose payments a person has to record. */
  check(link: SquareLink): SquareLink {
    return link.closedByHand ? link : this.enter(link);
  }

  enter(link: SquareLink): SquareLink {
    const unrecorded = link.payments.filter(({ isInBooks }) => !isInBooks);
    if (unrecorded.length === 0) return link;
    for (const payment of unrecorded) this.record(link, payment);
    const balance = amountDue(link);
    const status = balance.isZero() ? "paid" : "partially_paid";
    this.documents.change("retainerInvoices", link.retainerID, { balance, status });
    return this.change(link, { payments: link.payments.map(payment => ({ ...payment, isInBooks: true })) });
  }

  cancel(link: SquareLink): SquareLink {
    this.documents.change("retainerInvoices", link.retainerID, { balance: 0, status: "void" });
    return this.change(link, { step: "cancelled", problem: null });
  }

  /** Changes nothing in Books. */
  closeByHand(link: SquareLink, name: string, note: string): SquareLink {
    return this.change(link, { step: "cancelled", problem: null, closedByHand: { name, note } });
  }

  /** Paid part of a deposit that no combined link has used yet. */
  unspent({ retainerinvoice_id: id, total, balance }: JSONObject): Decimal {
    const used = this.all.flatMap(deductionsOf).filter(({ retainerId }) => retainerId === id);
    const paid = fieldAmount(total).minus(fieldAmount(balance));
    return paid.minus(Decimal.sum(used.map(({ amount }) => fieldAmount(amount))));
  }

  retainerNumber({ retainerID }: SquareLink): unknown {
    return this.documents.find("retainerInvoices", retainerID)?.retainerinvoice_number;
  }

  private begin(shares: readonly LinkShare[], owner: string | null): SquareLink {
    const next = this.documents.next("retainerInvoices");
    const retainerID = String(next.retainerinvoice_id);
    const link = squareLink(shares, retainerID, { owner });
    const retainer = zohoDocument("retainerInvoices", retainerID, {
      ...next,
      ...customerOf(link.quote),
      date: today(),
      project_or_estimate_name: shares.map(({ quote }) => quote.estimate_number).join(", "),
      total: link.amount,
      balance: link.amount,
      line_items: shares.map(({ quote, amount }, place) => ({
        line_item_id: `${retainerID}${1000 + place}`,
        description: shares.length > 1 ? `Quote ${quote.estimate_number}` : "Deposit",
        rate: amount,
        item_total: amount,
      })),
    });
    this.documents.add("retainerInvoices", retainer);
    this.all = [link, ...this.all];
    return link;
  }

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

  private change(link: SquareLink, changes: Partial<SquareLink>): SquareLink {
    const changed = { ...link, ...changes };
    this.all = this.all.map(each => (each.id === link.id ? changed : each));
    return changed;
  }
}

export function linkState(link: SquareLink): "creating" | "open" | "paid" | "recorded" | "cancelled" {
  if (link.step !== "made") return link.step;
  if (!amountDue(link).isZero()) return "open";
  return isInBooks(link) ? "recorded" : "paid";
}

/** True if the full amount is paid and recorded in Books, even if the link was closed by hand. */
export function isInBooks(link: SquareLink): boolean {
  return amountDue(link).isZero() && link.payments.every(payment => payment.isInBooks);
}

export function isUnfinished(link: SquareLink): boolean {
  return link.step === "creating" || linkState(link) === "open";
}

export function shareOf({ shares }: SquareLink, estimateID: unknown): LinkShare | undefined {
  return shares.find(({ quote }) => quote.estimate_id === estimateID);
}

/** Amount that a link requests for a quote. For a cancelled link, the amount that the customer had paid. */
export function askedOf(link: SquareLink, estimateID: unknown): Decimal {
  const asked = shareOf(link, estimateID)?.amount ?? Decimal.zero;
  return link.step === "cancelled" ? lesser(asked, collected(link)) : asked;
}

/** Deposits and credits that a link subtracts from its quotes. */
export function deductionsOf({ step, shares }: SquareLink): readonly JSONObject[] {
  return step === "cancelled" ? [] : shares.flatMap(({ deductions }) => deductions);
}

export function collected({ payments }: SquareLink): Decimal {
  return Decimal.sum(payments.map(({ amount }) => amount));
}

export function amountDue(link: SquareLink): Decimal {
  return link.amount.minus(collected(link));
}

/** Creates a link that matches a deposit's status. Every third unpaid link belongs to a colleague. */
function depositLink(quote: JSONObject, retainer: JSONObject, place: number): SquareLink {
  const amount = JSONValue.number(retainer.total) ?? Decimal.zero;
  const link = squareLink([{ quote, amount, deductions: [] }], String(retainer.retainerinvoice_id));
  if (retainer.status === "draft") return { ...link, problem: NO_ANSWER };
  const payments = retainer.status === "paid" ? [squarePayment(amount, String(retainer.date), true)] : [];
  const owner = retainer.status === "sent" ? nth([null, null, "Dana Whitfield"], place) : null;
  return { ...link, step: "made", payments, owner };
}

function squareLink(shares: readonly LinkShare[], retainerID: string, changes: Partial<SquareLink> = {}): SquareLink {
  const begun = { owner: null, step: "creating", payments: [], problem: null, closedByHand: null } as const;
  const { quote } = nth(shares, 0);
  const amount = Decimal.sum(shares.map(share => share.amount));
  return { id: `link-${retainerID}`, shares, quote, retainerID, amount, ...begun, ...changes };
}

function terms(shares: readonly LinkShare[]): unknown {
  return shares.map(({ quote, amount, deductions }) => [quote.estimate_id, amount, deductions]);
}

function squarePayment(amount: Decimal, date: string, isInBooks: boolean): SquarePayment {
  return { amount, fee: amount.times(SQUARE_SHARE).plus(SQUARE_CHARGE).rounded(2, "plain"), date, isInBooks };
}

function customerOf({ customer_id, customer_name, currency_code }: JSONObject): JSONObject {
  return { customer_id, customer_name, currency_code };
}

function today(): string {
  return new Date().toISOString().slice(0, 10);
}
