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

/** Of more the draft itself has the rest. */
const MOST_TOLD = 3;

/** What the person reads under their words: nobody applies a draft without knowing what isn't in it. */
export function replyTo(proposal: DraftProposal): string {
  const { message, changes, questions, problems } = proposal;
  const more = problems.length - MOST_TOLD;
  const told = [...problems.slice(0, MOST_TOLD), ...(more > 0 ? [`${more} more below.`] : [])];
  const reply = (opening: string, next: string) => [opening, ...told, next].filter(text => text !== "").join(" ");
  if (message !== null) return reply(message, "");
  if (!isWorthReview({ ...proposal, problems: [] })) {
    return problems.length > 0
      ? reply("Nothing is left of this draft.", "Say it another way.")
      : "That changes nothing on the quote. Name cabinets and how many, or a charge.";
  }
  const count = changes.length > 0 ? `Drafted ${Format.counted(changes.length, "change")}` : "Here's the draft";
  return questions.length > 0
    ? reply(`${count}, with a question for you.`, "")
    : reply(`${count}.`, "Look it over, then apply it.");
}
