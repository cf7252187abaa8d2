import { serviceTime } from "../shop/serviceTime";
import type { CheckoutPage } from "./checkoutRoutes";
import { RegisterCheckout } from "./registerCheckout";

/**
 * Ms for which a checkout counts as up to date after it was read. During this time, the user can collect the payment
 * even if a newer read fails.
 */
const STEPS_STAY_FRESH = 30_000;
const HOUR = 60 * 60_000;

/** Number and start time of a request to the service. They show which of two responses is newer. */
export interface NumberedRequest {
  /**
   * Sequence number of the request. If the request fails, the failure gets a new number, so a higher number always
   * means later.
   */
  readonly number: number;
  /** Start time of the request, in ms since the app started. Changes of the computer's clock have no effect on it. */
  readonly beganAt: number;
}

/**
 * Tells whether a quote's checkout may be outdated. All fields but `confirmedAt` are serial numbers of requests. Higher
 * numbers are newer.
 */
interface Trust {
  /** Serial number of the latest request that confirmed whether the quote has a checkout, and in which state. */
  readonly settled: number;
  /** Serial number of the latest failed request or timeout. The checkout is uncertain while it is greater than `settled`. */
  readonly doubted: number;
  /**
   * Serial number of the latest failed request that may still have changed the checkout, such as a cancellation without
   * a response.
   */
  readonly changed: number;
  readonly confirmedAt: number;
}

/**
 * Checkouts as last read from the service. An old response must never replace newer data, or the payment could be
 * collected twice.
 */
export interface KnownCheckouts {
  /** Newest copy of each checkout. */
  readonly byID: ReadonlyMap<string, RegisterCheckout>;
  readonly trust: ReadonlyMap<string, Trust>;
  /** True if in-person checkout is turned on at the service. Null until the service has responded. */
  readonly live: boolean | null;
  readonly liveSince: number;
}

const NONE: KnownCheckouts = { byID: new Map(), trust: new Map(), live: null, liveSince: 0 };
const UNREAD: Trust = { settled: 0, doubted: 0, changed: 0, confirmedAt: Number.NEGATIVE_INFINITY };

