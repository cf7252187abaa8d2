import { Decimal } from "../../values/decimal";
import type { AmountChanges } from "../documents/amountChanges";
import type { PaymentInput } from "./paymentInput";
import { type AppliedAmount, applicationLabel, type PaymentEditView, totalApplied } from "./paymentView";

interface Applied {
  readonly applications: readonly AppliedAmount[];
}

/** Numbers of invoices that the user added to the payment, by invoice ID. */
type InvoiceNumbers = ReadonlyMap<string, string>;

/** Changes to the amounts that this payment pays on invoices. The user has to confirm them. Null if there are none. */
export function appliedChanges(
  payment: PaymentEditView,
  { applications }: PaymentInput,
  numbers: InvoiceNumbers,
): AmountChanges | null {
  const before = amountsOf(payment);
  const after = amountsOf({ applications });
  const changed = payment.applications.flatMap(invoice => {
    const applied = after.get(invoice.invoiceID);
    if (!applied || applied.eq(invoice.applied)) return [];
    return [{ label: applicationLabel(invoice), old: invoice.applied, new: applied }];
  });
  const added = applications
    .filter(({ invoiceID }) => !before.has(invoiceID))
    .map(({ invoiceID, applied }) => {
      const invoice = { invoiceID, invoiceNumber: numbers.get(invoiceID) ?? "" };
      return { label: `${applicationLabel(invoice)} (added)`, old: null, new: applied };
    });
  const changes = [...changed, ...added];
  if (changes.length === 0) return null;
  return { changes, oldTotal: totalApplied(payment.applications), newTotal: totalApplied(applications) };
}

/** Change of the amount applied to each invoice, by invoice ID. Leaves out unchanged invoices. */
export function appliedDeltas(before: Applied, after: Applied): ReadonlyMap<string, Decimal> {
  const [old, now] = [amountsOf(before), amountsOf(after)];
  const deltas = [...new Set([...old.keys(), ...now.keys()])].map(
    id => [id, (now.get(id) ?? Decimal.zero).minus(old.get(id) ?? Decimal.zero)] as const,
  );
  return new Map(deltas.filter(([, delta]) => !delta.isZero()));
}

/** Returns the payment with the user's changes. Used in demo mode, where nothing is sent to Zoho. */
export function paymentAfterDemo(
  payment: PaymentEditView,
  { applications, date, reference, notes, mode }: PaymentInput,
  numbers: InvoiceNumbers,
): PaymentEditView {
  const known = new Map(payment.applications.map(each => [each.invoiceID, each.invoiceNumber]));
  return {
    ...payment,
    date,
    reference,
    notes,
    mode,
    unusedAmount: payment.amount.minus(totalApplied(applications)),
    applications: applications.map(({ invoiceID, applied }) => {
      return { invoiceID, invoiceNumber: known.get(invoiceID) ?? numbers.get(invoiceID) ?? "", applied };
    }),
  };
}

function amountsOf({ applications }: Applied): ReadonlyMap<string, Decimal> {
  return new Map(applications.map(({ invoiceID, applied }) => [invoiceID, applied]));
}
