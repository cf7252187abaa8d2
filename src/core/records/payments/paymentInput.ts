import type { Decimal } from "../../values/decimal";
import { type JSONObject, stringifyJSON } from "../../values/json";
import { characterCount, trim } from "../../values/text";
import { isRecordDate } from "../recordDate";
import { type AppliedAmount, totalApplied } from "./paymentView";

const PAYMENT_LIMITS = { reference: 100, notes: 1000, mode: 100, applications: 200, appliedDecimals: 2 };
/** All control characters but the tab. */
const CONTROLS = /[^\P{Cc}\t]|[\u2028\u2029]/u;

/** All that a save writes. Texts are as typed: they are trimmed when they are checked, and when they are sent. */
export interface PaymentInput {
  readonly date: string;
  readonly reference: string;
  readonly notes: string;
  readonly mode: string;
  /** Of every invoice that the payment was applied to, or is to be. Zero takes it off. */
  readonly applications: readonly AppliedAmount[];
  /** The total applied that the person has confirmed. Null while no amount changes. */
  readonly confirmedApplied: Decimal | null;
}

export function paymentInputJSON(input: PaymentInput): JSONObject {
  const { date, reference, notes, mode, applications, confirmedApplied } = input;
  return {
    date: trim(date),
    reference: trim(reference),
    notes: trim(notes),
    mode: trim(mode),
    applications: applications.map(({ invoiceID, applied }) => ({ invoiceId: invoiceID, applied })),
    amounts: confirmedApplied ? { confirmed: true, applied: confirmedApplied } : undefined,
  };
}

/** Whether both would save the same. */
export function sameInput(left: PaymentInput, right: PaymentInput): boolean {
  return stringifyJSON(paymentInputJSON(left)) === stringifyJSON(paymentInputJSON(right));
}

/** All that keeps a payment of this amount from being saved, what to mend first at the front. */
export function paymentInputProblems(input: PaymentInput, amount: Decimal): readonly string[] {
  return [...textProblems(input), ...amountProblems(input.applications, amount)];
}

function* textProblems({ date, reference, notes, mode }: PaymentInput): Generator<string> {
  if (!isRecordDate(trim(date))) yield "Enter the payment date as YYYY-MM-DD.";
  yield* tooLong("Reference", reference, PAYMENT_LIMITS.reference);
  yield* lineBreaks("Reference", reference);
  yield* tooLong("Notes", notes, PAYMENT_LIMITS.notes);
  if (trim(mode) === "") yield "Enter the payment mode.";
  yield* tooLong("Payment mode", mode, PAYMENT_LIMITS.mode);
  yield* lineBreaks("Payment mode", mode);
}

function* amountProblems(applications: readonly AppliedAmount[], amount: Decimal): Generator<string> {
  if (applications.length > PAYMENT_LIMITS.applications) {
    yield `A payment applied to more than ${PAYMENT_LIMITS.applications} invoices can't be edited here.`;
  }
  for (const { applied } of applications) {
    if (applied.isNegative()) yield "An amount applied can't be negative.";
    else if (!applied.rounded(PAYMENT_LIMITS.appliedDecimals, "down").eq(applied)) {
      yield "An amount applied can have at most two decimal places.";
    }
  }
  if (totalApplied(applications).gt(amount)) yield "The amounts applied add up to more than the payment.";
}

function* tooLong(subject: string, text: string, limit: number): Generator<string> {
  if (text.length > limit && characterCount(trim(text)) > limit) {
    yield `${subject} can be at most ${limit} characters.`;
  }
}

function* lineBreaks(subject: string, text: string): Generator<string> {
  if (CONTROLS.test(trim(text))) yield `${subject} can't have line breaks or control characters.`;
}
