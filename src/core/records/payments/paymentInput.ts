import type { Decimal } from "../../values/decimal";
import type { JSONObject } from "../../values/json";
import { trim } from "../../values/text";
import { changedProblems, type ValueRules } from "../changedProblems";
import { isRecordDate } from "../recordDate";
import { lengthProblems } from "../typedText";
import { withoutUnread } from "../unread";
import { type AppliedAmount, type PaymentEditView, type PaymentTexts, totalApplied } from "./paymentView";

const PAYMENT_LIMITS = { reference: 100, notes: 1000, mode: 100, applications: 200, appliedDecimals: 2 };
/** All control characters but the tab. */
const CONTROLS = /[^\P{Cc}\t]|[\u2028\u2029]/u;

/** All that a save writes. */
export interface PaymentInput extends PaymentTexts {
  /** Of every invoice that the payment was applied to, or is to be. Zero takes it off. */
  readonly applications: readonly AppliedAmount[];
  /** The total applied that the person has confirmed. Null while no amount changes. */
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

/** All that keeps a changed payment from being saved, what to mend first at the front. */
export function paymentInputProblems(input: PaymentInput, read: PaymentEditView): readonly string[] {
  return [...changedProblems(TEXTS, input, read), ...amountProblems(input.applications, read)];
}

function* amountProblems(applications: readonly AppliedAmount[], read: PaymentEditView): Generator<string> {
  const before = new Map(read.applications.map(({ invoiceID, applied }) => [invoiceID, applied]));
  const changed = applications.filter(({ invoiceID, applied }) => !before.get(invoiceID)?.eq(applied));
  // The service takes no more of them, changed or not.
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
