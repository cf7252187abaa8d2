import { Decimal, reviveDecimals } from "../values/decimal";
import { objectValue } from "../values/json";
import { trim } from "../values/text";
import { listText } from "./handOffList";

/** A finished quote that an AI assistant offers to the running app. */
export interface QuoteHandOffRequest {
  /** The whole quote as Copy text writes it, which Import reads. */
  readonly quoteText: string;
  /** In the quote's order. */
  readonly lines: readonly HandOffLine[];
}

export interface HandOffLine {
  readonly sku: string;
  readonly quantity: Decimal;
}

/** What became of an offer. Only the sender says "notRunning": nobody was there to take it. */
export type HandOffDelivery =
  | { readonly status: "shown" | "replaced" | "throttled" | "notRunning" }
  /** The reason is whole sentences for the assistant. */
  | { readonly status: "refused"; readonly reason: string };

/** Texts are counted in UTF-16 units. */
export const QuoteHandOffLimits = { quoteText: 50_000, lines: 200, sku: 100, quantity: Decimal.of(100_000) };

/** Why a body wasn't taken, in one sentence for the assistant. */
export class QuoteHandOffError extends Error {
  override name = "QuoteHandOffError";
}

export const QuoteHandOffRequest = {
  /** The form in which it is sent. */
  body({ quoteText, lines }: QuoteHandOffRequest): string {
    return JSON.stringify({ quoteText, lines: lines.map(({ sku, quantity }) => ({ sku, quantity })) });
  },

  /** Takes only what `body` writes, and throws a `QuoteHandOffError` for anything else. */
  parse(body: string): QuoteHandOffRequest {
    const request = requestIn(body);
    const isOurs = request !== null && QuoteHandOffRequest.body(request) === body;
    if (!isOurs) throw new QuoteHandOffError("The quote isn't in Tessan's format.");
    const problem = QuoteHandOffRequest.problem(request);
    if (problem !== null) throw new QuoteHandOffError(problem);
    return request;
  },

  /** The first limit that it breaks, as a sentence. */
  problem({ quoteText, lines }: QuoteHandOffRequest): string | null {
    const limits = QuoteHandOffLimits;
    if (quoteText.length > limits.quoteText) return "The quote's text has more than 50,000 characters.";
    if (lines.length > limits.lines) return "The quote has more than 200 lines.";
    if (lines.some(({ sku }) => trim(sku) === "")) return "A line of the quote has no SKU.";
    if (lines.some(({ sku }) => sku.length > limits.sku)) return "A SKU of the quote has more than 100 characters.";
    const odd = lines.find(({ quantity }) => quantity.lte(Decimal.zero) || quantity.gt(limits.quantity));
    return odd ? `The quantity of ${odd.sku} isn't above 0 and at most 100,000.` : null;
  },

  /** For Paste a list. */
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
