import { type CheckoutNotice, noticeStands } from "../../core/checkout/checkoutNotice";
import { KnownCheckouts, type NumberedRequest } from "../../core/checkout/knownCheckouts";
import { RegisterCheckout } from "../../core/checkout/registerCheckout";
import type { ZohoChanges } from "../directory/zohoChanges";
import { clock, generation, stopwatch } from "../http/runtime";
import type { KnownClaims } from "../owed/knownClaims";

const TAKEN_OFF = "This quote was taken off Square Register. Its payment can't be taken there any more.";

/** What the service has said of everybody's checkouts, and what each quote's section has to say besides. */
export class CheckoutRecords {
  known = KnownCheckouts.none;
  /** In milliseconds, by a clock that nobody can set. */
  readonly now = stopwatch();
  /** The sales that were cancelled from here. Whoever did that needn't hear of it. */
  readonly cancelled = new Set<string>();
  private readonly notices = new Map<string, CheckoutNotice>();

  /** `told`: something has come of what the person did with the quote, who may look elsewhere by now. */
  constructor(
    private readonly changes: Pick<ZohoChanges, "hear">,
    private readonly claims: Pick<KnownClaims, "isOver">,
    readonly told: (quoteID: string, kind: CheckoutNotice["kind"]) => void,
  ) {}

  /** For each request. */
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
      if (!noticeStands(notice, known, quoteID)) this.notices.delete(quoteID);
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

  /** Why what the person did last with the quote came to nothing, or null. */
  problem(quoteID: string): string | null {
    const notice = this.notices.get(quoteID);
    return notice && notice.kind !== "read" ? notice.text : null;
  }

  /** In place of what was said before. Nothing is said of what has been answered already. */
  say(quoteID: string, notice: CheckoutNotice | null): void {
    if (!notice || !noticeStands(notice, this.known, quoteID)) {
      this.notices.delete(quoteID);
      return;
    }
    this.notices.set(quoteID, notice);
    if (notice.kind !== "read") this.told(quoteID, notice.kind);
  }

  /** A request that may have changed the sale got no answer. */
  doubt(quoteID: string): void {
    this.know(KnownCheckouts.withLostChange(this.known, quoteID, generation()));
  }

  reset(): void {
    this.known = KnownCheckouts.none;
    this.notices.clear();
  }
}
