import type { QuoteDraft } from "../quoteDraft";

export type QuoteTaxMode = "none" | "tax" | "exempt";

const TITLES: Readonly<Record<QuoteTaxMode, string>> = { none: "No tax", tax: "Tax rate", exempt: "Tax exempt" };

export const QuoteTaxMode = {
  allCases: Object.keys(TITLES) as readonly QuoteTaxMode[],
  title: (mode: QuoteTaxMode): string => TITLES[mode],
  of: ({ tax, taxExemption }: QuoteDraft): QuoteTaxMode => (tax ? "tax" : taxExemption ? "exempt" : "none"),
};