export const KnownCheckouts = {
  none: NONE,

  /** Newest checkout of the quote. Older ones have ended, even if the app last saw them open. */
  latest({ byID }: KnownCheckouts, quoteID: string): RegisterCheckout | null {
    let latest: RegisterCheckout | null = null;
    for (const checkout of byID.values()) {
      if (RegisterCheckout.quoteOf(checkout) !== quoteID) continue;
      if (!latest || timeText(checkout.createdAt) > timeText(latest.createdAt)) latest = checkout;
    }
    return latest;
  },

  /**
   * Newest checkout of the quote. Null if there is none, or if it was cancelled, because the quote can then be checked
   * out again.
   */
  sale(known: KnownCheckouts, quoteID: string): RegisterCheckout | null {
    const latest = KnownCheckouts.latest(known, quoteID);
    return latest?.state === "cancelled" ? null : latest;
  },

  /** True if the quote certainly has a checkout that wasn't cancelled. */
  hasSale: (known: KnownCheckouts, quoteID: string): boolean =>
    KnownCheckouts.sale(known, quoteID) !== null && !KnownCheckouts.isUncertain(known, quoteID),

  /** True if another quote than the shown one has an open checkout that changed within the last hour. */
  isSellingElsewhere: ({ byID }: KnownCheckouts, inSight: string | null, now: number): boolean =>
    [...byID.values()].some(
      checkout =>
        RegisterCheckout.isOpen(checkout) &&
        RegisterCheckout.quoteOf(checkout) !== inSight &&
        isUnderWay(checkout, now),
    ),

  /**
   * Checkouts that wait for payment and are either for the shown quote, or started by the user and changed within the
   * last hour.
   */
  collected: (known: KnownCheckouts, inSight: string | null, now: number): readonly RegisterCheckout[] =>
    [...known.byID.values()].filter(
      checkout =>
        RegisterCheckout.awaitsPayment(checkout) &&
        (RegisterCheckout.quoteOf(checkout) === inSight || (checkout.mine && isUnderWay(checkout, now))) &&
        KnownCheckouts.sale(known, RegisterCheckout.quoteOf(checkout)) === checkout,
    ),

  /**
   * True if the quote's checkout may be outdated, because a request has failed or the service hasn't confirmed it for
   * 30 s.
   */
  isUncertain({ trust }: KnownCheckouts, quoteID: string): boolean {
    return isDoubted(trust.get(quoteID) ?? UNREAD);
  },

  /** True if the shown checkout may be outdated. The user shouldn't collect the payment then. */
  isStale({ trust }: KnownCheckouts, quoteID: string, now: number): boolean {
    const quote = trust.get(quoteID) ?? UNREAD;
    return isDoubted(quote) && (quote.changed > quote.settled || now - quote.confirmedAt > STEPS_STAY_FRESH);
  },

  /** Stores all checkouts of a quote from a response. They count as up to date, unless newer data was already stored. */
  withQuote(known: KnownCheckouts, quoteID: string, page: CheckoutPage, request: NumberedRequest): KnownCheckouts {
    const next = absorbed(known, page, request);
    const sale = KnownCheckouts.sale(next, quoteID);
    return sale && !page.checkouts.includes(sale)
      ? KnownCheckouts.withSilence(next, quoteID, request.beganAt)
      : settled(next, [quoteID], request);
  },

  /**
   * Stores a page from the list of all checkouts. An uncertain checkout remains uncertain, unless the page has a newer
   * version.
   */
  withPage(known: KnownCheckouts, page: CheckoutPage, request: NumberedRequest): KnownCheckouts {
    const next = absorbed(known, page, request);
    const quotes = new Set(page.checkouts.map(RegisterCheckout.quoteOf));
    const changed = [...quotes].filter(
      id => !isSameStep(KnownCheckouts.latest(known, id), KnownCheckouts.latest(next, id)),
    );
    return settled(next, changed, request);
  },

  /** Stores a single checkout from a response, for example after the user has started or cancelled it. */
  withAnswer(known: KnownCheckouts, answer: RegisterCheckout, request: NumberedRequest): KnownCheckouts {
    const next = { ...known, byID: merged(known.byID, [answer]) };
    const quoteID = RegisterCheckout.quoteOf(answer);
    return KnownCheckouts.latest(next, quoteID) === answer ? settled(next, [quoteID], request) : next;
  },

  /** Marks the quote's checkout as uncertain after a failed read. `failure` is the sequence number of the failure. */
  withFailedRead(known: KnownCheckouts, quoteID: string, request: NumberedRequest, failure: number): KnownCheckouts {
    const quote = known.trust.get(quoteID) ?? UNREAD;
    return request.number < quote.settled ? known : trusting(known, quoteID, { ...quote, doubted: failure });
  },

  /** Marks the quote's checkout as uncertain if the service hasn't confirmed it for 30 s. */
  withSilence(known: KnownCheckouts, quoteID: string, now: number): KnownCheckouts {
    const quote = known.trust.get(quoteID) ?? UNREAD;
    const isOld = now - quote.confirmedAt > STEPS_STAY_FRESH;
    return isOld && !isDoubted(quote) ? trusting(known, quoteID, { ...quote, doubted: quote.settled + 1 }) : known;
  },

  /** Marks the quote's checkout as uncertain, because a request that may have changed it got no response. */
  withLostChange(known: KnownCheckouts, quoteID: string, failure: number): KnownCheckouts {
    const quote = known.trust.get(quoteID) ?? UNREAD;
    return trusting(known, quoteID, { ...quote, doubted: failure, changed: failure });
  },
};

/** True if both are the same version of the same checkout. */
export function isSameStep(before: RegisterCheckout | null, after: RegisterCheckout | null): boolean {
  return before?.id === after?.id && before?.state === after?.state && before?.updatedAt === after?.updatedAt;
}

function isUnderWay({ updatedAt }: RegisterCheckout, now: number): boolean {
  return now - (serviceTime(updatedAt) ?? 0) < HOUR;
}

function absorbed(known: KnownCheckouts, page: CheckoutPage, { number }: NumberedRequest): KnownCheckouts {
  const byID = merged(known.byID, page.checkouts);
  return number > known.liveSince ? { ...known, byID, live: page.live, liveSince: number } : { ...known, byID };
}

function merged(
  byID: KnownCheckouts["byID"],
  answers: readonly RegisterCheckout[],
): ReadonlyMap<string, RegisterCheckout> {
  const next = new Map(byID);
  for (const answer of answers) {
    const shown = next.get(answer.id);
    if (!shown || answer.updatedAt >= timeText(shown.updatedAt)) next.set(answer.id, answer);
  }
  return next;
}

/** Returns a time from the service as text that can be sorted. An invalid time becomes an empty text, which comes first. */
function timeText(text: string): string {
  return Number.isNaN(Date.parse(text)) ? "" : text;
}

function settled(known: KnownCheckouts, quoteIDs: readonly string[], request: NumberedRequest): KnownCheckouts {
  const trust = new Map(known.trust);
  for (const id of quoteIDs) {
    const quote = trust.get(id) ?? UNREAD;
    if (request.number <= quote.settled) continue;
    const next = { ...quote, settled: request.number };
    trust.set(id, isDoubted(next) ? next : { ...next, confirmedAt: request.beganAt });
  }
  return { ...known, trust };
}

function trusting(known: KnownCheckouts, quoteID: string, quote: Trust): KnownCheckouts {
  return { ...known, trust: new Map(known.trust).set(quoteID, quote) };
}

function isDoubted({ doubted, settled }: Trust): boolean {
  return doubted > settled;
}
