import type { InventoryItem } from "../catalog/inventoryItem";
import type { QuoteAssemblyMode } from "../quote/assemblyMode";
import type { QuoteUndoState } from "../quote/quoteUndoState";
import type { Decimal } from "../values/decimal";
import type { FollowUp } from "./words/followUps";

export const MAX_QUANTITY = 999;
export const MAX_CHANGES = 80;

/** What a draft is made over: the quote and the catalog as they are now. */
export interface DraftContext {
  /** The whole catalog, each item as it was last read. */
  readonly items: readonly InventoryItem[];
  readonly quote: QuoteUndoState;
  readonly currencyCode: string;
  /** The line gets its rate from the quote's price list when it is added or its quantity changes. */
  pricesFromList(sku: string, lineID: string): boolean;
}

/** One turn: what was said, and what it is about. */
export interface DraftAsk {
  /** As heard, then other readings of the same dictation. At least one. */
  readonly readings: readonly string[];
  /** The draft under review, which this turn changes. */
  readonly pending: DraftProposal | null;
  /** The question of that draft which this turn answers. */
  readonly answered: string | null;
  readonly earlier: readonly EarlierTurn[];
  /** To the AI. */
  readonly note: string | null;
}

interface EarlierTurn {
  readonly said: string;
  readonly outcome: string;
}

/** Checked changes of the quote, for a person to look over. Nothing in it wasn't said, or it is marked as assumed. */
export interface DraftProposal {
  readonly changes: readonly DraftChange[];
  /** The quote's lines that no change names are taken off. */
  readonly startOver: boolean;
  readonly details: DraftDetails;
  readonly pricing: DraftPricing;
  /** The name of a customer in Zoho, for the person to choose. */
  readonly zohoCustomer: string | null;
  readonly assembly: QuoteAssemblyMode | null;
  /** What to offer once it is applied. */
  readonly followUps: readonly FollowUp[];
  readonly suggestions: readonly DraftSuggestion[];
  readonly assumptions: readonly string[];
  readonly questions: readonly DraftQuestion[];
  /** What was left out or kept against the answer, and why. */
  readonly problems: readonly string[];
  /** Searches to offer: "find B30_WS". */
  readonly commands: readonly string[];
  readonly message: string | null;
  /** SKUs of the answer that the catalog doesn't have. */
  readonly unknown: readonly string[];
  /** Those of all turns, until something of their kind has come instead. */
  readonly missing: readonly string[];
  /** What was left of a draft that could be applied only in part. */
  readonly resumes: boolean;
  /** What was said of this draft, turn by turn. */
  readonly said: readonly string[];
}

export interface DraftChange {
  readonly sku: string;
  readonly name: string;
  /** The quote's line that it changes. Null for one that it adds. */
  readonly lineID: string | null;
  readonly item: InventoryItem | null;
  /** Zero for a new line. */
  readonly before: Decimal;
  /** Zero takes the line off. */
  readonly after: Decimal;
  /** The unit price that it is reckoned at. */
  readonly rate: Decimal | null;
  /** A unit price that was said, which the line gets. */
  readonly price: Decimal | null;
  /** The line gets its rate from the quote's price list. */
  readonly listed: boolean;
  /** Ticked. */
  readonly included: boolean;
  /** New in this version of the draft. */
  readonly fresh: boolean;
  /** The AI's guess. */
  readonly assumed: boolean;
  readonly reason: string;
  /** "Base cabinets". Or empty. */
  readonly area: string;
  /** The SKU of the change that it is ticked together with. */
  readonly pair: string | null;
}

/** Where one is missing the draft leaves it alone. The empty text takes it off the quote. */
export interface DraftDetails {
  readonly customerName?: string;
  readonly phone?: string;
  readonly project?: string;
}

export const DRAFT_TAXES = ["none", "exempt", "default"] as const;
/** The default is the usual sales tax. */
export type DraftTax = (typeof DRAFT_TAXES)[number];

/** Only the charges that the draft sets. A fee of zero takes it off. */
export interface DraftPricing {
  readonly noDiscount?: true;
  readonly discountPercent?: Decimal;
  readonly discountAmount?: Decimal;
  readonly tax?: DraftTax;
  readonly taxRate?: Decimal;
  readonly deliveryFee?: Decimal;
  readonly assemblyFee?: Decimal;
}

export interface DraftSuggestion {
  readonly sku: string;
  readonly name: string;
  readonly quantity: Decimal;
  readonly rate: Decimal | null;
  readonly listed: boolean;
  readonly reason: string;
}

export interface DraftQuestion {
  readonly question: string;
  readonly options: readonly string[];
}

export const EMPTY_PROPOSAL: DraftProposal = {
  changes: [],
  startOver: false,
  details: {},
  pricing: {},
  zohoCustomer: null,
  assembly: null,
  followUps: [],
  suggestions: [],
  assumptions: [],
  questions: [],
  problems: [],
  commands: [],
  message: null,
  unknown: [],
  missing: [],
  resumes: false,
  said: [],
};
