import { type CheckoutNotice, isNoticeCurrent } from "../../core/checkout/checkoutNotice";
import { KnownCheckouts, type NumberedRequest } from "../../core/checkout/knownCheckouts";
import { RegisterCheckout } from "../../core/checkout/registerCheckout";
import type { ZohoChanges } from "../directory/zohoChanges";
import { clock, generation, stopwatch } from "../http/runtime";
import type { KnownClaims } from "../owed/knownClaims";

const TAKEN_OFF = "This quote was taken off Square Register. Its payment can't be taken there any more.";

/** All checkouts as last read from the service, and the notice in each quote's checkout section. */
export class CheckoutRecords {
  known = KnownCheckouts.none;
  /** Clock in ms that changes of the system time don't affect. */
  readonly now = stopwatch();
  /** IDs of checkouts cancelled on this computer. The user needs no notice of them. */
  readonly cancelled = new Set<string>();
  private readonly notices = new Map<string, CheckoutNotice>();

  /** Calls `onNotice` for each new notice about a checkout, but not if the notice only says that a read has failed. */
  constructor(
    private readonly changes: Pick<ZohoChanges, "hear">,
    private readonly claims: Pick<KnownClaims, "isOver">,
    readonly onNotice: (quoteID: string, kind: CheckoutNotice["kind"]) => void,
  ) {}

  /**
   * Returns a number and the start time for a new request. They show which of two responses is newer. Call right before
   * sending the request.
   */
  begin(): NumberedRequest {
    return { number: generation(), beganAt: this.now() };
  }

  know(known: KnownCheckouts): void {
    const before = this.known;
    this.known = known;
    for (const [id, checkout] of known.byID) {
      if (before.byID.get(id) !== checkout) this.changes.hear(RegisterCheckout.inZoho(checkout));
    }
    for (const [quoteID, notice] of this.notices) {
      if (!isNoticeCurrent(notice, known, quoteID)) this.notices.delete(quoteID);
    }
    for (const sale of KnownCheckouts.collected(before, null, clock.now())) {
      const isTakenOff = known.byID.get(sale.id)?.state === "cancelled" && !this.cancelled.has(sale.id);
      if (isTakenOff) this.say(RegisterCheckout.quoteOf(sale), { kind: "takenOff", text: TAKEN_OFF });
    }
  }

  notice(quoteID: string): CheckoutNotice | null {
    const notice = this.notices.get(quoteID);
    return notice && !this.claims.isOver(quoteID, notice.text) ? notice : null;
  }

  /** Notice in the quote's checkout section. Null if there is none, or if it only says that a read failed. */
  problem(quoteID: string): string | null {
    const notice = this.notices.get(quoteID);
    return notice && notice.kind !== "read" ? notice.text : null;
  }

  /**
   * Replaces the notice in the quote's checkout section. Null removes it. A new notice that is already obsolete isn't
   * shown.
   */
  say(quoteID: string, notice: CheckoutNotice | null): void {
    if (!notice || !isNoticeCurrent(notice, this.known, quoteID)) {
      this.notices.delete(quoteID);
      return;
    }
    this.notices.set(quoteID, notice);
    if (notice.kind !== "read") this.onNotice(quoteID, notice.kind);
  }

  /** Marks the quote's checkout as uncertain, because a request that may have changed it got no response. */
  doubt(quoteID: string): void {
    this.know(KnownCheckouts.withLostChange(this.known, quoteID, generation()));
  }

  reset(): void {
    this.known = KnownCheckouts.none;
    this.notices.clear();
  }
}
