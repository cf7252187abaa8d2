import type { DraftProposal } from "../../core/drafting/draft";
import { proposalChanges } from "../../core/drafting/review";
import { Format } from "../../core/values/format";

/** There is something in it to look at. */
export function isWorthReview(proposal: DraftProposal): boolean {
  const { suggestions, questions, commands, problems, assembly } = proposal;
  return (
    proposalChanges(proposal) ||
    assembly !== null ||
    [suggestions, questions, commands, problems].some(list => list.length > 0)
  );
}

/** The draft has the rest below its lines. */
const MOST_TOLD = 3;

/** Nobody applies a draft without knowing what isn't in it. Or empty. */
export function leftOutText({ problems }: DraftProposal): string {
  const more = problems.length - MOST_TOLD;
  return [...problems.slice(0, MOST_TOLD), ...(more > 0 ? [`${more} more below.`] : [])].join(" ");
}

/** What the person reads under their words. */
export function replyTo(proposal: DraftProposal): string {
  const { message, changes, questions, problems } = proposal;
  if (message !== null) return message;
  if (!isWorthReview({ ...proposal, problems: [] })) {
    return problems.length > 0
      ? "Nothing is left of this draft. See below what was left out, then say it another way."
      : "That changes nothing on the quote. Name cabinets and how many, or a charge.";
  }
  const count = changes.length > 0 ? `Drafted ${Format.counted(changes.length, "change")}` : "Here's the draft";
  return questions.length > 0 ? `${count}, with a question for you.` : `${count}. Look it over, then apply it.`;
}
