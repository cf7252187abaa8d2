import { AsyncLocalStorage } from "node:async_hooks";
import type { TransportRequest } from "../../core/http/transport";
import { type JSONObject, parseJSONObject, stringifyJSON } from "../../core/values/json";

/** Requests that change nothing, although they aren't GET requests. */
const QUESTIONS = /oauth|appearance|screen|assistant|address|shipping|trim|price-lists|refunds.plan|document-links/;
const ASKING = /"action":"(?:check|payable)"/;
/** Fields by which the service recognizes a repeated write request, and does it only once. */
const KEYS = ["operationKey", "requestId"];

/** Outcome of a write request. */
export interface WriteEnd {
  readonly wasDone: boolean;
  /** True if the app knows the outcome. */
  readonly isClear: boolean;
}

interface Write {
  readonly text: string;
  readonly key: string | null;
  readonly act: number | undefined;
  /** Null until there is a response. */
  end: WriteEnd | null;
  /** True once the app has read data again, or has told the user to check. */
  wasLookedAt: boolean;
}

/** Finds write requests that the app sends twice, although the user wanted only one. */
export class SentTwice {
  readonly found: string[] = [];
  /** Number of the user's action that caused a request, even if the request is sent much later. */
  readonly acts = new AsyncLocalStorage<number>();
  private writes: readonly Write[] = [];

  /** Notes a request. The returned function takes its outcome. */
  note({ method, url, body }: TransportRequest): (end: WriteEnd) => void {
    if (method === "GET") return () => this.looked();
    if (typeof body !== "string" || QUESTIONS.test(url) || ASKING.test(body)) return () => {};
    const named = withoutKey(url, parseJSONObject(body));
    const write: Write = { ...named, act: this.acts.getStore(), end: null, wasLookedAt: false };
    for (const before of this.writes) if (before.text === write.text) this.compare(before, write);
    this.writes = [...this.writes, write];
    return end => {
      write.end = end;
      // A refused request may be sent again.
      if (!end.wasDone && end.isClear) this.writes = this.writes.filter(each => each !== write);
    };
  }

  looked(): void {
    for (const write of this.writes) write.wasLookedAt ||= write.end?.isClear === false;
  }

  /** Marks pending requests as done but unconfirmed, because the app was killed. */
  cutOff(): void {
    for (const write of this.writes) write.end ??= { wasDone: true, isClear: false };
  }

  private compare({ act, end, key, wasLookedAt }: Write, write: Write): void {
    const isKnownAgain = key !== null && key === write.key;
    if (act === write.act) this.found.push(`Sent again by itself: ${write.text}`);
    else if (isKnownAgain) return;
    else if (!end) this.found.push(`Sent again before the answer: ${write.text}`);
    else if (end.wasDone && !end.isClear && !wasLookedAt) this.found.push(`Sent again without a look: ${write.text}`);
  }
}

function withoutKey(url: string, body: JSONObject): Pick<Write, "text" | "key"> {
  const { key = null, ...rest } = Object.fromEntries(
    Object.entries(body).map(([name, value]) => [KEYS.includes(name) ? "key" : name, value]),
  );
  return { text: `${url} ${stringifyJSON(rest)}`, key: key === null ? null : String(key) };
}
