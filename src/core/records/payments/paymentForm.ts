import { paymentModeTitle, typedPaymentMode } from "../../documents/paymentMode";
import { Decimal } from "../../values/decimal";
import { deepEqual } from "../../values/equal";
import { Format } from "../../values/format";
import { onceForEach } from "../../values/once";
import { parseNumber } from "../../values/typedNumber";
import { typedText } from "../typedText";
import type { InvoiceChoice } from "./invoiceChoices";
import { type PaymentInput, paymentInputProblems } from "./paymentInput";
import {
  type AppliedAmount,
  applicationLabel,
  type PaymentEditView,
  type PaymentTexts,
  totalApplied,
} from "./paymentView";

/** A received payment with the user's unsaved changes. */
export type PaymentEditForm = PaymentTexts & {
  /** The payment as it was loaded, before the user's changes. */
  readonly read: PaymentEditView;
  /** Typed amount for each invoice, by invoice ID. */
  readonly applied: ReadonlyMap<string, string>;
  readonly added: readonly AddedInvoice[];
};

interface AddedInvoice extends InvoiceChoice {
  /** True if the app suggested the amount and the user hasn't changed it. */
  readonly isSuggested: boolean;
}

/** Result of validating the payment editor's form. */
interface CheckedPayment {
  /** Values to save. Null while an amount is invalid. */
  readonly input: PaymentInput | null;
  readonly problems: readonly string[];
  readonly hasChanges: boolean;
}

/** Functions for the form of the payment editor. If a change isn't allowed, they return the form unchanged. */
export const PaymentEditForm = {
  of: paymentFormFromView,

  type: (form: PaymentEditForm, field: keyof PaymentTexts, text: string): PaymentEditForm => ({
    ...form,
    [field]: text,
  }),

  typeApplied(form: PaymentEditForm, invoiceID: string, text: string): PaymentEditForm {
    if (!form.applied.has(invoiceID)) return form;
    const added = form.added.map(invoice => (invoice.invoiceID === invoiceID ? asChosen(invoice) : invoice));
    return { ...form, added, applied: new Map(form.applied).set(invoiceID, text) };
  },

  /** Adds an invoice to the payment. Suggests applying the payment's unused amount, but at most what the invoice owes. */
  addInvoice(form: PaymentEditForm, invoice: InvoiceChoice): PaymentEditForm {
    const { invoiceID } = invoice;
    if (form.applied.has(invoiceID)) return form;
    const applied = new Map(form.applied).set(invoiceID, filledIn(form, invoice));
    return { ...form, applied, added: [...form.added, { ...invoice, isSuggested: true }] };
  },

  /** Updates the balances of the added invoices. `owedBy` returns null if a balance is unknown. */
  withOwed(form: PaymentEditForm, owedBy: (invoiceID: string) => Decimal | null): PaymentEditForm {
    const added = form.added.map(invoice => ({ ...invoice, owed: owedBy(invoice.invoiceID) }));
    return deepEqual(added, form.added) ? form : { ...form, added };
  },

  /** Updates the balances of the added invoices, and recalculates suggested amounts that the user hasn't changed. */
  withNewSuggestions(form: PaymentEditForm, owedBy: (invoiceID: string) => Decimal | null): PaymentEditForm {
    const owed = PaymentEditForm.withOwed(form, owedBy);
    const outdated = owed.added.filter((invoice, place) => {
      return invoice.isSuggested && !deepEqual(invoice.owed, form.added[place]?.owed);
    });
    const others = outdated.reduce((left, { invoiceID }) => PaymentEditForm.removeInvoice(left, invoiceID), owed);
    return outdated.reduce(PaymentEditForm.addInvoice, others);
  },

  /** Treats suggested amounts as typed by the user, so that they are never recalculated. */
  acceptSuggestions: (form: PaymentEditForm): PaymentEditForm => ({ ...form, added: form.added.map(asChosen) }),

  /** Removes an invoice that the user added. Other invoices of the payment can't be removed. */
  removeInvoice(form: PaymentEditForm, invoiceID: string): PaymentEditForm {
    const added = form.added.filter(invoice => invoice.invoiceID !== invoiceID);
    if (added.length === form.added.length) return form;
    const applied = new Map(form.applied);
    applied.delete(invoiceID);
    return { ...form, added, applied };
  },

  /** Amount not applied to any invoice. Null while a typed amount is invalid. */
  unused({ read, applied }: PaymentEditForm): Decimal | null {
    const typed = Array.from(applied.values(), parseNumber);
    if (!typed.every(amount => amount !== null)) return null;
    const before = totalApplied(read.applications);
    return (read.unusedAmount ?? read.amount.minus(before)).plus(before).minus(Decimal.sum(typed));
  },

  addedNumbers: ({ added }: PaymentEditForm): ReadonlyMap<string, string> =>
    new Map(added.map(({ invoiceID, invoiceNumber }) => [invoiceID, invoiceNumber])),
};

