import { serviceTime } from "../shop/serviceTime";
import { Refund } from "./record/refund";
import { isUnfamiliar } from "./record/refundRefusal";
import type { RefundList, RefundRights } from "./refundRoutes";
import type { RefundSent } from "./start/refundWrite";

/** How far a refund can be believed. Each number is a request's. */
interface Trust {
  /** The latest that was answered with the refund. */
  readonly shown: number;
  /** The latest that should have shown it, and didn't. */
  readonly missed: number;
}

/**
 * What the service has said of refunds under one sign-in and organization. Answers come in any order. So each request has a
 * number, greater than those of all before it, and none takes a refund back to what it was before.
 */
export interface KnownRefunds {
  /** Each in its newest copy. */
  readonly byID: ReadonlyMap<string, Refund>;
  readonly trust: ReadonlyMap<string, Trust>;
  /** The latest answered request about each invoice. */
  readonly answered: ReadonlyMap<string, number>;
  /** Null until the service has said so. */
  readonly rights: RefundRights | null;
  readonly rightsSince: number;
  readonly isPaused: boolean;
  readonly pausedSince: number;
  /** By refund or invoice: how it stood when the service refused something for a reason that isn't known here. */
  readonly halted: ReadonlyMap<string, string>;
  /** Refunds that are going to review. */
  readonly stopping: ReadonlySet<string>;
}

const NONE: KnownRefunds = {
  ...{ byID: new Map(), trust: new Map(), answered: new Map(), halted: new Map(), stopping: new Set() },
  ...{ rights: null, rightsSince: 0, isPaused: false, pausedSince: 0 },
};
const UNSEEN: Trust = { shown: 0, missed: 0 };

export const KnownRefunds = {
  none: NONE,

  /** The demo lets everything be done. */
  ofDemo: (refunds: readonly Refund[]): KnownRefunds => ({
    ...NONE,
    byID: new Map(refunds.map(refund => [refund.id, refund])),
    rights: { live: true, shopifyLive: true, canRefund: true },
  }),

  /** What the invoice's card shows. */
  ofInvoice: (known: KnownRefunds, invoiceID: string): Refund | null => Refund.latest(allOf(known, invoiceID)),

  /** Another than the one that is to be started under this ID. */
  otherOpen: (known: KnownRefunds, invoiceID: string, requestID: string): Refund | null =>
    allOf(known, invoiceID).find(refund => refund.id !== requestID && Refund.isOpen(refund)) ?? null,

  /** For each invoice with one that still goes on, how long that has stood still. */
  underWay: ({ byID }: KnownRefunds, now: number): ReadonlyMap<string, number> =>
    new Map(
      [...byID.values()]
        .filter(Refund.isOpen)
        .map(({ invoiceID, updatedAt }) => [invoiceID, now - (serviceTime(updatedAt) ?? 0)]),
    ),

  idsOf: (known: KnownRefunds, invoiceID: string): ReadonlySet<string> =>
    new Set(allOf(known, invoiceID).map(({ id }) => id)),

  /** One of the invoice that isn't among these. */
  added: (known: KnownRefunds, invoiceID: string, ids: ReadonlySet<string>): Refund | null =>
    allOf(known, invoiceID).find(({ id }) => !ids.has(id)) ?? null,

  /** Nobody can tell whether the refund still is as it shows. */
  isUncertain({ trust }: KnownRefunds, { id }: Refund): boolean {
    const { shown, missed } = trust.get(id) ?? UNSEEN;
    return missed > shown;
  },

  /** A request that began later than this one has been answered with the refund. */
  isShownAfter: ({ trust }: KnownRefunds, { id }: Refund, request: number): boolean =>
    (trust.get(id) ?? UNSEEN).shown > request,

  isStopping: ({ stopping }: KnownRefunds, { id }: Refund): boolean => stopping.has(id),

  /** Nothing more is tried with the refund until something has happened to it. */
  isHalted: ({ halted }: KnownRefunds, refund: Refund): boolean => halted.get(refund.id) === Refund.mark(refund),

  /** The same for another refund of the invoice. */
  isStartHalted: (known: KnownRefunds, invoiceID: string): boolean =>
    known.halted.get(invoiceID) === KnownRefunds.mark(known, invoiceID),

  /** Changes as soon as anything has happened to a refund of the invoice. */
  mark: (known: KnownRefunds, invoiceID: string): string => allOf(known, invoiceID).map(Refund.mark).toSorted().join(),

  /** All refunds of the invoice. One that is missing there may be as it was, or not. */
  withRead(known: KnownRefunds, invoiceID: string, list: RefundList, request: number): KnownRefunds {
    const { refunds, isPaused, ...rights } = list;
    const next = refunds.reduce((before, refund) => withRefund(before, refund, request), known);
    const seen = withRights(answered(next, invoiceID, request), rights, request);
    const missing = KnownRefunds.withFailedRead(seen, invoiceID, request);
    return request > known.pausedSince ? { ...missing, isPaused, pausedSince: request } : missing;
  },

  withFailedRead(known: KnownRefunds, invoiceID: string, request: number): KnownRefunds {
    const trust = new Map(known.trust);
    for (const { id } of allOf(known, invoiceID)) {
      const { shown, missed } = trust.get(id) ?? UNSEEN;
      trust.set(id, { shown, missed: Math.max(missed, request) });
    }
    return { ...known, trust };
  },

  /** A plan has come, which says nothing of a pause. */
  withRights,

  /** A Start has ended. `end` is a new number. */
  withStart(known: KnownRefunds, invoiceID: string, sent: RefundSent, request: number, end: number): KnownRefunds {
    const next = withSent(known, invoiceID, sent, request, end);
    return isHalting(sent) ? halting(next, invoiceID, KnownRefunds.mark(next, invoiceID)) : next;
  },

  /** Anything else that was asked for a refund has ended. */
  withChange(known: KnownRefunds, refund: Refund, sent: RefundSent, request: number, end: number): KnownRefunds {
    const next = withSent(known, refund.invoiceID, sent, request, end);
    const isStopping = sent.kind === "refused" && sent.code === "refund_stopping";
    const stopping = isStopping ? new Set(next.stopping).add(refund.id) : next.stopping;
    const shown = next.byID.get(refund.id) ?? refund;
    return isHalting(sent) ? halting({ ...next, stopping }, refund.id, Refund.mark(shown)) : { ...next, stopping };
  },
};

