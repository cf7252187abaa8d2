import { serviceTime } from "../shop/serviceTime";
import type { CheckoutPage } from "./checkoutRoutes";
import { RegisterCheckout } from "./registerCheckout";

/** For so long a card that can't be confirmed may still say how to collect its payment. */
const STEPS_STAY_FRESH = 30_000;
const HOUR = 60 * 60_000;

/** A request to the service, as it begins. */
export interface NumberedRequest {
  /** Greater than that of each request and each failure before it. */
  readonly number: number;
  /** In milliseconds, by a clock that nobody can set. */
  readonly beganAt: number;
}

/** How far a quote's card can be believed. Each number is a request's or a failure's. */
interface Trust {
  /** The latest request whose answer was about the card. */
  readonly settled: number;
  /** The latest failure. */
  readonly doubted: number;
  /** The latest failure of a request that may have changed the sale. */
  readonly changed: number;
  readonly confirmedAt: number;
}

/**
 * What the service has said of checkouts under one sign-in and organization. Answers come in any order, and none may
 * take a quote's card back to what it was before: somebody would collect the money twice.
 */
export interface KnownCheckouts {
  /** Each in its newest copy. */
  readonly byID: ReadonlyMap<string, RegisterCheckout>;
  readonly trust: ReadonlyMap<string, Trust>;
  /** Whether the service takes payments in person now. Null until it has said so. */
  readonly live: boolean | null;
  readonly liveSince: number;
}

const NONE: KnownCheckouts = { byID: new Map(), trust: new Map(), live: null, liveSince: 0 };
const UNREAD: Trust = { settled: 0, doubted: 0, changed: 0, confirmedAt: Number.NEGATIVE_INFINITY };

export const KnownCheckouts = {
  none: NONE,

  /** A quote's newest. The service has one open at a time, so every older one has ended, whatever it says here. */
  latest({ byID }: KnownCheckouts, quoteID: string): RegisterCheckout | null {
    let latest: RegisterCheckout | null = null;
    for (const checkout of byID.values()) {
      if (RegisterCheckout.quoteOf(checkout) !== quoteID) continue;
      if (!latest || timeText(checkout.createdAt) > timeText(latest.createdAt)) latest = checkout;
    }
    return latest;
  },

  /** What the quote's card shows. After a cancelled checkout the quote is free for another. */
  sale(known: KnownCheckouts, quoteID: string): RegisterCheckout | null {
    const latest = KnownCheckouts.latest(known, quoteID);
    return latest?.state === "cancelled" ? null : latest;
  },

  /** The quote is being sold, or has been, without a doubt. */
  hasSale: (known: KnownCheckouts, quoteID: string): boolean =>
    KnownCheckouts.sale(known, quoteID) !== null && !KnownCheckouts.isUncertain(known, quoteID),

  /** Another quote than that in sight is on Register, and something has happened to its sale within the last hour. */
  isSellingElsewhere: ({ byID }: KnownCheckouts, inSight: string | null, now: number): boolean =>
    [...byID.values()].some(
      checkout =>
        RegisterCheckout.isOpen(checkout) &&
        RegisterCheckout.quoteOf(checkout) !== inSight &&
        isUnderWay(checkout, now),
    ),

  /** Those whose payment somebody here may be taking: for the quote in sight, or begun by themselves. */
  collected: (known: KnownCheckouts, inSight: string | null, now: number): readonly RegisterCheckout[] =>
    [...known.byID.values()].filter(
      checkout =>
        RegisterCheckout.awaitsPayment(checkout) &&
        (RegisterCheckout.quoteOf(checkout) === inSight || (checkout.mine && isUnderWay(checkout, now))) &&
        KnownCheckouts.sale(known, RegisterCheckout.quoteOf(checkout)) === checkout,
    ),

  /** A request about the quote has failed, and none that began later has been answered. */
  isUncertain({ trust }: KnownCheckouts, quoteID: string): boolean {
    return isDoubted(trust.get(quoteID) ?? UNREAD);
  },

  /** Nobody should collect a payment by what the card says. */
  isStale({ trust }: KnownCheckouts, quoteID: string, now: number): boolean {
    const quote = trust.get(quoteID) ?? UNREAD;
    return isDoubted(quote) && (quote.changed > quote.settled || now - quote.confirmedAt > STEPS_STAY_FRESH);
  },

  /** All checkouts of one quote. They confirm its card only when they have the sale as that shows it. */
  withQuote(known: KnownCheckouts, quoteID: string, page: CheckoutPage, request: NumberedRequest): KnownCheckouts {
    const next = absorbed(known, page, request);
    const sale = KnownCheckouts.sale(next, quoteID);
    return sale && !page.checkouts.includes(sale)
      ? KnownCheckouts.withSilence(next, quoteID, request.beganAt)
      : settled(next, [quoteID], request);
  },

  /** A page of everybody's. Of a quote's card it says something only when it changes that. */
  withPage(known: KnownCheckouts, page: CheckoutPage, request: NumberedRequest): KnownCheckouts {
    const next = absorbed(known, page, request);
    const quotes = new Set(page.checkouts.map(RegisterCheckout.quoteOf));
    const changed = [...quotes].filter(
      id => !isSameStep(KnownCheckouts.latest(known, id), KnownCheckouts.latest(next, id)),
    );
    return settled(next, changed, request);
  },

  /** The answer to a Start, a look-up, Check payment or Cancel. */
  withAnswer(known: KnownCheckouts, answer: RegisterCheckout, request: NumberedRequest): KnownCheckouts {
    const next = { ...known, byID: merged(known.byID, [answer]) };
    const quoteID = RegisterCheckout.quoteOf(answer);
    return KnownCheckouts.latest(next, quoteID) === answer ? settled(next, [quoteID], request) : next;
  },

  /** Nothing changes when a later request has been answered already. `failure` is a new number. */
  withFailedRead(known: KnownCheckouts, quoteID: string, request: NumberedRequest, failure: number): KnownCheckouts {
    const quote = known.trust.get(quoteID) ?? UNREAD;
    return request.number < quote.settled ? known : trusting(known, quoteID, { ...quote, doubted: failure });
  },

  /** The service is asked, and confirms nothing. When that lasts too long, the card is in doubt until something does. */
  withSilence(known: KnownCheckouts, quoteID: string, now: number): KnownCheckouts {
    const quote = known.trust.get(quoteID) ?? UNREAD;
    const isOld = now - quote.confirmedAt > STEPS_STAY_FRESH;
    return isOld && !isDoubted(quote) ? trusting(known, quoteID, { ...quote, doubted: quote.settled + 1 }) : known;
  },

  /** A request that may have changed the sale got no answer. */
  withLostChange(known: KnownCheckouts, quoteID: string, failure: number): KnownCheckouts {
    const quote = known.trust.get(quoteID) ?? UNREAD;
    return trusting(known, quoteID, { ...quote, doubted: failure, changed: failure });
  },
};

/** Nothing has happened to the checkout in between. */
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

/** The service writes all times alike, so that they sort as texts. What is no time comes before all others. */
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
