import { joinPresent, trim } from "../../values/text";
import type { QuoteLine } from "../quoteLine";

type Described = Pick<QuoteLine, "sku" | "description">;

/**
 * Puts the SKU first in the description, because custom lines have no SKU in Books and the warehouse needs it to pick
 * the goods.
 */
export function customDescription({ sku, description }: Described): string {
  return joinPresent([sku && `SKU: ${sku}`, description], "\n");
}

export function splitCustomDescription(text: string): Described {
  const [row = "", sku = ""] = /^SKU: ([^\n]+)/.exec(text) ?? [];
  return { sku: trim(sku), description: trim(text.slice(row.length)) };
}
