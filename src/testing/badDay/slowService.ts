import type { Fault } from "../service/faults";
import { Refusal, type Route } from "../service/routes";
import type { Asked } from "../service/standIn";
import type { ZohoRecords } from "../service/zoho/zoho";
import type { Chance } from "./chance";
import { Ledger } from "./ledger";
import { TroubledService } from "./troubledService";

const REFUNDS = "POST /api/tessan/refunds";
const READS = /^GET|refunds\/plan|"action":"(?:check|payable)"/;

/** Service that is slow, and loses or refuses many requests, but never sends wrong data. */
export class SlowService extends TroubledService {
  readonly ledger: Ledger;
  /** True while one salesperson has to be faster than the other. */
  isQuick = false;
  /** Number of requests that were received, but are carried out later. */
  toCarryOut = 0;
  protected override readonly spoiltShare = 0;

  constructor(zoho: ZohoRecords, chance: Chance) {
    super(zoho, chance);
    this.ledger = new Ledger(zoho);
  }

  protected override run(route: Route, asked: Asked) {
    // Not checked, because cancelling a link may free money that counts for another quote.
    if (isRead(asked) || asked.body.action === "cancel") return super.run(route, asked);
    return this.ledger.watch(asked, () => super.run(route, asked));
  }

  protected override faultOf(asked: Asked): Fault | null {
    const { chance, isWell } = this;
    const late = this.isQuick ? 10 : 100 + chance.below(800);
    // The service recognizes a repeated refund by its ID, even after a long delay.
    const isKeyed = asked.route === REFUNDS;
    if (isKeyed && this.toCarryOut > 0 && chance.happens(0.7)) {
      return { answer: new Refusal(409, chance.one([{}, { error: "Wait.", code: "refund_preflight" }])) };
    }
    if (isWell || chance.happens(isRead(asked) ? 0.97 : isKeyed ? 0.3 : 0.6)) return { late };
    if (isKeyed && !this.isQuick && chance.happens(0.8)) return this.carriedOutLater(asked);
    const landed = chance.happens(0.6);
    return chance.one<Fault>([
      { late: 8_000 },
      { answer: "dropped", landed },
      { answer: "never", landed },
      { answer: new Refusal(502), landed },
      { answer: new Refusal(409), landed: false },
      { answer: new Refusal(503, { error: "The Plandrel is busy." }), landed: false },
    ]);
  }

  private carriedOutLater(asked: Asked): Fault {
    this.toCarryOut += 1;
    const carryOut = () => this.answer(asked).finally(() => (this.toCarryOut -= 1));
    setTimeout(carryOut, this.chance.one([5_000, 50_000, 500_000]));
    return { answer: "dropped" };
  }
}

function isRead({ route, body }: Asked): boolean {
  return READS.test(`${route} ${JSON.stringify(body)}`);
}
