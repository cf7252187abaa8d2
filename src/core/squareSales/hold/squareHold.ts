import { type ClaimTarget, isSameTarget, type TargetID, targetText } from "../claim/claimTarget";
import { ReviewAction } from "../review/reviewAction";
import type { SquareRequest } from "./squareRequest";

/**
 * Where the money of a claim is.
 * - `moving`: nobody knows yet whether Books has it.
 * - `stopped`: the service's review queue has it, where anybody may have settled it since.
 */
type MoneyPlace = "moving" | "stopped" | "in Books" | "not claimed";

interface StateFacts {
  /** Under its row. */
  readonly text: string;
  readonly money: MoneyPlace;
  /** The service is asked how it stands. */
  readonly isAsked?: true;
  /** Nothing was done yet, so the person can send it again. */
  readonly canResend?: true;
  /** The person has looked where it stands, and lets it go. */
  readonly canClear?: true;
}

const STATES = {
  unknown: { text: "Outcome unknown: refresh to see where it stands", money: "moving", isAsked: true },
  pending: { text: "Still running on the Plandrel: refresh to see where it stands", money: "moving", isAsked: true },
  interrupted: {
    text: "This stopped part way before the Plandrel recorded how it ended: look at where it stands, then clear it",
    money: "stopped",
    isAsked: true,
    canClear: true,
  },
  uncertain: {
    text: "Books may or may not have recorded this. Check the sale in Books before doing anything else, then clear it",
    money: "moving",
    isAsked: true,
    canClear: true,
  },
  not_received: {
    text: "The Plandrel never got this: try again, or clear it",
    money: "not claimed",
    isAsked: true,
    canResend: true,
    canClear: true,
  },
  unavailable: {
    text: "The Plandrel can't say how this ended right now: refresh to ask again, or check where it stands, then clear it",
    money: "moving",
    isAsked: true,
    canClear: true,
  },
  draining: {
    text: "Paused on the Plandrel for maintenance, so nothing was done: try again once it is back, or clear it",
    money: "not claimed",
    canResend: true,
    canClear: true,
  },
  unconfirmed: { text: "Refresh to see where it stands", money: "in Books", canClear: true },
} satisfies { readonly [state: string]: StateFacts };

const NOT_SHOWN_YET = "Done, not shown yet: refresh to see where it stands";
const FIRST_WAIT = 5_000;
const LONGEST_WAIT = 300_000;

/**
 * - `unknown`: it was sent, and nobody has said what became of it.
 * - `uncertain`: the service doesn't know either whether Books has it.
 * - `draining`: the service was about to stop for maintenance, and took nothing.
 * - `unconfirmed`: the service has done it, and a list has yet to show how it ended.
 */
export type HoldState = keyof typeof STATES;

interface SeenHold {
  /** "Sale R1002" */
  readonly name: string;
  /** Of the sale. */
  readonly amount: number | null;
  readonly currency: string | null;
  /** The document that gets the sale's payment. */
  readonly target: ClaimTarget | null;
  /** What that owed. Null when it wasn't said. */
  readonly owed: number | null;
}

/**
 * A claim or a review action from before it is sent until it is known how it ended. While it is held, nothing else can be
 * done with its sale or item, so that no money is recorded twice.
 */
export interface SquareHold {
  /** What the person saw when they decided. It isn't saved: null in one from before the start. */
  readonly seen: SeenHold | null;
  /** What has been said under its row until then. Whoever presses again has read that. */
  readonly told: readonly string[];
  /** That of the Square payment that is claimed, or of the review item. */
  readonly key: string;
  /** Null for a claim from the list of sales. */
  readonly action: ReviewAction | null;
  /** The payment that a review item is about. Null when it is about something else. */
  readonly subject: string | null;
  readonly madeAt: number;
  /** Null when the service keeps no operations: it can neither be asked about this one, nor tell a second from the first. */
  readonly request: SquareRequest | null;
  readonly state: HoldState | "sending";
  /** Where it stood before it was sent again. */
  readonly before: HoldState | null;
  /** Lists that began to be read after this place may show how it ended. A place is greater than all before it. */
  readonly endedAt: number;
  /** The latest whole list had it as it was. */
  readonly isSeenAsBefore: boolean;
  /** An undone claim has to show in both lists. The first that has. */
  readonly undoneIn: "sales" | "review" | null;
  readonly timesAsked: number;
  readonly askedAt: number;
}

