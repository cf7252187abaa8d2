/*
 * Answers two routes of the testing service: one reads a received payment, the other saves changes
 * to it. Both return the same kind of row, whose version is a hash of the stored payment, and a
 * save has to bring the version that still fits. A save checks the texts first, then works out the
 * new share and balance of the invoices, and writes to the documents after these checks have
 * passed. Invalid requests travel as exceptions from the helpers up to the save, which turns them
 * into refusals.
 */
import { createHash } from "node:crypto";
import { fieldAmount } from "../../../core/paymentLinks/paymentLink";
import { RecordKind } from "../../../core/records/recordKind";
import { calendarDate } from "../../../core/values/calendarDate";
import { Decimal } from "../../../core/values/decimal";
import { JSONNumber, type JSONObject, objectArray, objectValue, stringifyJSON } from "../../../core/values/json";
import { fieldText } from "../../../core/zoho/fields";
import { type Answer, Refusal, type RouteRequest, type Routes } from "../routes";
import { Documents } from "../zoho/zohoDocuments";
import { Invalid } from "./recordChanges";

export const READ_PAYMENT = `GET ${RecordKind.path("payment")}`;
export const SAVE_PAYMENT = `PUT ${RecordKind.path("payment")}`;

const UNKNOWN = new Refusal(404, { code: "not_found" });
const CHANGED = new Refusal(409, { code: "record_changed" });

export const paymentRoutes: Routes = {
  [READ_PAYMENT]: { scope: "payments", answer: request => read(request, request.query.id) },
  [SAVE_PAYMENT]: { scope: "payments", answer: save },
};

/**
 * Takes the ID apart from the request, because a read has it in the query and a save in the body.
 */
function read({ zoho }: RouteRequest, id: unknown): Answer {
  const payment = zoho.of(Documents).find("paymentsReceived", fieldText(id));
  return payment ? { record: paymentRow(payment) } : UNKNOWN;
}

function save(request: RouteRequest): Answer {
  const { id, version, record } = request.body;
  const documents = request.zoho.of(Documents);
  const payment = documents.find("paymentsReceived", fieldText(id));
  if (!payment) return UNKNOWN;
  const { version: now, blocked } = paymentRow(payment);
  // Compared before `blocked`, so a client with an outdated copy gets a 409 even if the payment
  // can't be edited either.
  if (version !== now) return CHANGED;
  if (blocked) return new Refusal(400, { error: String(blocked), code: "not_editable" });
  try {
    change(documents, payment, objectValue(record) ?? {});
  } catch (error) {
    if (error instanceof Invalid) return new Refusal(400, { error: error.message, code: "invalid_request" });
    throw error;
  }
  return read(request, id);
}

/** `version` changes with every change of the payment. */
function paymentRow(payment: JSONObject): JSONObject {
  const blocked = payment.retainerinvoice_id ? "This payment was recorded for a retainer invoice." : null;
  // The hash covers the stored payment and not this row, so a change of a field that the row
  // leaves out gives a new version, too.
  return {
    kind: "payment",
    id: payment.payment_id,
    number: payment.payment_number,
    version: createHash("sha256").update(stringifyJSON(payment)).digest("hex").slice(0, 16),
    editable: blocked === null,
    blocked,
    date: payment.date,
    customerId: payment.customer_id,
    customerName: payment.customer_name,
    currency: payment.currency_code,
    reference: payment.reference_number ?? "",
    notes: payment.description ?? "",
    mode: payment.payment_mode ?? "",
    amount: payment.amount,
    unusedAmount: payment.unused_amount,
    applications: objectArray(payment.invoices)?.map(({ invoice_id, invoice_number, amount_applied }) => {
      return { invoiceId: invoice_id, invoiceNumber: invoice_number, applied: amount_applied };
    }),
  };
}

