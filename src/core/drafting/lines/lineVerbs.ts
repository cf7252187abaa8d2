import { onceForEach } from "../../values/once";
import { NEGATION, TAKE_AWAY } from "../words/clauses";
import { phrases } from "../words/phrases";
import { type LineRequest, lineRequests } from "./lineRequests";
import { KIND } from "./lineText";

const SWAPPING = "swap*|switch*|exchang*|replac*|substitut*|instead of";
const TAKING = [
  `${TAKE_AWAY}|rmv?|del|cut`,
  `${SWAPPING}|no more|none|by (mistake|accident)|off with|(was|were) a mistake`,
  // "I'll take two more" removes nothing.
  "(?<!(ll|will|would) )take(?! (\\d(?! (off|out|away|back))|an?|another|some))",
  "without(?! \\S+ing)|pull|minus|zero|0|hold (the|off)|(?<!start* )(out|gone)(?=$| (please|too|now))",
  "(?<!((^|\\s)\\d+|percent|dollars|bucks) )off(?=$| (please|too|now))",
  "(?<!(i|we|you|to|let's|here|there) )(go|goes)(?=$| (too|please|now|away))",
  "(can|must|should|(has|have|needs|need) to) go(?=$| (too|please|now|away))|(decided|decide) against",
  // Rejecting an item removes it: "skip the b30".
  "skip|forget|never mind|nevermind|nvm|leave (out|off)|leave …3 (out|off)|no need for|(not|isn't|aren't|no longer) need(ed|)",
  "not \\d+″",
  `(don't|doesn't|won't|no longer) (want|need|have|include|add|use|do|fit|take(?! (\\S+ ){0,5}(off|out|away)))(?! to(?!\\S))|not(?= ((the|those|these) |[a-z]+\\d|lazy|${KIND}))|(not|isn't|aren't) (doing|getting|using|going in)`,
  "no(?! (the|that|this|i|we|it|they|you|just|keep|leave|add|make|problem|worries|wait|charge|cost|extra|discount|tax)(?!\\S))",
];
/** Matches "not 4" in "2, not 4", which corrects a quantity. */
const NOT_THAT = "not \\d+";
const CHANGING =
  "change|changed|make|turns?|turned|become|becomes|trade|upgrade|use|try|be|been|(go|going) (with|to|\\d+″)|rather|in place of|(?<!on )to(?= ((a|the) )?([a-z]+\\d|\\d+″))|->|(?<!the )(bigger|smaller|taller|shorter|wider|narrower|deeper)|too (tall|short|wide|narrow|deep|high|big|small)";
const LOWERING = "reduc*|decreas*|lower|lowering|down|subtract|less|fewer|half|halve|only|just|enough";
const TAKES = phrases(...TAKING);
export const CHANGES = phrases(...TAKING, CHANGING, NOT_THAT);
const SWAPS = phrases(SWAPPING);
const LOWERS = phrases(...TAKING, LOWERING, NOT_THAT);
const RAISES = phrases("add|more|another|extra|additional|double|triple|increase|raise|bump");
export const ADDITION = phrases("and|plus|also|too(?! [a-z])|as well|add|more|another|extra");
const STAYS = phrases(
  "(hang|hold) on to|(want|wants|need|needs|love|loves|getting|taking|yes) (it|them|those|that|both)(?=$)|(?<=^)both(?=$)|stay*|keep|keeps|keeping|retain*|remain|remains|leave(?! (out|off))|fine|unchanged|untouched|as is|(don't|dont|do not|never) (touch|change|move)",
  "(is|are|was|were|thats|'s|'re|look*) (all |)(good|right|correct|ok|okay|perfect)",
);
const OTHER_VERBS = phrases(
  "gonna|gimme|lemme|will|'ll|do|put|give|keep|leave|want|need|use|set|include|have|get|send|is|are|stay|stays|(in|on)(?=$)",
);

const VERB_FIRST =
  /^(?:(?:we|i|please|just|let's) )?(?!(?:in|on|at|for|by|with|and|it's|its) )\S+ (?:\d+|it|them|the|those|these|that|this|his|her|their|both|all|my|our)\b/;

const SUBJECT = /^(?:i|we|you|he|she|they|it)(?:['’]\w+)? /;

/** Topics of a request other than lines, such as prices, delivery and the customer. */
const TOPICS = phrases(
  "price*|cost*|rate*|tax*|discount*|percent*|dollar*|buck*|deliver*|ship*|freight|fee*|charge*|(un|)assembl*|(?!1 )\\d+ off",
  "name|phone|number|project|customer|picture*|photo*|image*|email*|text|zoho|books|plandrel|quote|copy",
);
export const OTHER_TOPIC = new RegExp(`${TOPICS.source}|[%$]`, "u");

/** Splits the user's requests into clauses that may be about lines of the quote. */
export const linesAsked = lineRequests([LOWERS, CHANGES, RAISES, STAYS, OTHER_VERBS, NEGATION, SUBJECT]);

export interface LineVerbs {
  readonly changes: boolean;
  readonly raises: boolean;
  readonly stays: boolean;
  readonly swaps: boolean;
  readonly takes: boolean;
  /** True if the clause begins with an unknown verb, which may ask to remove a line: "bin the b30". */
  readonly isUnknown: boolean;
}

/** Finds out what a clause asks to do with a line of the quote, such as remove or keep it. */
export const verbsOf = onceForEach(
  (request: LineRequest): LineVerbs => ({
    changes: asksTo(CHANGES, request),
    raises: RAISES.test(request.opening),
    stays: STAYS.test(request.opening),
    swaps: SWAPS.test(request.opening),
    takes: TAKES.test(request.opening),
    isUnknown:
      VERB_FIRST.test(request.opening) &&
      ![CHANGES, LOWERS, RAISES, STAYS, OTHER_VERBS].some(verbs => verbs.test(request.opening)),
  }),
);

/** Whether a clause asks for an action. "Cancel it" does, "don't cancel it" doesn't. */
function asksTo(verbs: RegExp, { opening }: LineRequest): boolean {
  const verb = verbs.exec(opening);
  return verb !== null && !NEGATION.test(opening.slice(0, verb.index));
}
