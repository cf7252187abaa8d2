import { fieldAmount, type PaymentLink, paymentLink } from "../paymentLinks/paymentLink";
import { PlandrelError } from "../plandrel/plandrelError";
import { Decimal } from "../values/decimal";
import { deepEqual } from "../values/equal";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../values/json";
import { withID } from "../values/lists";
import { fieldText } from "../zoho/fields";
import { type Deductible, type Deduction, deductibleName, lesser } from "./deductible";

/** Quotes of one customer, in the package's order. */
export interface AskedPackage {
  readonly organizationID: string;
  readonly customerID: string;
  readonly estimateIDs: readonly string[];
}

export interface PackageQuote {
  readonly estimateID: string;
  /** May be empty. */
  readonly number: string;
  readonly total: Decimal;
  /** By its other payment links. */
  readonly asked: Decimal;
  /** To collect, before any deduction. */
  readonly left: Decimal;
}

/** What the service says of a package. */
export interface PackageContext {
  /** Without Square the service makes no link, but the package can be planned. */
  readonly isConfigured: boolean;
  readonly currency: string;
  readonly quotes: readonly PackageQuote[];
  /** Deposits first. What the package's own link deducts is among them. */
  readonly deductibles: readonly Deductible[];
  /** The one that the person has for exactly this package. */
  readonly link: PaymentLink | null;
  /** Quotes that have a link made elsewhere, which stops a new one. */
  readonly blocks: readonly PackageBlock[];
  /** The service's sentence on why credits are missing. */
  readonly creditsProblem: string | null;
}

interface PackageBlock {
  readonly estimateID: string;
  readonly number: string;
  readonly message: string;
}

/** Throws for an answer about other quotes. */
export function packageContext(answer: JSONObject, asked: AskedPackage, service: string): PackageContext {
  const quotes = rows(answer.quotes).map(packageQuote);
  if (!isAbout(quotes, asked)) throw otherQuotes();
  const link = ownLink(answer.link, asked, service);
  const listed = [...rows(answer.deposits), ...rows(answer.credits)].flatMap(row => deductible(row) ?? []);
  const held = link?.combined?.deductions ?? [];
  const unlisted = held.filter(({ id }) => !withID(listed, id));
  return {
    isConfigured: JSONValue.bool(answer.configured) ?? false,
    currency: fieldText(answer.currency).toUpperCase(),
    quotes,
    deductibles: [...listed.map(each => withHeld(each, held)), ...unlisted.map(usedUp)],
    link,
    blocks: rows(answer.other)
      .map(block)
      .filter(({ estimateID }) => asked.estimateIDs.includes(estimateID)),
    creditsProblem: fieldText(answer.creditsProblem) || null,
  };
}

/** Null for a row that names none, and when nothing of it is left. */
export function deductible(row: JSONObject): Deductible | null {
  const [name, total, free] = [deductibleName(row), JSONValue.number(row.total), JSONValue.number(row.available)];
  if (!name || !total || !free) return null;
  const available = name.kind === "deposit" || total.gt(Decimal.zero) ? lesser(free, total) : free;
  return available.gt(Decimal.zero) ? { ...name, date: fieldText(row.date), total, available } : null;
}

function packageQuote(row: JSONObject): PackageQuote {
  const [estimateID, total, asked] = [fieldText(row.estimateId), JSONValue.number(row.total), fieldAmount(row.asked)];
  if (!total) throw otherQuotes();
  const left = JSONValue.number(row.left) ?? total.minus(asked);
  return { estimateID, number: fieldText(row.number), total, asked, left: left.isNegative() ? Decimal.zero : left };
}

function ownLink(value: unknown, asked: AskedPackage, service: string): PaymentLink | null {
  const row = objectValue(value);
  const link = row && paymentLink(row, service);
  const isOwn = link?.organizationID === asked.organizationID && link.customerID === asked.customerID;
  return isOwn && isAbout(link.combined?.quotes ?? [], asked) ? link : null;
}

/** What the package's own link deducts isn't free any more, but the link can still be finished with it. */
function withHeld(deductible: Deductible, held: readonly Deduction[]): Deductible {
  const amount = withID(held, deductible.id)?.amount;
  return amount?.gt(deductible.available) ? { ...deductible, available: amount } : deductible;
}

/** The service lists no deposit or credit that is used up, not even by the package's own link. */
function usedUp({ kind, id, number, amount }: Deduction): Deductible {
  return { kind, id, number, date: "", total: amount, available: amount };
}

function block({ estimateId, number, message }: JSONObject): PackageBlock {
  return {
    estimateID: fieldText(estimateId),
    number: fieldText(number),
    message: fieldText(message) || "This quote has an unfinished payment link made elsewhere.",
  };
}

function isAbout(quotes: readonly { readonly estimateID: string }[], { estimateIDs }: AskedPackage): boolean {
  return deepEqual(
    quotes.map(({ estimateID }) => estimateID),
    estimateIDs,
  );
}

function otherQuotes(): PlandrelError {
  return new PlandrelError("unavailable", "The Plandrel answered about other quotes. Try again.");
}

function rows(value: unknown): readonly JSONObject[] {
  return objectArray(value) ?? [];
}