/** Changes nothing if any part of the request is invalid. */
function change(documents: Documents, payment: JSONObject, sent: JSONObject): void {
  // Whatever is left after the invoices and the confirmation counts as a text, so `textsOf` also
  // refuses unknown fields of the record.
  const { applications, amounts, ...typed } = sent;
  const texts = textsOf(typed);
  const shares = sharesOf(documents, payment, objectArray(applications) ?? []);
  const total = Decimal.sum(shares.map(({ applied }) => applied));
  // A payment of 500 with shares of 200 and 250 keeps 50 unused. Shares of 200 and 350 would leave
  // -50 and are refused, while exactly 500 leaves zero and passes.
  const unused = fieldAmount(payment.amount).minus(total);
  if (unused.isNegative()) throw new Invalid("That is more than the payment.");
  // Invoices whose balance would move. Sending the same shares again leaves this empty, so a
  // change of texts alone needs no confirmation.
  const paid = shares.filter(({ invoice, balance }) => !balance.eq(fieldAmount(invoice.balance)));
  const { confirmed, applied: seen } = objectValue(amounts) ?? {};
  // The flag counts together with the total that the client has seen. If that differs from the sum
  // of the shares, the save is refused.
  const isConfirmed = confirmed === true && fieldAmount(seen).eq(total);
  if (paid.length > 0 && !isConfirmed) throw new Invalid("The amounts aren't confirmed.");
  // Checks that can refuse the request have to stay above this loop. A refusal after it would
  // leave invoices changed and the payment as before.
  for (const { invoice, balance } of paid) {
    documents.change("invoices", fieldText(invoice.invoice_id), { balance, status: paymentStatus(invoice, balance) });
  }
  // A share of zero satisfies the check for a whole list but isn't stored, which is how an invoice
  // is taken off the payment.
  const invoices = shares.filter(({ applied }) => !applied.isZero()).map(applicationOf);
  documents.change("paymentsReceived", fieldText(payment.payment_id), { ...texts, unused_amount: unused, invoices });
}

/** Overdue invoices stay overdue until they are paid in full. */
export function paymentStatus({ status, due_date, total }: JSONObject, balance: Decimal): string {
  if (balance.isZero()) return "paid";
  const due = fieldText(due_date);
  // Compares dates as texts, which needs the year first and leading zeros on both sides. An empty
  // date would sort before today, so it is ruled out first. An invoice that is due today isn't
  // late yet.
  if (status === "overdue" || (due !== "" && due < calendarDate(Date.now()))) return "overdue";
  // With a total of 100, a balance of 40 is partially paid. A balance of 100 counts as sent again,
  // for example after a payment was taken off.
  return balance.lt(fieldAmount(total)) ? "partially_paid" : "sent";
}

/** Missing texts stay unchanged. */
function textsOf(typed: JSONObject): JSONObject {
  const { date, reference, notes, mode, ...others } = typed;
  const texts = { date, reference_number: reference, description: notes, payment_mode: mode };
  const sent = Object.entries(texts).filter(([, text]) => text !== undefined);
  const isSound = sent.every(([, text]) => typeof text === "string");
  if (isSound && Object.keys(others).length === 0) return Object.fromEntries(sent);
  throw new Invalid(`The request has ${stringifyJSON(typed)} in place of the payment's texts.`);
}

/** Part of the payment for one invoice, and the invoice's balance afterwards. */
interface Share {
  readonly invoice: JSONObject;
  /**
   * The whole share after the save, not the difference from the earlier one.
   */
  readonly applied: Decimal;
  readonly balance: Decimal;
}

function sharesOf(documents: Documents, payment: JSONObject, applications: readonly JSONObject[]): readonly Share[] {
  const before = objectArray(payment.invoices) ?? [];
  const ids = applications.map(({ invoiceId }) => invoiceId);
  // If the payment has invoices A and B, then A, B and C pass, but A alone or A, A and B don't. An
  // invoice left out would drop off the payment without getting its balance back.
  const isWhole = before.every(({ invoice_id }) => ids.includes(invoice_id)) && new Set(ids).size === ids.length;
  if (!isWhole) throw new Invalid("Each invoice of the payment has to come once.");
  return applications.map(({ invoiceId, applied: sent }) => {
    const invoice = documents.find("invoices", fieldText(invoiceId));
    if (!invoice || !(sent instanceof JSONNumber)) throw new Invalid("An application can't be read.");
    const applied = fieldAmount(sent);
    const had = before.filter(({ invoice_id }) => invoice_id === invoiceId).map(row => fieldAmount(row.amount_applied));
    // Gives back the earlier share before it takes the new one: a balance of 30 with 70 applied
    // before and 80 now makes 30 + 70 - 80 = 20. At most 100 could be applied here.
    const balance = fieldAmount(invoice.balance).plus(Decimal.sum(had)).minus(applied);
    if (balance.isNegative()) throw new Invalid(`${invoice.invoice_number} owes less than that.`);
    return { invoice, applied, balance };
  });
}

function applicationOf({ invoice, applied }: Share): JSONObject {
  const { invoice_id, invoice_number, date, total } = invoice;
  return { invoice_id, invoice_number, date, invoice_amount: total, amount_applied: applied };
}
