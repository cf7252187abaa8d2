import { joinPresent, trim } from "../../values/text";
import type { QuoteLine } from "../quoteLine";

type Described = Pick<QuoteLine, "sku" | "description">;

/** A custom line has no SKU in Books, and the warehouse picks by it. So it stands first in the description. */
export function customDescription({ sku, description }: Described): string {
  return joinPresent([sku && `SKU: ${sku}`, description], "\n");
}

export function splitCustomDescription(text: string): Described {
  const [row = "", sku = ""] = /^SKU: ([^\n]+)/.exec(text) ?? [];
  return { sku: trim(sku), description: trim(text.slice(row.length)) };
}