function withRights(known: KnownRefunds, rights: RefundRights, request: number): KnownRefunds {
  const { live, shopifyLive, canRefund } = rights;
  return request > known.rightsSince
    ? { ...known, rights: { live, shopifyLive, canRefund }, rightsSince: request }
    : known;
}

function withSent(known: KnownRefunds, invoiceID: string, sent: RefundSent, request: number, end: number) {
  if (sent.kind !== "answered" && sent.kind !== "refused") return known;
  const seen = sent.refund ? withRefund(known, sent.refund, request) : known;
  const next = answered(seen, invoiceID, request);
  // A read that is out already may still say that nothing is paused.
  const isPausing = sent.kind === "refused" && sent.code === "refunds_paused";
  return isPausing ? { ...next, isPaused: true, pausedSince: end } : next;
}

function withRefund(known: KnownRefunds, answer: Refund, request: number): KnownRefunds {
  const { id } = answer;
  const refund = Refund.newer(answer, known.byID.get(id));
  const { shown, missed } = known.trust.get(id) ?? UNSEEN;
  const stopping = new Set(known.stopping);
  if (refund.state !== "awaiting_handoff") stopping.delete(id);
  return {
    ...known,
    byID: new Map(known.byID).set(id, refund),
    trust: new Map(known.trust).set(id, { shown: Math.max(shown, request), missed }),
    stopping,
  };
}

function answered(known: KnownRefunds, invoiceID: string, request: number): KnownRefunds {
  const latest = Math.max(known.answered.get(invoiceID) ?? 0, request);
  return { ...known, answered: new Map(known.answered).set(invoiceID, latest) };
}

function isHalting(sent: RefundSent): boolean {
  return sent.kind === "refused" && isUnfamiliar(sent.code);
}

function halting(known: KnownRefunds, key: string, mark: string): KnownRefunds {
  return { ...known, halted: new Map(known.halted).set(key, mark) };
}

function allOf({ byID }: KnownRefunds, invoiceID: string): readonly Refund[] {
  return [...byID.values()].filter(refund => refund.invoiceID === invoiceID);
}
