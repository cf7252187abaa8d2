import { every, type Rewrite } from "../words/rewrites";

/** Decimals are written "6·25", because a period would end the sentence. */
const NUMBER = String.raw`\d+(?:·\d+)?`;
const AMOUNT = `${NUMBER}(?: dollars| percent)?`;
const FEE = "delivery|shipping|freight|assembly";
export const CHARGE = `(?:${FEE}|discount|tax|taxes)`;
const NAMED = `(?:the |that )?(?:${CHARGE}|fee|charge)`;
/** Charge or item that can have its own amount: "delivery fee", "b30". */
const THING = `(?<![\\w·])(?:${CHARGE}(?: fee)?|[a-z]{1,4}\\d\\d+s?)`;
const AT = "(?:at|for|is|are) ";
/** Item with its price: "b30 at 45", "b36 200", "b24 1 50". */
const PRICED = `\\b[a-z]+\\d+s? (?:(?:${AT})?(?:\\d\\d? \\d\\d|\\d{3,})|${AT}\\d\\d)(?:·\\d+)?(?: dollars)?`;
const AND = "(?:and|,)(?: the)?";
const ENDS = "(?![\\w·]| (?:percent|dollars|each|off|for|of|and|[a-z]+\\d))";
const THEM = "(?:it|them|these|those|this|everything|all)";

const NUMBERS: readonly Rewrite[] = [
  [/(?<=\d)\.(?=\d)/g, "·"],
  // "A hundred and a quarter" is 125.
  [/(?<=\d)00 and (?:a |1 )?quarter\b/g, "25"],
  [/(?<=\d) and (?:a |1 )?half\b/g, "·5"],
  [/(?<=\d) and (?:a |1 )?quarter\b/g, "·25"],
  [/(?<=\d) and 3 quarters\b/g, "·75"],
  [
    /(?<=\d)(?: dollars| bucks)?(?: and)? (\d\d)(?: cents?\b|(?<=dollars \d\d)(?=$| (?:for|each|apiece)\b))/g,
    "·$1 dollars",
  ],
  [/\bthe (\d\d)(?= (?:(?:is|has to be|should be) )?\d{3}(?![\w·]))/g, "the $1s"],
  [/\bback in \d+\b/g, "$& minutes"],
  // "This one" was turned into "this 1" before, but contains no number.
  [/\b(the|this|that|each|every|which|last|other|another) 1\b(?! (?:\d|percent|dollar))/g, "$1"],
];

/** Plain words, each with a pattern for the spoken phrases that it replaces. The order matters. */
const PLAIN_WORDS: readonly Rewrite[] = [
  ["dollars", "bucks?"],
  ["no discount", "full price|no money off"],
  ["50 percent off", "half (?:off|price)"],
  ["0·5 times", `half(?= (?:of )?(?:the |that )?(?:${CHARGE}|what)\\b)|(?:in|by) half`],
  ["2 times", "double[sd]?|doubling|twice"],
  ["each", "ea"],
  ["to", "(?:down|up|back) to"],
  ["delivery and assembly", "(?:(?:both|all)(?: of)?(?: the| those| these)?|the|those) (?:fees|charges)"],
  ["percent", "(?<=\\d )(?:percentage )?points?(?! \\d)"],
  ["more", "(?<=\\d |dollars |percent )on top"],
  ["assemble", `put(?:ting)?(?: ${THEM}(?: all)?)? together(?! an?\\b)|build(?:ing)?(?= ${THEM}\\b)`],
  [
    "free",
    "for free|free of (?:charge|cost)|on (?:us|me|the house)|(?:at |for )?no (?:extra )?(?:charge|cost)|(?:throw|toss)(?:ing)? in(?: free)?",
  ],
  ["no delivery", "(?:don't|dont|do not|no) (?:need|have) to deliver(?: it| them)?"],
  ["deliver", `(?:drop(?:ping)? ${THEM} off|bring(?:ing)? ${THEM} (?:over|out))`],
  ["free delivery", `(?:ship|deliver) ${THEM} free|free ship`],
  ["everything", "(?<=for )everything delivered"],
  ["remove", "get rid of|never mind|hold off on"],
  ["no", "nothing (?:for|on)(?: the)?"],
  ["don't", "do not|dont"],
  [" ", "why (?:not|don't (?:we|you))|feel free to"],
].map(([written = "", said = ""]) => [every`\b(?:${said})\b`, written]);

const CLAUSES: readonly Rewrite[] = [
  // "B30 at 150 x 2" becomes "b30 at 150 each".
  [every`(${PRICED}) (?:x|times) ?\d+\b`, "$1 each"],
  // "B30 at 150 a w3030 at 45" becomes "b30 at 150 , a w3030 at 45". The same before "delivery 90".
  [every`(${PRICED}(?: each| apiece)?) (?=(?:(?:an?|the|\d+) )?[a-z]+\d|${CHARGE}(?: fee)? \d)`, "$1 , "],
  // "No tax or delivery" becomes "no tax , no delivery".
  [every`\b(no|without) (${CHARGE}(?: fee)?) or (?=${CHARGE})`, "$1 $2 , $1 "],
  // "Delivery and assembly are 80 and 160" becomes "delivery 80, assembly 160".
  [every`(${THING}) ${AND} (${THING})(?: are| is| at| :| ,)* (${AMOUNT}) ${AND} (${AMOUNT})${ENDS}`, "$1 $3 , $2 $4"],
  [every`\b(${FEE}) and (${FEE}) (?:(?:are|is) )?(${AMOUNT}) (?:each|apiece)`, "$1 $3 , $2 $3"],
  // "Delivery: 80 assembly: 120" becomes two clauses.
  [every`\b(?=${CHARGE}(?: fee| charge| rate)? :)`, "; "],
  [every`(${CHARGE}|it)'s\b`, "$1 is"],
  // "25 a box" becomes "25 per box".
  [every`(?<![\w·])(${NUMBER}(?: dollars)?) an? (?=[a-z])`, "$1 per "],
  [every`\b(?:instead of|rather than)\b|\bfrom(?= (?:the )?${AMOUNT} (?:up )?to\b)`, "not"],
  // In "round it up to 100 from 85", 85 is the old amount.
  [every` from (?<=\bto ${AMOUNT} from )(?=${AMOUNT})`, " not "],
  [/\btake (that|it) (?:back )?(?:off|out|away)\b/g, "remove $1"],
  [every`\b(?:take|leave) (?:off|out|away) (?=${NAMED})`, "remove "],
];

/** Rewrites that simplify spoken amounts, in this order. The text must already have its numbers in digits. */
export const SPOKEN_AMOUNTS: readonly Rewrite[] = [...NUMBERS, ...PLAIN_WORDS, ...CLAUSES];
