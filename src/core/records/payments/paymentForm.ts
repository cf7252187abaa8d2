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

/** A payment received as it is typed. */
export type PaymentEditForm = PaymentTexts & {
  /** The payment as it was read. */
  readonly read: PaymentEditView;
  /** What is typed for each invoice, by its ID. */
  readonly applied: ReadonlyMap<string, string>;
  /** The invoices that the payment is to be applied to as well. */
  readonly added: readonly AddedInvoice[];
};

interface AddedInvoice extends InvoiceChoice {
  /** Its amount was filled in here, and is nobody's yet. */
  readonly isFilledIn: boolean;
}

/** What a form comes to. */
interface CheckedPayment {
  /** What a save sends, if there is no problem. Null while an amount can't be read. */
  readonly input: PaymentInput | null;
  readonly problems: readonly string[];
  readonly hasChanges: boolean;
}

/** A change that can't be made gives the same form. */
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

  /** With as much as is left of the payment, and as the invoice owes. */
  addInvoice(form: PaymentEditForm, invoice: InvoiceChoice): PaymentEditForm {
    const { invoiceID } = invoice;
    if (form.applied.has(invoiceID)) return form;
    const applied = new Map(form.applied).set(invoiceID, filledIn(form, invoice));
    return { ...form, applied, added: [...form.added, { ...invoice, isFilledIn: true }] };
  },

  /** `owedBy` gives null for an invoice of which nobody knows it by now. */
  withOwed(form: PaymentEditForm, owedBy: (invoiceID: string) => Decimal | null): PaymentEditForm {
    const added = form.added.map(invoice => ({ ...invoice, owed: owedBy(invoice.invoiceID) }));
    return deepEqual(added, form.added) ? form : { ...form, added };
  },

  /** The same, with each amount filled in again that is still as it was filled in for another debt. */
  refilled(form: PaymentEditForm, owedBy: (invoiceID: string) => Decimal | null): PaymentEditForm {
    const owed = PaymentEditForm.withOwed(form, owedBy);
    const outdated = owed.added.filter((invoice, place) => {
      return invoice.isFilledIn && !deepEqual(invoice.owed, form.added[place]?.owed);
    });
    const others = outdated.reduce((left, { invoiceID }) => PaymentEditForm.removeInvoice(left, invoiceID), owed);
    return outdated.reduce(PaymentEditForm.addInvoice, others);
  },

  /** What is in the form now is what the person wants. */
  chosen: (form: PaymentEditForm): PaymentEditForm => ({ ...form, added: form.added.map(asChosen) }),

  /** Only one that was added. */
  removeInvoice(form: PaymentEditForm, invoiceID: string): PaymentEditForm {
    const added = form.added.filter(invoice => invoice.invoiceID !== invoiceID);
    if (added.length === form.added.length) return form;
    const applied = new Map(form.applied);
    applied.delete(invoiceID);
    return { ...form, added, applied };
  },

  /** What would be left of the payment. Null while an amount can't be read. */
  unused({ read, applied }: PaymentEditForm): Decimal | null {
    const typed = Array.from(applied.values(), parseNumber);
    if (!typed.every(amount => amount !== null)) return null;
    const before = totalApplied(read.applications);
    return (read.unusedAmount ?? read.amount.minus(before)).plus(before).minus(Decimal.sum(typed));
  },

  /** The numbers of the added invoices, by their IDs. */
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
  return { ...invoice, isFilledIn: false };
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
