import type { DraftProposal } from "../../core/drafting/draft";
import { applyDraftDetails, applyDraftPricing } from "./applyCharges";
import { type ApplySurroundings, applyDraftLines, goneSentence, linesAppliedSummary } from "./applyLines";
import { quoteEditable } from "./editableQuote";

const STOPPED = "The quote took no more changes, so the rest of the draft is still here.";

export interface DraftOutcome {
  /** What was done, in sentences. */
  readonly summary: string;
  /** What wasn't. */
  readonly problems: readonly string[];
  /** What is left to apply. Null when all is done. */
  readonly rest: DraftProposal | null;
}

/** The lines, then whom the quote is for, then its charges: a discount is checked against the lines. */
export async function applyDraft(
  app: ApplySurroundings,
  proposal: DraftProposal,
  signal: AbortSignal,
): Promise<DraftOutcome> {
  const { catalog, quote } = app;
  const here = { catalog, quote, subscribe: app.subscribe.bind(app) }; // The composer may have the next customer's quote soon.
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
