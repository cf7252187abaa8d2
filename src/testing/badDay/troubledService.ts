import type { Transport, TransportResponse } from "../../core/http/transport";
import { stringifyJSON } from "../../core/values/json";
import { tokenAnswer } from "../plandrel";
import type { Fault } from "../service/faults";
import { MemoryService } from "../service/memoryService";
import { Refusal } from "../service/routes";
import type { Asked } from "../service/standIn";
import { type ZohoRecords, zohoSays } from "../service/zoho";
import type { Chance } from "./chance";
import { SentTwice } from "./sentTwice";

const STATUSES = [400, 401, 403, 404, 409, 422, 429, 500, 503];
const ODD = [null, "", "x", -1, 1e300, 0.1, {}, [], [null], true, "2026-13-45", "9".repeat(400)];

/** The service while nothing can be relied on. */
export class TroubledService extends MemoryService {
  isWell = true;
  readonly sentTwice = new SentTwice();

  constructor(
    zoho: ZohoRecords,
    private readonly chance: Chance,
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
    const wasDone = () => this.done.slice(before).some(({ body }) => stringifyJSON(body) === request.body);
    try {
      const answer = await this.transport(request, signal);
      const isClear = answer.status < 300 && answer.text !== "";
      const text = isClear && !isWell && chance.happens(0.04) ? this.spoilt(answer.text) : answer.text;
      ended(wasDone(), isClear && text === answer.text);
      return { ...answer, text };
    } catch (error) {
      ended(wasDone(), false);
      throw error;
    }
  };

  protected override faultOf(asked: Asked): Fault | null {
    const { isWell, chance } = this;
    if (isWell || chance.happens(asked.route.startsWith("GET") ? 0.85 : 0.55)) return super.faultOf(asked);
    const status = chance.one(STATUSES);
    const landed = status >= 500 && chance.happens(0.5);
    return chance.one<Fault>([
      { late: chance.one([50, 700, 5_000, 40_000]) },
      { answer: "dropped", landed: true },
      { answer: "dropped", landed: false },
      { answer: new Refusal(status), landed },
      { answer: new Refusal(status, { error: "It went wrong.", code: "odd" }), landed },
      { answer: zohoSays(status, { code: 57, message: "No." }, 2), landed },
      { answer: new Refusal(200), landed: true },
    ]);
  }

  /** One value in it is gone or replaced. */
  private spoilt(text: string): string {
    const { chance } = this;
    const whole = JSON.parse(text);
    for (let place = whole; ; ) {
      const name = chance.one(Object.keys(place));
      if (name === undefined) return text;
      if (typeof place[name] !== "object" || place[name] === null || chance.happens(0.07)) {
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
