import { COLOR } from "./colors";
import { NUMBER_WORD } from "./countWords";
import { everywhere, pattern } from "./patterns";

/** Words before an item that is being replaced: "SB33 instead of the SB36". */
export const COMPARED = /instead of|rather than|in (?:place|lieu) of|replaces|replacing/;
/** Words that refuse an item. Excludes "not sure" and "not assembled", which describe it, and "no 3", its number. */
export const NOT_THAT = pattern`no (?!thanks|\d|[a-z]+\d|${NUMBER_WORD})|not (?!sure|yet|too|only|all|needed|used|included|(?:pre-?)?assem)|(?:do not|don'?t|won'?t) (?:be )?(?:need|want)`;
/** Titles above items that may not be wanted: "Already have:", "REMOVE", "Option B". */
export const TURNED_DOWN =
  /(?:(?:not|no longer) (?:need(?:ed)?|want(?:ed)?|required)|removed?|deleted?|deduct|returns?|returned|cancell?ed|credits?|omit(?:ted)?|existing|optional|on hold|later|by others|(?:we |i )?(?:already )?(?:have|got|bought|ordered)(?: already)?|(?:do not|don'?t) (?:need|order|want|quote)|(?:(?:what|these|those|they|items?|the|all|already|was|were|stuff|things) )*(?:came|arrived|delivered|received|installed|on site|here)(?: (?:with|from|on|in|last|already|so far|today|yesterday|at)\b[^\d]{0,60})?|(?:option|alternate|alt)(?: ?#?\d| [a-z]\b)?(?:,? [a-z]+)?)/;
/** Words that cancel an item: "delete W3018", "W3018 (deleted)". */
export const DROPPED = /(?:skip|omit|cancel|delete|remove|credit for)(?:[lpt]?ed|d)?\b/;
/** Words of a customer who wants something in addition to an earlier list. */
export const ADDS =
  /\b(?:add(?:ing)?|addition(?:al)?|more|another|extra|plus|also(?! (?:what|how|when|where|is|are|do|does|can|could|will)\b)|on top|as well|resend|forgot|missing|second|too(?=\W*$)|garage|laundry|basement|neighbou?r|brother|sister|mother|father|parents|son|daughter|house|apartment|apt|new customer|again|reorder|rental|(?:up|down)stairs|next (?:project|house|job)|other (?:house|kitchen|unit)|(?:kitchen|building|house|unit|bath) [\da-d])\b/i;
/** Words about counts: "every unit gets two", "one more set for my sister", "half of that". */
const COUNTS =
  /every|each|both|twice|double[ds]?|triple|half|halves|same|identical|mirror(?:ed)?|ditto|pairs?|dozens?|singles?|second time|just (?:the )?(?:one|two|\d)|duplicates?|repeat|again|another|extras?|spares?|less|fewer|times|sets|per|counts?|quantit(?:y|ies)|(?<!(?:our|my|phone|order) )numbers?|stars?|brackets|ticked|marked|highlighted|circled|apiece|only|once|single|whole|everything|all (?:of|the|three|four|five|six|\d)|(?:one|two|\d) more|of (?:them|these|those)|as well|too(?=\W*$)|(?:du|tri|four)plex|(?:unit|apartment|apt|flat|house|home|floor|lot|building)s (?:number )?\d\w*|also for|percent/;
/** Words that may change what is wanted: "ignore the last three", "keep what you quoted", "unless the wall goes". */
const CHANGES =
  /take\b.{0,30}\b(?:off|out)|against|hold off|won'?t (?:do|need)|make the|no (?:uppers?|lowers?|wall|base|top|bottom|tall|island)s?|without|except|apart from|skip|ignore|disregard|cancel(?:led)?|remov(?:e|ing)|delete|drop|scratch|forget|lose|leave|throw|instead|swap\w*|chang(?:e|ed|ing)|replac\w*|correct(?:ed|ion)|typo|mistake|wrong|oops|wait|actually|meant|never ?mind|already|keep\w*|left ?over|strike|the (?:first|second|third|last) (?:line|row|one|item)|should be|turn(?:s|ed)? into|become|ones|bigger|smaller|taller|shorter|wider|narrower|on hold|later|phase|option\w*|maybe|might|unless|until|depend\w*|includ\w*|quoted|on (?:the|my|your|our) quote|old (?:list|quote|order|ones?|prices?|colou?r)|previous|earlier|the rest|not (?!sure|only|all|yet\W*$|handy)|(?:don'?t|doesn'?t|didn'?t|do not) (?:need|want|include|order|put|add|send|charge|quote|count)/;
const CHANGING = pattern`\b(?:${COUNTS}|${CHANGES})\b|\d ?% ?[a-z]`;
/** Colors, except for words such as "maple" and "brown" if they may be a street or a name. */
const OF_COLORS = pattern`\b(?:(?:white|gr[ae]y|navy|wht|gry|nvy|black|blue|espresso)|(?:in|all) ${COLOR}|colou?rs?|finish|two-?tone)\b`;
const KIND_OR_PLACE =
  /(?:uppers?|lowers?|wall|base|top|bottom|tall|drawer|door|cabinet|boxe|panel|filler|pantry|island|corner|house|apartment|unit|floor|flat|lot|building|room|kitchen|bath)s?/;
/** Sentences about two kinds of items or two places: "the uppers in flat B can go". */
const COMPARES = pattern`(?:\w+\W+){4}.*\b${KIND_OR_PLACE}\b.+\b${KIND_OR_PLACE}\b`;
/** Phrases with such words that concern no order: "Thanks for everything", "it's Ann again", "call you later". */
const IDLE = everywhere`\b(?:can'?t wait|all set|not handy|(?:do not|don'?t) (?:forget|judge|worry|hesitate)|it'?s (?:me|[a-z]+) again|that'?s (?:everything|all of it)|as discussed earlier|(?:call|talk|text|see|catch)\b.{0,14}\blater|includ\w* (?:delivery|shipping|tax)|(?:delivery|shipping|tax) (?:is )?included)\b|^\W*(?:thanks?|thank you|thx)\b.*`;
/** Footers of business mails. */
const FOOTER = /\b(?:intended recipient|confidential|from outside|click links)\b/;
/** Words with which a text gives its color to everything: "gray for the whole job". */
const IN_ALL = everywhere`\b(?:everything|every|each|whole|all|only|once)\b(?=.*\b${COLOR}\b)|(?<=\b${COLOR}\b.*)\b(?:everything|every|each|whole|all)\b`;

/** True if a clause has words that may change the counts of items, or what is wanted at all. */
export function mayChangeItems(clause: string): boolean {
  return CHANGING.test(clause.replace(IDLE, " ").replace(IN_ALL, " ")) || COMPARES.test(clause);
}

export function isMailFooter(text: string): boolean {
  return FOOTER.test(text);
}

export function speaksOfColors(clause: string): boolean {
  return OF_COLORS.test(clause);
}
