import type { QuoteAssemblyMode } from "../../quote/assemblyMode";
import type { Decimal } from "../../values/decimal";
import type { ChargeName } from "../charges/charges";
import type { DraftQuestion, DraftTax } from "../draft";

/** The AI's answer to a request for a quote, not yet checked against the user's words. */
export interface DraftAnswer {
  readonly lines: readonly AnswerLine[];
  readonly startOver: boolean;
  readonly keepQuote: boolean;
  readonly customer: AnswerCustomer;
  readonly assembly: QuoteAssemblyMode | null;
  readonly pricing: AnswerPricing;
  readonly suggestions: readonly AnswerSuggestion[];
  readonly assumptions: readonly string[];
  readonly questions: readonly DraftQuestion[];
  readonly followUps: readonly string[];
  readonly droppedFollowUps: readonly string[];
  readonly dropPricing: readonly ChargeName[];
  readonly dropAssembly: boolean;
  readonly commands: readonly string[];
  readonly message: string | null;
}

export interface AnswerLine {
  /** "add" raises the line's quantity, "set" replaces it. Setting 0 removes the line. */
  readonly action: "add" | "set";
  readonly sku: string;
  /** Null if the AI gave no valid quantity or action. */
  readonly quantity: number | null;
  readonly price: Decimal | null;
  /** True to remove a price that the user had set, so that the catalog price applies again. */
  readonly usualPrice: boolean;
  readonly reason: string;
  readonly source: "said" | "assumed";
  readonly area: string;
}

/** Line of an answer that has only an item and its quantity. */
export function plainLine(action: AnswerLine["action"], sku: string, quantity: number): AnswerLine {
  return { action, sku, quantity, price: null, usualPrice: false, reason: "", source: "said", area: "" };
}

export interface AnswerSuggestion {
  readonly sku: string;
  readonly quantity: number | null;
  readonly reason: string;
}

/** Customer details in an AI answer. A detail is null if the AI didn't give it. */
export interface AnswerCustomer {
  readonly name: string | null;
  readonly phone: string | null;
  readonly project: string | null;
  readonly zohoCustomer: string | null;
  readonly dropZohoCustomer: boolean;
  /** Details to remove from the quote: "name", "phone" or "project". At most three. */
  readonly clearDetails: readonly string[];
}

export interface AnswerPricing {
  readonly discountPercent: Decimal | null;
  readonly discountAmount: Decimal | null;
  readonly removeDiscount: boolean;
  readonly tax: DraftTax | null;
  readonly taxPercent: Decimal | null;
  readonly delivery: Decimal | null;
  /** Fee for assembling the cabinets. */
  readonly assembly: Decimal | null;
}

export const EMPTY_ANSWER: DraftAnswer = {
  lines: [],
  startOver: false,
  keepQuote: false,
  customer: { name: null, phone: null, project: null, zohoCustomer: null, dropZohoCustomer: false, clearDetails: [] },
  assembly: null,
  pricing: {
    discountPercent: null,
    discountAmount: null,
    removeDiscount: false,
    tax: null,
    taxPercent: null,
    delivery: null,
    assembly: null,
  },
  suggestions: [],
  assumptions: [],
  questions: [],
  followUps: [],
  droppedFollowUps: [],
  dropPricing: [],
  dropAssembly: false,
  commands: [],
  message: null,
};
