import type { HandOffLine, QuoteHandOffRequest } from "../../core/assistants/quoteHandOff";
import { dec } from "../../core/values/decimal";

/** Quote offered by an AI assistant. Lines are texts such as "2 B30_WS". */
export function handOff(
  lines: readonly string[] = ["2 B30_WS"],
  quoteText = quoteTextFor("Acme"),
): QuoteHandOffRequest {
  return { quoteText, lines: lines.map(handOffLine) };
}

export function quoteTextFor(customer: string): string {
  return `Quote for ${customer}\n\n2 × B30_WS @ $189.00 = $378.00\n\nTotal: $378.00`;
}

function handOffLine(text: string): HandOffLine {
  const [quantity = "", ...sku] = text.split(" ");
  return { sku: sku.join(" "), quantity: dec(quantity) };
}
