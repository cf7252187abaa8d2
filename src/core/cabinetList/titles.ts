import { asciiFold } from "./asciiFold";
import { SPELLED_NUMBER } from "./countWords";
import { phraseAmong } from "./familyPhrases";
import { pattern } from "./patterns";
import { SKU_TOKEN, tokensOf } from "./tokens";
import { isTelling, wordsOf } from "./words";

/** A row that orders nothing, but says what the rows below it are about. */
export interface Title {
  /** Its text, where that names a kind of item. */
  readonly kind: string | null;
}

const MARK = /^(?:[^\w\s]+ |(?:\d{1,3}|[a-z])[.)] )+/;
const PLACE =
  /room|rm|bath|bathroom|kitchen|unit|apt|suite|lot|bldg|building|floor|level|phase|elevation|elev|page|box|rev|ceiling(?: height)?/;
const PAPER = /quote|order|po|job|invoice|date|expires|issued|proj|project/;
const TIME = /weeks?|days?|months?|[ap]m/;
const STREET = /(?:[a-z]+ ){1,3}(?:street|st|avenue|ave|road|rd|lane|ln|blvd|court|ct)/;
/** Numbers that count and measure nothing: "Bath #2", "units 4, 7 and 12", "Quote 48213", "2nd floor", "2 weeks" */
const NUMBERED = new RegExp(
  [
    pattern`\b(?:${PLACE})s?\b[.:]? ?#? ?\d[\d'"-]*(?:(?:, | and | & | of )\d+)*`,
    pattern`\b(?:${PAPER})\b[.:]? ?#? ?\d[\d/-]{2,}`,
    pattern`\b\d+ ?(?:st|nd|rd|th|${TIME})\b`,
    pattern`\b\d+ ${STREET}\b`,
    /\bsheet [a-z]?-?\d+|#\d{3,}|\b\d\d?\/\d\d?\/\d\d(?:\d\d)?\b/,
  ]
    .map(({ source }) => source)
    .join("|"),
  "g",
);
/** Nobody orders a cabinet by its height or depth alone. */
export const SHARED_SIZE = /\b\d\d ?(?:"|''|in(?:ch(?:es)?)?)? ?-?(?:high|tall|deep|h|d)\b/g;
const NUMBER = pattern`\d|\b${SPELLED_NUMBER}`;
/** A pantry is a room too. */
const VIEW = /^(?:elevation|elev|view)\b|\bpantry\b.*\b(?:room|rm)\.? ?#?\d/;
/** "Do you need toe kick too?", unlike "can I get a toe kick?" */
const QUESTION = /^(?:do|does|did|is|are|what|when|where|how|which|should)\b.*\?$/;
const SEVERAL = /\b(?:cabinets|bases|walls|uppers|lowers|vanities|fillers|panels|mou?ldings|trim)\b/;
/** "KITCHEN", "master bath" */
const ONLY_PLACE = pattern`^(?:(?!for|in)[a-z']+ ){0,3}(?:${PLACE})s?\b\W*$`;

/** Null where a row may order something. What only names a kind does, unless the row below shows that it is a title. */
export function titleOf(text: string, below: string): Title | null {
  const folded = asciiFold(text).replace(MARK, "");
  const rest = folded.replace(NUMBERED, " ").replace(SHARED_SIZE, " ");
  if (namesCode(rest) || NUMBER.test(rest)) return null;
  if (VIEW.test(folded) || QUESTION.test(folded)) return { kind: null };
  if (!phraseAmong(wordsOf(folded))) return NUMBER.test(folded) || ONLY_PLACE.test(folded) ? { kind: null } : null;
  const isTitle = /:$/.test(folded) || hasOnlySizes(below) || (SEVERAL.test(folded) && namesCode(asciiFold(below)));
  return isTitle && below !== "" ? { kind: text } : null;
}

function namesCode(folded: string): boolean {
  return tokensOf(folded).some(token => SKU_TOKEN.test(token));
}

/** "30 / 2", '36" x 42" - 1 ea' */
function hasOnlySizes(text: string): boolean {
  const folded = asciiFold(text);
  return /\d/.test(folded) && !namesCode(folded) && !wordsOf(folded).some(isTelling);
}
