import type { DraftQuestion } from "./draft";

/** Describe a quote, a sheet over the composer. */
export interface DescribePaneState {
  /** Who drafts, and that it changes nothing. Null while nobody can. */
  readonly drafter: string | null;
  /** What is missing then. */
  readonly setup: string | null;
  /** What to say, with an example. */
  readonly prompt: { readonly caption: string; readonly example: string };
  /** What is typed: the job, or under a draft what to change in it. */
  readonly words: string;
  /** How to dictate. */
  readonly dictation: string;
  readonly drafting: DraftingState | null;
  /** What is being done besides drafting. */
  readonly working: string | null;
  /** The last thing that there is to say. Null also while the conversation ends with it. */
  readonly reply: string | null;
  readonly failed: boolean;
  /** How many turns there have been, also those that aren't shown any more. */
  readonly turns: number;
  /** The last ones, oldest first. */
  readonly history: readonly DescribeTurn[];
  readonly proposal: DraftProposalState | null;
  readonly applied: AppliedDraftState | null;
}

export interface DescribeTurn {
  readonly said: string;
  readonly reply: string;
  /** What isn't in the draft, or not as the AI had it. Or empty. */
  readonly leftOut: string;
}

/** The turn that is being drafted. */
export interface DraftingState {
  /** A time of day, as `Date.now()` gives it. */
  readonly started: number;
  /** What it is at after so many seconds. The first is from the start. */
  readonly stages: readonly { readonly from: number; readonly text: string }[];
  /** As they stream in, not checked yet. */
  readonly lines: readonly StreamedLineState[];
  /** Now and then, for whoever listens. */
  readonly soFar: string;
}

export interface StreamedLineState {
  readonly sku: string;
  /** Null for a SKU that the catalog doesn't have. */
  readonly name: string | null;
  /** Or what becomes of it. */
  readonly quantity: string;
  readonly removes: boolean;
  readonly area: string;
  readonly assumed: boolean;
}

export interface DraftProposalState {
  readonly title: string;
  /** What it sets besides the lines. */
  readonly details: readonly string[];
  readonly questions: readonly DraftQuestion[];
  readonly areas: readonly { readonly title: string; readonly lines: readonly DraftLineState[] }[];
  readonly suggestions: readonly DraftSuggestionState[];
  readonly assumptions: readonly string[];
  readonly problems: readonly string[];
  readonly lookups: readonly { readonly command: string; readonly title: string }[];
  /** Null also while the conversation ends with it. */
  readonly message: string | null;
  /** Of the items. Before is null where it says no more. */
  readonly subtotal: { readonly before: string | null; readonly after: string };
  /** What it comes to: "6 changes, cabinets $1,234.00" */
  readonly spoken: string;
  readonly note: string;
  readonly applyTitle: string;
  readonly applyDisabled: boolean;
  /** Nothing in it can be changed now. */
  readonly locked: boolean;
}

export type DraftMark = "add" | "remove" | "keep" | "change";

export interface DraftLineState {
  readonly sku: string;
  readonly name: string;
  readonly included: boolean;
  /** New since the draft before, unlike others. */
  readonly fresh: boolean;
  readonly assumed: boolean;
  readonly reason: string;
  readonly mark: DraftMark;
  readonly sign: string;
  readonly quantity: string;
  readonly price: string | null;
  /** A warning. */
  readonly stock: string | null;
  /** All that it says at a glance: "2 B30_WS, $378.00, Assumed" */
  readonly spoken: string;
}

export interface DraftSuggestionState {
  readonly sku: string;
  readonly spoken: string;
  readonly name: string;
  readonly quantity: string;
  readonly price: string;
  readonly reason: string;
}

/** What can be done after a draft has changed the quote. */
export interface AppliedDraftState {
  /** Or empty. It is said while there is no other reply. */
  readonly summary: string;
  readonly undo: boolean;
  readonly followUps: readonly { readonly action: FollowUpAction; readonly title: string }[];
  /** The button that takes the customer whom the draft named. */
  readonly customer: string | null;
}

export const FOLLOW_UP_ACTIONS = ["picture", "createInZoho", "plandrel", "copyText"] as const;
export type FollowUpAction = (typeof FOLLOW_UP_ACTIONS)[number];

/** For the job in one's own words, and for what to change in its draft. */
export const WORD_BOXES = ["description", "change"] as const;
export type WordBoxName = (typeof WORD_BOXES)[number];

export interface DescribeIntents {
  openDescribe(): void;
  closeDescribe(): void;
  /** Another box may be shown by then. */
  typeWords(text: string, box: WordBoxName): void;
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
