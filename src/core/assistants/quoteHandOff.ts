import { Decimal, reviveDecimals } from "../values/decimal";
import { objectValue } from "../values/json";
import { trim } from "../values/text";
import { listText } from "./handOffList";

/** Finished quote that an AI assistant sends to the running app. */
export interface QuoteHandOffRequest {
  /** Complete quote as text, in the format that "Copy text" writes and the "Import" sheet reads. */
  readonly quoteText: string;
  readonly lines: readonly HandOffLine[];
}

export interface HandOffLine {
  readonly sku: string;
  readonly quantity: Decimal;
}

/** Outcome of sending a quote to the app. "notRunning" means that the app isn't open. */
export type HandOffDelivery =
  | { readonly status: "shown" | "replaced" | "throttled" | "notRunning" }
  /** `reason` consists of complete sentences for the AI assistant. */
  | { readonly status: "refused"; readonly reason: string };

/** Largest quote that the app accepts. Texts are measured in UTF-16 units. */
export const QuoteHandOffLimits = { quoteText: 50_000, lines: 200, sku: 100, quantity: Decimal.of(100_000) };

/** Thrown for an invalid quote, with a sentence for the assistant. */
export class QuoteHandOffError extends Error {
  override name = "QuoteHandOffError";
}

export const QuoteHandOffRequest = {
  body({ quoteText, lines }: QuoteHandOffRequest): string {
    return JSON.stringify({ quoteText, lines: lines.map(({ sku, quantity }) => ({ sku, quantity })) });
  },

  /** Parses a text that `QuoteHandOffRequest.body` has created. Throws a `QuoteHandOffError` for any other text. */
  parse(body: string): QuoteHandOffRequest {
    const request = requestIn(body);
    const isOurs = request !== null && QuoteHandOffRequest.body(request) === body;
    if (!isOurs) throw new QuoteHandOffError("The quote isn't in Tessan's format.");
    const problem = QuoteHandOffRequest.problem(request);
    if (problem !== null) throw new QuoteHandOffError(problem);
    return request;
  },

  /** Sentence about the first limit that the quote exceeds. Null if it is valid. */
  problem({ quoteText, lines }: QuoteHandOffRequest): string | null {
    const limits = QuoteHandOffLimits;
    if (quoteText.length > limits.quoteText) return "The quote's text has more than 50,000 characters.";
    if (lines.length > limits.lines) return "The quote has more than 200 lines.";
    if (lines.some(({ sku }) => trim(sku) === "")) return "A line of the quote has no SKU.";
    if (lines.some(({ sku }) => sku.length > limits.sku)) return "A SKU of the quote has more than 100 characters.";
    const odd = lines.find(({ quantity }) => quantity.lte(Decimal.zero) || quantity.gt(limits.quantity));
    return odd ? `The quantity of ${odd.sku} isn't above 0 and at most 100,000.` : null;
  },

  /** Writes the lines as a table for the "Paste a list" sheet. */
  listText,
};

export function delivered({ status }: HandOffDelivery): boolean {
  return status === "shown" || status === "replaced";
}

function requestIn(body: string): QuoteHandOffRequest | null {
  const { quoteText, lines } = objectValue(parsed(body)) ?? {};
  return typeof quoteText === "string" && Array.isArray(lines) && lines.every(isLine) ? { quoteText, lines } : null;
}

function isLine(value: unknown): value is HandOffLine {
  const { sku, quantity } = objectValue(value) ?? {};
  return typeof sku === "string" && quantity instanceof Decimal;
}

function parsed(body: string): unknown {
  try {
    return JSON.parse(body, reviveDecimals);
  } catch {
    return null;
  }
}
