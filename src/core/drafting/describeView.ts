import type { DraftQuestion } from "./draft";

/** Describe a quote, a sheet over the composer. */
export interface DescribePaneState {
  /** Who drafts. Null while nobody can. */
  readonly drafter: string | null;
  /** What is missing then. */
  readonly setup: string | null;
  readonly demo: boolean;
  /** How to dictate. */
  readonly dictation: string;
  readonly drafting: DraftingState | null;
  /** What is being done besides drafting. */
  readonly working: string | null;
  readonly reply: string | null;
  readonly failed: boolean;
  /** The last turns, oldest first. */
  readonly history: readonly DescribeTurn[];
  readonly proposal: DraftProposalState | null;
  readonly applied: AppliedDraftState | null;
}

export interface DescribeTurn {
  readonly said: string;
  readonly reply: string;
}

/** The turn that is being drafted. */
export interface DraftingState {
  readonly by: string;
  /** A time of day, as `Date.now()` gives it. */
  readonly started: number;
  /** It changes the draft under review. */
  readonly refining: boolean;
  /** 2 when the AI was asked again. */
  readonly attempt: number;
  /** As they stream in, not checked yet. */
  readonly lines: readonly StreamedLineState[];
}

export interface StreamedLineState {
  readonly sku: string;
  /** Null for a SKU that the catalog doesn't have. */
  readonly name: string | null;
  readonly quantity: string;
  readonly action: "add" | "set";
  /** It takes the line off. */
  readonly removes: boolean;
  readonly area: string;
  readonly assumed: boolean;
}

export interface DraftProposalState {
  readonly title: string;
  readonly details: readonly string[];
  readonly questions: readonly DraftQuestion[];
  readonly areas: readonly { readonly title: string; readonly lines: readonly DraftLineState[] }[];
  readonly suggestions: readonly DraftSuggestionState[];
  readonly assumptions: readonly string[];
  readonly problems: readonly string[];
  readonly lookups: readonly { readonly command: string; readonly title: string }[];
  readonly message: string | null;
  readonly subtotal: string;
  readonly note: string;
  readonly applyTitle: string;
  readonly applyDisabled: boolean;
  /** Nothing in it can be changed now. */
  readonly locked: boolean;
}

export interface DraftLineState {
  readonly sku: string;
  readonly name: string;
  readonly included: boolean;
  readonly fresh: boolean;
  readonly assumed: boolean;
  readonly reason: string;
  readonly mark: "add" | "remove" | "keep" | "change";
  readonly sign: string;
  readonly quantity: string;
  readonly price: string | null;
  /** A warning. */
  readonly stock: string | null;
}

export interface DraftSuggestionState {
  readonly sku: string;
  readonly name: string;
  readonly quantity: string;
  readonly price: string;
  readonly reason: string;
}

/** What can be done after a draft has changed the quote. */
export interface AppliedDraftState {
  readonly summary: string;
  readonly undo: boolean;
  readonly followUps: readonly { readonly action: FollowUpAction; readonly title: string }[];
  /** The button that takes the customer whom the draft named. */
  readonly customer: string | null;
}

export const FOLLOW_UP_ACTIONS = ["picture", "createInZoho", "plandrel", "copyText"] as const;
export type FollowUpAction = (typeof FOLLOW_UP_ACTIONS)[number];

export interface DescribeIntents {
  openDescribe(): void;
  closeDescribe(): void;
  /** As it was typed. */
  draftQuote(text: string): void;
  answerDraftQuestion(option: string, question: string): void;
  cancelDrafting(): void;
  toggleDraftLine(sku: string): void;
  addDraftSuggestion(sku: string): void;
  applyDraft(): void;
  discardDraft(): void;
  undoDraft(): void;
  runDraftFollowUp(action: FollowUpAction): void;
  useDraftCustomer(): void;
  lookUpForDraft(command: string): void;
  openAssistantSettings(): void;
}
