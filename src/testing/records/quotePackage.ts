import type { Deductible } from "../../core/quotePackage/deductible";
import type { PackagePlan } from "../../core/quotePackage/packagePlan";
import { dec } from "../../core/values/decimal";

/** A paid deposit. */
export function deposit(id: string, total: string, changes: Partial<Deductible> = {}): Deductible {
  return { kind: "deposit", id, number: `RET-${id}`, date: "", total: dec(total), available: dec(total), ...changes };
}

/** Quotes 501, 502 and so on, each with what is left of it and what it is charged. */
export function plan(...quotes: readonly (readonly [left: string, charge: string])[]): PackagePlan {
  return {
    currency: "USD",
    quotes: quotes.map(([left, charge], place) => {
      const id = String(501 + place);
      const amounts = { total: dec(left), left: dec(left), ahead: [], settled: null, charge: dec(charge) };
      return { estimateID: id, number: `QT-${id}`, ...amounts };
    }),
    deductions: [],
  };
}
