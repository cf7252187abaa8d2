import type { Rewrite } from "../words/rewrites";

/** A decimal point is written "·", since a full stop ends a sentence. */
const NUMBER = String.raw`\d+(?:·\d+)?`;
const AMOUNT = `${NUMBER}(?: dollars| percent)?`;
const FEE = "delivery|shipping|freight|assembly";
const CHARGE = `(?:${FEE}|discount|tax|taxes)`;
const NAMED = `(?:the |that )?(?:${CHARGE}|fee|charge)`;
/** What has an amount of its own. */
const THING = `(?<![\\w·])(?:${CHARGE}(?: fee)?|[a-z]{1,4}\\d\\d+s?)`;
const AND = "(?:and|,)(?: the)?";
const ENDS = "(?![\\w·]| (?:percent|dollars|each|off|for|of|and|[a-z]+\\d))";
const THEM = "(?:it|them|these|those|this|everything|all)";

const NUMBERS: readonly Rewrite[] = [
  [/(?<=\d)\.(?=\d)/g, "·"],
  [/(?<=\d) and (?:a |1 )?half\b/g, "·5"],
  [/(?<=\d) and (?:a |1 )?quarter\b/g, "·25"],
  [/(?<=\d) and 3 quarters\b/g, "·75"],
  [/\b(?=\d cents?\b)/g, "0"],
  [
    /(?<=\d)(?: dollars| bucks)?(?: and)? (\d\d)(?: cents?\b|(?<=dollars \d\d)(?=$| (?:for|each|apiece)\b))/g,
    "·$1 dollars",
  ],
  // "One oh five."
  [/(?<=\b\d) oh (?=\d\b)/g, " 0"],
  [/\bthe (\d\d)(?= (?:(?:is|has to be|should be) )?\d{3}(?![\w·]))/g, "the $1s"],
  // "This one."
  [/\b(the|this|that|each|every|which|last|other|another) 1\b(?! (?:\d|percent|dollar))/g, "$1"],
];

/** What people say, and the plain word for it. The first that fits counts. */
const PLAIN_WORDS: readonly Rewrite[] = [
  ["dollars", "bucks?"],
  ["50 percent off", "half (?:off|price)"],
  ["off", "(?<=percent )(?:below|under)"],
  ["0·5 times", `half(?= (?:of )?(?:the |that )?(?:${CHARGE}|what)\\b)|(?:in|by) half`],
  ["2 times", "double[sd]?|doubling|twice"],
  ["each", "ea"],
  ["to", "(?:down|up|back) to"],
  ["delivery and assembly", "(?:(?:both|all)(?: of)?(?: the| those| these)?|the|those) (?:fees|charges)"],
  ["percent", "(?<=\\d )(?:percentage )?points?(?! \\d)"],
  ["more", "(?<=\\d |dollars |percent )on top"],
  ["put", "(?:put|write) down"],
  ["round it", "round (?:it|that) off"],
  [
    "deliver",
    `dropped off|(?:drop|haul|truck|bring|run)(?:p?ing|ning)? ${THEM} (?:off(?! the)|over|(?:out |up )?there)`,
  ],
  ["assemble", `put(?:ting)?(?: ${THEM}(?: all)?)? together(?! an?\\b)|build(?:ing)?(?= ${THEM}\\b)`],
  [
    "free",
    "for free|on (?:us|me|the house)|(?:at |for )?no (?:extra )?(?:charge|cost)|(?:throw|toss)(?:ing)? in(?: free)?",
  ],
  ["no delivery", "(?:don't|dont|do not|no) (?:need|have) to deliver(?: it| them)?"],
  ["free", `(?<=\\b(?:${FEE})(?: is| are)? )included`],
  ["free delivery", `(?:ship|deliver) ${THEM} free`],
  ["everything", "(?<=for )everything delivered"],
  ["remove", "get rid of|never mind|hold off on"],
  ["no", "nothing (?:for|on)(?: the)?"],
  ["don't", "do not|dont"],
  [" ", "why (?:not|don't (?:we|you))|feel free to"],
].map(([written = "", said = ""]) => [new RegExp(`\\b(?:${said})\\b`, "g"), written]);

const CLAUSES: readonly Rewrite[] = [
  // Each thing gets its own: "delivery and assembly are 80 and 160", "80 and 160 for delivery and assembly".
  [
    new RegExp(`(${THING}) ${AND} (${THING})(?: are| is| at| :| ,)* (${AMOUNT}) ${AND} (${AMOUNT})${ENDS}`, "g"),
    "$1 $3 , $2 $4",
  ],
  [new RegExp(`\\b(${FEE}) and (${FEE}) (?:(?:are|is) )?(${AMOUNT}) (?:each|apiece)`, "g"), "$1 $3 , $2 $3"],
  [new RegExp(`(${CHARGE}) (?=not (?:the )?${CHARGE})`, "g"), "$1 , "],
  // "Delivery: 80 assembly: 120."
  [new RegExp(`\\b(?=${CHARGE}(?: fee| charge| rate)? :)`, "g"), "; "],
  [new RegExp(`(?<=${CHARGE}(?: fee| charge)?) n?or (?=${CHARGE})`, "g"), " and "],
  [new RegExp(`(${CHARGE}|it)'s\\b`, "g"), "$1 is"],
  // "25 a box", "5 x 20 dollars".
  [new RegExp(String.raw`(?<![\w·])(${NUMBER}(?: dollars)?) an? (?=[a-z])`, "g"), "$1 per "],
  [
    new RegExp(`\\bfrom ((?:the )?${NUMBER}) percent ((?:up )?to ${NUMBER})(?![\\w·]| percent)`, "g"),
    "not $1 percent $2 percent",
  ],
  [new RegExp(`\\b(?:instead of|rather than)\\b|\\bfrom(?= (?:the )?${AMOUNT} (?:up )?to\\b)`, "g"), "not"],
  // "Round it up to 100 from 85."
  [new RegExp(`(?<=\\bto ${AMOUNT}) from (?=${AMOUNT})`, "g"), " not "],
  // "Take 30 from the delivery" gives less of it, "take the delivery off" none.
  [new RegExp(`\\b(?:subtract|deduct|take) (${AMOUNT}) from\\b`, "g"), "take $1 off"],
  [/\btake (that|it) (?:back )?(?:off|out|away)\b/g, "remove $1"],
  [new RegExp(`\\b(?:take|leave) (?:off|out|away) (?=${NAMED})`, "g"), "remove "],
  [
    new RegExp(
      `\\b(?:take|leave) ((?:the |that )?(?:\\S+ ){0,2}?(?:${CHARGE}|fee|charge)(?: fee| charge)?) (?:off|out|away)\\b`,
      "g",
    ),
    "remove $1",
  ],
];

/** For a text with its numbers in digits, in this order. */
export const SPOKEN_AMOUNTS: readonly Rewrite[] = [...NUMBERS, ...PLAIN_WORDS, ...CLAUSES];
