import type { Deductible } from "../../core/quotePackage/deductible";
import type { PackagePlan } from "../../core/quotePackage/packagePlan";
import { dec } from "../../core/values/decimal";

/** Paid deposit, of which nothing is used yet. */
export function deposit(id: string, total: string, changes: Partial<Deductible> = {}): Deductible {
  return { kind: "deposit", id, number: `RET-${id}`, date: "", total: dec(total), available: dec(total), ...changes };
}

/** Plan for the quotes 501, 502 and so on. Each has its unpaid amount and the amount to charge. */
export function plan(...quotes: readonly (readonly [left: string, charge: string])[]): PackagePlan {
  return {
    currency: "USD",
    quotes: quotes.map(([left, charge], place) => {
      const id = String(501 + place);
      const amounts = { total: dec(left), left: dec(left), ownDeposits: [], settled: null, charge: dec(charge) };
      return { estimateID: id, number: `QT-${id}`, ...amounts };
    }),
    deductions: [],
  };
}
