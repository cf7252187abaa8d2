import { fieldText } from "../../zoho/fields";

/** Through whom the customer paid, and gets the money back. `unknown` is one that the service has learnt since. */
export type RefundProvider = "square" | "shopify" | "unknown";

/** Without a word of the service it is Square. */
export function refundProvider(value: unknown): RefundProvider {
  const provider = fieldText(value) || "square";
  return provider === "square" || provider === "shopify" ? provider : "unknown";
}

export function providerName(provider: RefundProvider): string {
  return provider === "shopify" ? "Shopify" : "Square";
}