/** One that is about to be sent. */
export function squareHold(
  facts: Pick<SquareHold, "key" | "action" | "subject" | "madeAt" | "request">,
  changes: Partial<SquareHold> = {},
): SquareHold {
  return {
    ...facts,
    ...{ state: "sending", before: null, endedAt: 0, isSeenAsBefore: false, undoneIn: null },
    ...{ timesAsked: 0, askedAt: 0, seen: null, told: [] },
    ...changes,
  };
}

export const SquareHold = {
  isState: (value: unknown): value is HoldState => typeof value === "string" && Object.hasOwn(STATES, value),

  /** Its sale is to be the payment of a document that the person has chosen. */
  isClaim: ({ action }: SquareHold): boolean => action === null || action === "claim",

  name({ seen, action, subject, key, request }: SquareHold): string {
    if (seen) return seen.name;
    if (request?.target) return `The sale for ${targetText(request.target)}`;
    return action !== null && subject === null ? "A review item" : `Sale ${subject ?? key}`;
  },

  /** The document that gets the sale's payment, if it isn't known only to the service. */
  target: ({ seen, request }: SquareHold): ClaimTarget | null => request?.target ?? seen?.target ?? null,

  /** Its sale may be a payment by now, or soon. With a document: that one's. */
  mayPay(hold: SquareHold, document: TargetID | null = null): boolean {
    const target = SquareHold.target(hold);
    const isItsOwn = document === null || (target !== null && isSameTarget(target, document));
    return SquareHold.pays(hold) && isItsOwn && factsOf(hold.state).money !== "not claimed";
  },

  isMovingTo: (hold: SquareHold, target: TargetID): boolean =>
    SquareHold.mayPay(hold, target) && factsOf(hold.state).money === "moving",

  /** The service was still at it when it was asked last. */
  isRunning: ({ state }: SquareHold): boolean => state === "pending",

  /** The service's queue shows it, until somebody ends it there. */
  hasStopped: (hold: SquareHold): boolean => SquareHold.pays(hold) && factsOf(hold.state).money === "stopped",

  /** The Square payment that it is about. Null for a review item about something else. */
  sale: ({ key, action, subject }: SquareHold): string | null => (action === null ? key : subject),

  /** It brings a document a payment. */
  pays: (hold: SquareHold): boolean => SquareHold.isClaim(hold) || hold.action === "finish_claim",

  /** What its row says. `kind` is that of the review item. */
  text({ state, action, isSeenAsBefore }: SquareHold, kind = ""): string {
    if (state === "sending") return ReviewAction.text(action ?? "claim", kind).progress;
    return state === "unconfirmed" && isSeenAsBefore ? NOT_SHOWN_YET : STATES[state].text;
  },

  canResend: ({ request, state }: SquareHold): boolean => request !== null && factsOf(state).canResend === true,

  /** One that the service can't be asked about would otherwise stay for good. */
  canClear: ({ request, state }: SquareHold): boolean =>
    state !== "sending" && (request === null || factsOf(state).canClear === true),

  /** Whether to ask the service how it stands. Each answer that leaves it open makes the next wait longer. */
  isDue({ request, state, timesAsked, askedAt }: SquareHold, now: number): boolean {
    if (!request || !factsOf(state).isAsked) return false;
    const wait = Math.min(FIRST_WAIT * 2 ** (timesAsked - 1), LONGEST_WAIT);
    const hasWaited = now < askedAt || now - askedAt >= wait; // the clock may have been set back
    return timesAsked === 0 || hasWaited;
  },

  /** The same request, under the same operation key. `owed` is what the person sees of its document now, if anything. */
  resent: (hold: SquareHold, owed: number | null = null): SquareHold => ({
    ...hold,
    seen: {
      ...{ name: SquareHold.name(hold), amount: hold.seen?.amount ?? null, currency: hold.seen?.currency ?? null },
      ...{ target: SquareHold.target(hold), owed: owed ?? hold.seen?.owed ?? null },
    },
    state: "sending",
    before: hold.state === "sending" ? hold.before : hold.state,
  }),

  /** Only a list can show how it ended. */
  awaitsList: ({ request, state }: SquareHold): boolean =>
    state !== "sending" && (request === null || state === "unconfirmed"),

  /** To try it again under another document's heading would claim the sale for this one. */
  isForAnother(
    { request }: SquareHold,
    { customerID, kind, id }: ClaimTarget & { readonly customerID: string },
  ): boolean {
    const target = request?.target;
    return Boolean(target) && (target?.kind !== kind || target.id !== id || request?.customerID !== customerID);
  },
};

function factsOf(state: SquareHold["state"]): StateFacts {
  return state === "sending" ? { text: "", money: "moving" } : STATES[state];
}
