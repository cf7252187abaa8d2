import type { Decimal } from "../../values/decimal";
import type { JSONObject } from "../../values/json";
import { trim } from "../../values/text";
import { changedProblems, type ValueRules } from "../changedProblems";
import { isRecordDate } from "../recordDate";
import { lengthProblems } from "../typedText";
import { withoutUnread } from "../unread";
import { type AppliedAmount, type PaymentEditView, type PaymentTexts, totalApplied } from "./paymentView";

const PAYMENT_LIMITS = { reference: 100, notes: 1000, mode: 100, applications: 200, appliedDecimals: 2 };
/** Line breaks and all other control characters except the tab. */
const CONTROLS = /[^\P{Cc}\t]|[\u2028\u2029]/u;

/** Data sent to the service when the user saves an edited payment. */
export interface PaymentInput extends PaymentTexts {
  /** Applied amounts of all invoices. Zero removes the payment from an invoice. */
  readonly applications: readonly AppliedAmount[];
  /** Total applied amount that the user confirmed. Null if no amount changed. */
  readonly confirmedApplied: Decimal | null;
}

const TEXTS: ValueRules<PaymentTexts> = {
  date: date => (isRecordDate(trim(date)) ? [] : ["Enter the payment date as YYYY-MM-DD."]),
  reference: reference => lineProblems("Reference", reference, PAYMENT_LIMITS.reference),
  notes: notes => lengthProblems("Notes", trim(notes), PAYMENT_LIMITS.notes),
  mode: mode =>
    trim(mode) === "" ? ["Enter the payment mode."] : lineProblems("Payment mode", mode, PAYMENT_LIMITS.mode),
};

export function paymentInputJSON(input: PaymentInput, { unread }: PaymentEditView): JSONObject {
  const { date, reference, notes, mode, applications, confirmedApplied } = input;
  return {
    ...withoutUnread({ date, reference, notes, mode }, unread),
    applications: applications.map(({ invoiceID, applied }) => ({ invoiceId: invoiceID, applied })),
    amounts: confirmedApplied ? { confirmed: true, applied: confirmedApplied } : undefined,
  };
}

/** Reasons why the payment can't be saved. The user sees the first. */
export function paymentInputProblems(input: PaymentInput, read: PaymentEditView): readonly string[] {
  return [...changedProblems(TEXTS, input, read), ...amountProblems(input.applications, read)];
}

function* amountProblems(applications: readonly AppliedAmount[], read: PaymentEditView): Generator<string> {
  const before = new Map(read.applications.map(({ invoiceID, applied }) => [invoiceID, applied]));
  const changed = applications.filter(({ invoiceID, applied }) => !before.get(invoiceID)?.eq(applied));
  // The service rejects longer lists even if they are unchanged.
  if (applications.length > PAYMENT_LIMITS.applications) {
    yield `A payment applied to more than ${PAYMENT_LIMITS.applications} invoices can't be edited here.`;
  }
  for (const { applied } of changed) {
    if (applied.isNegative()) yield "An amount applied can't be negative.";
    else if (!applied.rounded(PAYMENT_LIMITS.appliedDecimals, "down").eq(applied)) {
      yield "An amount applied can have at most two decimal places.";
    }
  }
  if (changed.length > 0 && totalApplied(applications).gt(read.amount)) {
    yield "The amounts applied add up to more than the payment.";
  }
}

function lineProblems(subject: string, text: string, limit: number): readonly string[] {
  const breaks = CONTROLS.test(trim(text)) ? [`${subject} can't have line breaks or control characters.`] : [];
  return [...lengthProblems(subject, trim(text), limit), ...breaks];
}
