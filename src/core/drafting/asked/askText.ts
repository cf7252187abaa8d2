import type { DraftAsk, DraftContext } from "../draft";
import { NEGATION } from "../words/clauses";
import { asMeant } from "../words/meant";
import { isYes } from "../words/utterance";
import { lineText, sectionText } from "./messageText";
import { quoteText } from "./quoteText";

/** Matches "and the b24s", which continues an earlier request such as "take the uppers off". */
const GOES_ON = /^(?:and|also|plus|same (?:with|for)) (?:the|those) [^\d,]*\S+$|^the \S+ (?:too|as well)$/i;

/** Words that tell what a question is about, such as "project" in "Is the project Oak Hill or Oak Park?" */
const ASKED_ABOUT = /\b(?:name|customer|project|phone|delivery|discount|tax)\b/i;

/** Message to the AI for one request. `INSTRUCTIONS` explains its sections to the AI. */
export function askText(context: DraftContext, { pending, readings, earlier, note }: DraftAsk): string {
  const [said = "", ...others] = readings;
  const turns = earlier.flatMap(turn => [`They said: ${lineText(turn.said)}`, `Then: ${lineText(turn.outcome)}`]);
  return [
    ...section("quote", [quoteText(context, pending)]),
    ...section("draft_assumptions", pending?.assumptions.map(lineText)),
    ...section(
      "your_questions",
      pending?.questions.map(({ question }) => lineText(question)),
    ),
    ...section("earlier", turns),
    ...section("said", [sectionText(said)]),
    ...section("other_readings", others.map(lineText)),
    ...section("note", note ? [sectionText(note)] : []),
  ].join("\n\n");
}

export function saidBefore({ earlier }: DraftAsk): readonly string[] {
  return earlier.map(({ said }) => said);
}

/** Texts that the user has said or agreed to. After a yes to "Add a filler?", this includes the question. */
export function heardFor({ readings, pending, answered, earlier }: DraftAsk): readonly string[] {
  if (!readings.some(isYes)) {
    // A request that only led to a question is still open.
    const isDrafted = pending?.changes.some(({ fresh }) => fresh) || Object.keys(pending?.pricing ?? {}).length > 0;
    const isOpen = pending?.questions.length && !isDrafted;
    const goesOn = isOpen || answered !== null || readings.some(reading => GOES_ON.test(reading));
    // "No, pickup" doesn't agree to the question.
    const question =
      answered !== null && !readings.some(reading => NEGATION.test(reading.toLowerCase())) ? answered : null;
    const [topic] = ASKED_ABOUT.exec(question ?? "") ?? [];
    const before = [
      ...(goesOn ? earlier.slice(-1).map(({ said }) => `${said}, `) : []),
      ...(question !== null ? [`${question.replace(/\?$/, "")}, `] : []),
      ...(topic ? [`the ${topic} is `] : []),
    ];
    return [...readings, ...before.flatMap(text => readings.map(reading => asMeant(text + reading)))];
  }
  const offers = pending?.questions.filter(({ options }) => options.some(isYes)) ?? [];
  const meant = answered === null ? offers : offers.filter(({ question }) => question === answered);
  // With several open questions, a yes is ambiguous and agrees to none.
  const agreed = answered !== null || meant.length === 1 ? meant : [];
  return [...readings, ...agreed.map(({ question }) => question)];
}

function section(tag: string, lines: readonly string[] = []): readonly string[] {
  return lines.length > 0 ? [[`<${tag}>`, ...lines, `</${tag}>`].join("\n")] : [];
}
