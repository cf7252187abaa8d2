import { spokenNumbers } from "../../values/spokenNumbers";
import { phrases } from "./phrases";

const VERB = phrases(
  "add|remove|delete|take|change|set|make|put|send|open|load|create|start|read|list|show|find|look|check|export|share",
  "save|use|go|switch|clear|update|get|drop|move|know|see|hear",
);
/**
 * Words before the actual request, such as "hey" or "could you please". Longer phrases must come before shorter phrases
 * with the same start.
 */
const OPENINGS = [
  `${phrases("hey (quorvel|tessan|siri|google)", "(ok|okay) google").source}[ ,]+`,
  `${phrases("hey|ok|okay|so|um+|uh+|and|now|also|then|alright|all right|actually|oh|yeah|well|right|just").source}[ ,]+`,
  `${phrases("please|kindly|would you mind", "(can|could|would|will) you( please)?").source} +`,
  `${phrases("do me a (favour|favor) and", "i need you to", "let's|go ahead and").source} +`,
  `${phrases("(i|we)('d like| would like| want| need) [you] to").source} +(?=${VERB.source})`,
];
const OPENING = new RegExp(`^(?:${OPENINGS.join("|")})+`, "iu");
/**
 * Matches "please" or "thanks" at the end of a request. Searches backwards, because a forward search is slow if "ok"
 * occurs often.
 */
const ENDING = /$(?<=((?:[ ,]+(?:please|for me|thanks|thank you|right now|now|ok|okay))+))/i;
const HESITATION = /(?<!\S)(?:um+|uh+|uhm+|erm+|er|hmm+|ah+)(?=[\s,.]|$),?/gi;

const QUOTE_PREFIX = /\b(?:q\.?\s?t\.?|cutie|cue tee|queue tee|q tee|cue t)/;
const QUOTE_NUMBER = new RegExp(
  // Digits read out one by one, or up to three groups of digits.
  String.raw`${QUOTE_PREFIX.source}(?:\s*(?:-|dash|hyphen|number|#))?\s*(\d(?:\s\d){3,7}|\d{1,6}(?:\s\d{1,4}){0,2})\b`,
  "gi",
);

const YES = phrases(
  "yes|yeah|yea|yep|yup|ya|yes sir|sure|ok|okay|alright|all right|correct|right|confirm|confirmed|affirmative|absolutely",
  "definitely|of course|please|please do|do it|do that|go ahead|go for it|go|that's right|that's correct|that's it",
  "exactly|sounds good|perfect|(create|send|make|load|open|delete|replace|start) it|let's do it|you bet",
);
const ONLY_YES = new RegExp(`^(?:${YES.source}(?: +|$))+$`, "iu");

/** Removes greetings, fillers and thanks around a request, and writes its numbers in digits. */
export function cleanUtterance(text: string): string {
  let request = tidied(text);
  for (let round = 0; round < 3; round += 1) request = withoutEnding(request.replace(OPENING, "")).trim();
  const counted = request.replace(/\bhalf[ -](?:a )?dozen\b/gi, "6").replace(/\b(?:a )?pair of\b/gi, "2");
  return spokenQuoteNumbers(spokenNumbers(counted))
    .replace(/(\d)\s*(?:%|per ?cent\b)/gi, "$1%")
    .replace(/\$\s+(?=\d)/g, "$")
    .trim();
}

/** Writes a spoken quote number as Books does: "cutie dash 12 34" is "QT-1234". */
export function spokenQuoteNumbers(text: string): string {
  return text.replace(QUOTE_NUMBER, (_, number: string) => {
    const digits = number.replace(/\s/g, "");
    return `QT-${digits.length > 8 ? number.split(/\s/)[0] : digits}`;
  });
}

/** Whether a text says yes and nothing else. */
export function isYes(text: string): boolean {
  // The second version keeps opening words, because "ok thanks" and "please do" mean yes.
  const readings = [cleanUtterance(text), withoutEnding(tidied(text))];
  return readings.some(reading => ONLY_YES.test(reading.replace(/[.,\s]+/g, " ").trim()));
}

function tidied(text: string): string {
  return text
    .replace(/[“”]/g, '"')
    .replace(/[‘’]/g, "'")
    .replace(/[?!]+/g, " ")
    .replace(HESITATION, " ")
    .replace(/\s+/g, " ")
    .trim()
    .replace(/(?<![.,;:])[.,;:]+$/, "")
    .trim();
}

function withoutEnding(text: string): string {
  return text.slice(0, text.length - (ENDING.exec(text)?.[1]?.length ?? 0));
}
