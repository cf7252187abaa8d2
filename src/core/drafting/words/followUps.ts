import type { Heard } from "./heard";
import { phrases } from "./phrases";

export const FOLLOW_UPS = [
  "make picture",
  "share picture",
  "save picture",
  "read back",
  "save copy",
  "create in Zoho",
  "Plandrel",
] as const;
/** Action that the user can request together with a draft, such as "make picture". */
export type FollowUp = (typeof FOLLOW_UPS)[number];

/** All actions for quotes that the AI knows. Only those in `FOLLOW_UPS` can be offered after a draft. */
export const QUOTE_ACTIONS: readonly string[] = [
  ...FOLLOW_UPS,
  ...["new quote", "copy text", "copy Books link", "assembled", "unassembled", "clear customer"],
  ...["refresh Books choices", "continue new customer", "different new customer", "clear items"],
];

const SERVICES = "(zoho|books|plandrel)";
const PICTURE = "(picture*|pics?|image*|photo*)";
/** Matches requests to send a picture of the quote. Excludes "send it to Zoho". */
const SEND = String.raw`send(?![^,;.]{0,200}\b${SERVICES}\b)`;
const IN_ZOHO = [
  "\\S+ (it|this|that|everything|[the|this] quote) …3 (in|to|into|on) (zoho|books)|(create|make|draft|enter|save) …4 (zoho|books)",
  "((put|push|send|enter|create|save) (in|to)|into) (zoho|books)|(zoho|books) (quote|estimate|draft)",
  // "Create a quote for two b30s" asks for a draft, not for a quote in Zoho.
  "(create (it|this|that)|(create|make) [(the|this)] (quote|estimate))(?=$| (now|please))",
];

/** Phrases by which the user asks for an action or cancels it. */
const TALK: Readonly<Record<FollowUp, RegExp>> = {
  "make picture": phrases(`${PICTURE}|jpg|jpeg`),
  "share picture": phrases("share|e(-|)mail", SEND, "(text|shoot) (it|them|that|this|the|him|her|me|us)"),
  "save picture": phrases(String.raw`save.{0,30}\b${PICTURE}|${PICTURE}.{0,30}\bsave|camera roll|to [my] photos`),
  "read back": phrases(
    "read|repeat|recap|summar*|total|how much|(come|add up) to|(go|run) (over|through)|where are we",
    "what's on (it|there|the quote)|what (do|have) we (have|got)",
  ),
  "save copy": phrases(
    String.raw`save.{0,30}\b(copy|quote)`,
    "save (it|this|that)",
    "(keep|make) a copy",
    "copy (it|this|that|the quote)",
  ),
  "create in Zoho": phrases(...IN_ZOHO),
  Plandrel: phrases("plandrel|floor( |)plan"),
};
/**
 * Words that tell which action the user cancels, if `TALK` doesn't fit. "Don't send the picture" doesn't cancel making
 * the picture.
 */
const CALLED_OFF: Partial<typeof TALK> = {
  "make picture": new RegExp(
    `^(?!.*${phrases("(shar|sav)*|send*|text*|email*").source}).*${phrases(PICTURE).source}`,
    "su",
  ),
  "share picture": phrases("shar*|text|email*", SEND, `(no|without|skip|forget) [the] ${PICTURE}`),
  "create in Zoho": phrases("zoho|books"),
};

/** Filters the actions that the AI wants to offer after the draft. Keeps those that the user has asked for. */
export function followUps(
  actions: readonly string[],
  { asked, wondered }: Pick<Heard, "asked" | "wondered">,
  earlier: readonly FollowUp[],
  problems: string[],
): readonly FollowUp[] {
  return [...new Set(actions)].flatMap(action => {
    const followUp = FOLLOW_UPS.find(each => each === action);
    // A question such as "how much is that" asks to read the quote back.
    const isAsked = (pattern: RegExp) => asked(pattern) || (followUp === "read back" && wondered(pattern));
    if (followUp && (earlier.includes(followUp) || isAsked(TALK[followUp]))) return [followUp];
    problems.push(`Left out “${action}” after applying: it wasn't asked for.`);
    return [];
  });
}

/** Whether the user cancelled an action that the draft offers. */
export function dropped(
  action: FollowUp,
  cancelled: readonly string[],
  { calledOff, takesBack }: Pick<Heard, "calledOff" | "takesBack">,
  problems: string[],
): boolean {
  if (!cancelled.includes(action)) return false;
  const isCalledOff = takesBack || calledOff(CALLED_OFF[action] ?? TALK[action]);
  if (!isCalledOff) problems.push(`Kept “${action}” after applying: calling it off wasn't asked for.`);
  return isCalledOff;
}
