import type { DraftProposal } from "../../core/drafting/draft";
import { applyDraftDetails, applyDraftPricing } from "./applyCharges";
import { type ApplySurroundings, applyDraftLines, goneSentence, linesAppliedSummary } from "./applyLines";
import { quoteEditable } from "./editableQuote";

const STOPPED = "The quote took no more changes, so the rest of the draft is still here.";

export interface DraftOutcome {
  /** Sentences about what was applied. */
  readonly summary: string;
  /** Sentences about what couldn't be applied. */
  readonly problems: readonly string[];
  /** Part of the draft that is still to be applied. Null if none is left. */
  readonly rest: DraftProposal | null;
}

/** Applies the lines before the charges, because a discount is checked against the lines. */
export async function applyDraft(
  app: ApplySurroundings,
  proposal: DraftProposal,
  signal: AbortSignal,
): Promise<DraftOutcome> {
  const { catalog, quote } = app;
  const here = { catalog, quote, subscribe: app.subscribe.bind(app) }; // Keeps this quote even if the composer switches to another one.
  const lines = await applyDraftLines(here, proposal, signal);
  const parts = linesAppliedSummary(lines).join(", ");
  const done = parts ? [`${parts.charAt(0).toUpperCase()}${parts.slice(1)}.`] : [];
  const gone = goneSentence(lines.gone);
  const problems = [...lines.notes, ...(gone ? [gone] : [])];
  if (lines.stopped || !(await quoteEditable(here, signal))) {
    const rest = { ...lines.left, problems: [], resumes: true };
    return { summary: done.join(" "), problems: [...problems, STOPPED], rest };
  }
  const details = applyDraftDetails(quote, proposal.details);
  const pricing = applyDraftPricing(quote, proposal.pricing);
  return {
    summary: [...done, ...details, ...pricing.said].join(" "),
    problems: [...problems, ...pricing.problems],
    rest: null,
  };
}
