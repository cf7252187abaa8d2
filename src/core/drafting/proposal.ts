import type { DraftContext, DraftProposal } from "./draft";
import type { DraftAnswer } from "./draftAnswer";

/** What was said in a turn, as the rules are asked about it. */
export interface Heard {
  /** Each reading, and the question that a yes agreed to. */
  readonly heard: readonly string[];
  /** The readings alone. */
  readonly latest: readonly string[];
}

/** The draft under review as the answer changes it, held to what was said. */
export function proposal(
  _context: DraftContext,
  _answer: DraftAnswer,
  _pending: DraftProposal | null,
  _said: Heard,
): DraftProposal {
  throw new Error("Not written yet.");
}
