import { certainlyFailed } from "../../zoho/crmRequestError";
import type { QuoteDraft } from "../quoteDraft";
import { lineLabel, type QuoteLine } from "../quoteLine";

/** Messages about records that Books no longer has, or no longer accepts in a quote. */
export const Gone = {
  priceList: (name: string) => `Zoho Books no longer has the price list ${name}. Choose another one, or none.`,
  tax: (name: string) => `Zoho Books no longer has the tax ${name}. Choose another one.`,
  exemption: (code: string) => `Zoho Books no longer has the tax exemption ${code}. Choose another one.`,
  location: (name: string) => `Zoho Books no longer has the location ${name}. Choose another one.`,
  defaultTax: "Zoho Books no longer offers the default tax rate in Settings → Quote defaults. Choose another one there",
  defaultLocation:
    "Zoho Books no longer offers the default location in Settings → Quote defaults. Choose another one there",
  movedLocation: (name: string, next: string) =>
    `Zoho Books no longer has the location ${name}. The quote is for ${next} now.`,
  customer: (name: string) => `Zoho Books no longer takes quotes for ${name}. Choose the customer again.`,
  item: (line: QuoteLine) => `Zoho Books no longer sells ${lineLabel(line)}. Replace it, or take it off the quote.`,
};

type Field = "customer" | "item" | "location" | "pricebook" | "tax" | "tax_exemption";

/**
 * Kind of record that made Books reject the quote, such as a deleted tax. Null if the reason is unknown, or if the
 * quote may have been created.
 */
export function refusedField(error: unknown): Field | null {
  if (!certainlyFailed(error) || error.outcome !== "rejected") return null;
  const [, field] = /\b(customer|item|location|pricebook|tax|tax_exemption)_id\b/.exec(error.message) ?? [];
  return (field as Field | undefined) ?? null;
}

/** Tells the user what Books rejected in the quote, such as a deleted tax. Null if that is unknown. */
export function refusalReason(field: Field | null, draft: QuoteDraft): string | null {
  const { customer, location, priceList, tax, taxExemption } = draft;
  switch (field) {
    case "customer":
      return customer && Gone.customer(customer.name);
    case "location":
      return location && Gone.location(location.name);
    case "pricebook":
      return priceList && Gone.priceList(priceList.name);
    case "tax":
      return tax && Gone.tax(tax.name);
    case "tax_exemption":
      return taxExemption && Gone.exemption(taxExemption.code);
    case "item":
      return "Zoho Books no longer sells one of its items. Tessan names it once it has read them again.";
    default:
      return null;
  }
}
