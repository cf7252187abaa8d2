import { fieldText } from "../../zoho/fields";

/**
 * Company through which the customer paid and is refunded. `unknown` replaces any provider that this version doesn't
 * know.
 */
export type RefundProvider = "square" | "shopify" | "unknown";

/** Parses the provider sent by the service. A missing one means Square. */
export function refundProvider(value: unknown): RefundProvider {
  const provider = fieldText(value) || "square";
  return provider === "square" || provider === "shopify" ? provider : "unknown";
}

export function providerName(provider: RefundProvider): string {
  return provider === "shopify" ? "Shopify" : "Square";
}
