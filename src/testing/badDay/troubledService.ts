/*
 * Puts a randomly failing connection in front of the in-memory service. `line` is the transport:
 * it sends a request through `answerInTime`, which adds the timeout, to the inherited `transport`,
 * while `faultOf` chooses what goes wrong. On the way back, `line` may spoil the text, and it
 * tells `sentTwice` how the request ended. No random failures are added until `isWell` is set to
 * false, and subclasses can replace `faultOf` and `spoiltShare`.
 */
import { checkCancellation } from "../../core/http/http";
import { NetworkError, type Transport, type TransportRequest, type TransportResponse } from "../../core/http/transport";
import { stringifyJSON } from "../../core/values/json";
import type { Fault } from "../service/faults";
import { MemoryService } from "../service/memoryService";
import { RefundBook } from "../service/money/refundBook";
import { REFUND_ACTION } from "../service/money/refunds";
import { tokenAnswer } from "../service/plandrel";
import { Refusal } from "../service/routes";
import type { Asked } from "../service/standIn";
import { type ZohoRecords, zohoSays } from "../service/zoho/zoho";
import type { Chance } from "./chance";
import { SentTwice } from "./sentTwice";

const STATUSES = [400, 401, 403, 404, 409, 422, 429, 500, 503];
const ODD = [null, "", "x", -1, 1e300, 0.1, {}, [], [null], true, "2026-13-45", "9".repeat(400)];

/** Service that fails at random, with errors, delays, lost responses and wrong data. */
export class TroubledService extends MemoryService {
  isWell = true;
  readonly sentTwice = new SentTwice();
  /** Share of responses with a wrong or missing value. */
  protected readonly spoiltShare: number = 0.04;

  constructor(
    zoho: ZohoRecords,
    protected readonly chance: Chance,
  ) {
    super(zoho);
  }

  readonly line: Transport = async (request, signal) => {
    const { isWell, chance } = this;
    if (request.url.includes("/api/oauth/")) {
      return isWell || chance.happens(0.8) ? answered(200, stringifyJSON({ ...tokenAnswer() })) : answered(503, "");
    }
    const before = this.done.length;
    const ended = this.sentTwice.note(request);
    // Looks only at entries added since this request began, so an earlier one with the same body
    // isn't taken for it.
    const wasDone = () => this.done.slice(before).some(({ body }) => stringifyJSON(body) === request.body);
    try {
      const answer = await this.answerInTime(request, signal);
      const { status } = answer;
      const isSpoilt = status < 300 && answer.text !== "" && !isWell && chance.happens(this.spoiltShare);
      const text = isSpoilt ? this.spoilt(answer.text) : answer.text;
      // True if the sender can tell the outcome. A 409 is a clear refusal, but after a 503, an
      // empty 200 or a spoilt text, the sender can't be sure what was done.
      const isClear = status < 300 ? text !== "" && text === answer.text : status < 500;
      ended({ wasDone: wasDone(), isClear });
      return { ...answer, text };
    } catch (error) {
      ended({ wasDone: wasDone(), isClear: false });
      throw error;
    }
  };

  private async answerInTime(request: TransportRequest, signal?: AbortSignal): Promise<TransportResponse> {
    const waiting = new AbortController();
    const giveUp = () => waiting.abort();
    const timer = setTimeout(giveUp, request.timeout ?? 45_000);
    // A signal that is already aborted doesn't call new listeners, so that case is left to
    // `checkCancellation` below.
    signal?.addEventListener("abort", giveUp, { once: true });
    try {
      checkCancellation(signal);
      return await this.transport(request, waiting.signal);
    } catch (error) {
      // If the caller has cancelled as well, the original error is passed on instead of a timeout.
      const isLate = waiting.signal.aborted && !signal?.aborted;
      throw isLate ? new NetworkError("The request timed out.") : error;
    } finally {
      clearTimeout(timer);
      signal?.removeEventListener("abort", giveUp);
    }
  }

  protected override faultOf(asked: Asked): Fault | null {
    const { isWell, chance, zoho } = this;
    const isRead = asked.route.startsWith("GET");
    // Drawn before the request may be let through below, so a refund can be stopped even if its
    // request meets no other fault.
    const isStopped = !isWell && asked.route === REFUND_ACTION && chance.happens(0.4);
    if (isStopped) zoho.of(RefundBook).stopping.add(String(asked.body.id)); // Square refuses to refund the money.
    if (isWell || chance.happens(isRead ? 0.92 : 0.5)) return super.faultOf(asked);
    const landed = chance.happens(0.7);
    if (!isRead && chance.happens(0.5)) return { answer: chance.one(["dropped", "never"]), landed };
    const status = chance.one(STATUSES);
    // A request refused with a 4xx status is not carried out, but a 500 or 503 may hide a change
    // that was made.
    const isDone = status >= 500 && landed;
    return chance.one<Fault>([
      { late: chance.one([50, 700, 5_000, 40_000]) },
      { answer: chance.one(["dropped", "never"]), landed },
      { answer: new Refusal(status), landed: isDone },
      { answer: new Refusal(status, { error: "It went wrong.", code: "odd" }), landed: isDone },
      { answer: zohoSays(status, { code: 57, message: "No." }, 2), landed: isDone },
      { answer: new Refusal(200), landed: true },
    ]);
  }

  /** Removes or replaces one value of a response. */
  private spoilt(text: string): string {
    const { chance } = this;
    const whole = JSON.parse(text);
    for (let place = whole; ; ) {
      const name = chance.one(Object.keys(place));
      // An empty object or list offers no value to replace, so the text stays as it was, and
      // `line` doesn't treat it as spoilt.
      if (name === undefined) return text;
      if (typeof place[name] !== "object" || place[name] === null || chance.happens(0.07)) {
        // In the JSON text, `undefined` removes a property of an object, but becomes null in a
        // list.
        place[name] = chance.one([undefined, ...ODD]);
        return JSON.stringify(whole);
      }
      place = place[name];
    }
  }
}

function answered(status: number, text: string): TransportResponse {
  return { status, text, header: () => null };
}