export const checkedPayment = onceForEach((form: PaymentEditForm): CheckedPayment => {
  const { input, problems } = paymentInputFromForm(form);
  const before = paymentInputFromForm(paymentFormFromView(form.read)).input;
  return {
    input,
    problems: input ? paymentInputProblems(input, form.read) : problems,
    hasChanges: !input || !deepEqual(input, before),
  };
});

function asChosen(invoice: AddedInvoice): AddedInvoice {
  return { ...invoice, isSuggested: false };
}

function filledIn(form: PaymentEditForm, { owed }: InvoiceChoice): string {
  const left = PaymentEditForm.unused(form);
  const amount = left && owed?.lt(left) ? owed : left;
  return amount?.gt(Decimal.zero) ? Format.amountText(amount) : "";
}

function paymentFormFromView(read: PaymentEditView): PaymentEditForm {
  const { date, mode, reference, notes, applications } = read;
  const applied = new Map(applications.map(each => [each.invoiceID, Format.amountText(each.applied)]));
  return { read, date, mode: paymentModeTitle(mode), reference, notes, applied, added: [] };
}

function paymentInputFromForm(form: PaymentEditForm): Pick<CheckedPayment, "input" | "problems"> {
  const { read, added } = form;
  const typed = (invoiceID: string) => parseNumber(form.applied.get(invoiceID) ?? "");
  const problems: string[] = [];
  const applications: AppliedAmount[] = [];
  for (const invoice of read.applications) {
    const applied = typed(invoice.invoiceID);
    if (applied) applications.push({ invoiceID: invoice.invoiceID, applied });
    else problems.push(`${applicationLabel(invoice)}: enter the amount applied (0 takes the payment off it).`);
  }
  for (const invoice of added) {
    const applied = typed(invoice.invoiceID);
    const problem = addedProblem(invoice, applied);
    if (problem) problems.push(problem);
    else if (applied) applications.push({ invoiceID: invoice.invoiceID, applied });
  }
  if (problems.length > 0) return { input: null, problems };
  const texts = {
    date: typedText(form.date, read.date),
    reference: typedText(form.reference, read.reference),
    notes: typedText(form.notes, read.notes),
    mode: typedPaymentMode(form.mode, read.mode),
  };
  return { input: { ...texts, applications, confirmedApplied: null }, problems };
}

function addedProblem(invoice: InvoiceChoice, applied: Decimal | null): string | null {
  const label = applicationLabel(invoice);
  if (!applied) return `${label}: enter the amount to apply.`;
  if (applied.lte(Decimal.zero)) return `${label}: apply more than 0, or take the invoice off again.`;
  if (!invoice.owed?.lt(applied)) return null;
  return `${label} owes ${Format.amountText(invoice.owed)}, less than the ${Format.amountText(applied)} applied to it.`;
}
