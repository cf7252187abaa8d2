import type { QuoteAssemblyMode } from "../../quote/assemblyMode";
import type { Decimal } from "../../values/decimal";
import type { ChargeName } from "../charges/charges";
import type { DraftQuestion, DraftTax } from "../draft";

/** What the AI answers to a turn. It is outside input: `proposal` decides what of it reaches the person. */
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
  /** That many more, or exactly that many: zero takes the line off. */
  readonly action: "add" | "set";
  readonly sku: string;
  /** Null for what is no whole number from zero on. */
  readonly quantity: number | null;
  readonly price: Decimal | null;
  /** The price that was said before gives way to the catalog's. */
  readonly usualPrice: boolean;
  readonly reason: string;
  readonly source: "said" | "assumed";
  readonly area: string;
}

export interface AnswerSuggestion {
  readonly sku: string;
  readonly quantity: number | null;
  readonly reason: string;
}

/** A text is null where the answer has none. */
export interface AnswerCustomer {
  readonly name: string | null;
  readonly phone: string | null;
  readonly project: string | null;
  readonly zohoCustomer: string | null;
  readonly dropZohoCustomer: boolean;
  /** "name", "phone" or "project", of which the first three count. */
  readonly clearDetails: readonly string[];
}

export interface AnswerPricing {
  readonly discountPercent: Decimal | null;
  readonly discountAmount: Decimal | null;
  readonly removeDiscount: boolean;
  readonly tax: DraftTax | null;
  readonly taxPercent: Decimal | null;
  readonly delivery: Decimal | null;
  /** The fee for it. */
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
