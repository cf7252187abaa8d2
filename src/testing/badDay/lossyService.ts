/*
 * Draws for each request whether its answer is only late or gets lost, with reads failing less
 * often than writes.
 */
import type { Fault } from "../service/faults";
import { Refusal } from "../service/routes";
import type { Asked } from "../service/standIn";
import { zohoSays } from "../service/zoho/zoho";
import { TroubledService } from "./troubledService";

/** Service that delays or loses requests and responses, but never sends wrong data. */
export class LossyService extends TroubledService {
  protected override readonly spoiltShare = 0;
  protected readonly lostWrites: number = 0.5;

  protected override faultOf(asked: Asked): Fault | null {
    const { chance, isWell } = this;
    const isRead = asked.route.startsWith("GET");
    // While isWell is set, nothing is lost. Otherwise 90% of reads and 1 - 0.5, or half, of writes
    // are only delayed.
    if (isWell || chance.happens(isRead ? 0.9 : 1 - this.lostWrites)) return { late: 100 + chance.below(800) };
    const landed = chance.happens(0.5);
    const isLate = !isRead && !landed && chance.happens(0.4);
    // The write is carried out seconds after its answer was lost, so it can overtake nothing but
    // may follow newer requests.
    if (isLate) setTimeout(() => void this.answer(asked), 3_000 + chance.below(20_000));
    const faults: readonly Fault[] = [
      { late: 20_000 },
      { answer: "dropped", landed },
      { answer: "never", landed },
      { answer: new Refusal(502), landed },
      { answer: zohoSays(400, { code: 4, message: "Not now." }) },
    ];
    return isLate ? { answer: "dropped" } : chance.one(faults);
  }
}
