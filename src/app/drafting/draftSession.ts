import type { DescribeTurn, FollowUpAction } from "../../core/drafting/describeView";
import type { DraftContext, DraftProposal } from "../../core/drafting/draft";
import type { StreamedDraftLine } from "../../core/drafting/draftLineReader";

export interface DraftingTurn {
  readonly by: string;
  readonly started: number;
  readonly refining: boolean;
  readonly attempt: number;
  readonly lines: readonly StreamedDraftLine[];
}

export interface AppliedDraft {
  readonly summary: string;
  readonly followUps: readonly FollowUpAction[];
}

/** Describe a quote: what was said, the draft that came of it, and the way back from the last one applied. */
export class QuoteDraftSession {
  isOpen = false;
  drafting: DraftingTurn | null = null;
  working: string | null = null;
  reply: string | null = null;
  failed = false;
  history: readonly DescribeTurn[] = [];
  proposal: DraftProposal | null = null;
  applied: AppliedDraft | null = null;
  /** The ID is null when none of the customers that are known here has that name. */
  pendingCustomer: { readonly id: string | null; readonly name: string } | null = null;

  get drafterName(): string | null {
    return null;
  }

  get canUndo(): boolean {
    return false;
  }

  get context(): DraftContext {
    throw new Error("Not written yet.");
  }

  open(): void {}
  close(): void {}
  draft(_words: string): void {}
  answer(_option: string, _question: string): void {}
  cancel(): void {}
  toggle(_sku: string): void {}
  addSuggestion(_sku: string): void {}
  apply(): void {}
  discard(): void {}
  undo(): void {}
  runFollowUp(_action: FollowUpAction): void {}
  useCustomer(): void {}
  lookUp(_command: string): "settings" | null {
    return null;
  }
  reset(): void {}
}
