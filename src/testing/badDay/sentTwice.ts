import { AsyncLocalStorage } from "node:async_hooks";
import type { TransportRequest } from "../../core/http/transport";
import { type JSONObject, parseJSONObject, stringifyJSON } from "../../core/values/json";

/** These ask something, though they aren't GET requests. */
const QUESTIONS = /oauth|appearance|screen|assistant|address|shipping|trim|price-lists|refunds.plan|document-links/;
const ASKING = /"action":"(?:check|payable)"/;
/** By these the service knows a write again, and does it once. */
const KEYS = ["operationKey", "requestId"];

/** What became of a write. */
export interface WriteEnd {
  readonly wasDone: boolean;
  /** The app knows whether it was. */
  readonly isClear: boolean;
}

interface Write {
  readonly text: string;
  readonly key: string | null;
  readonly act: number | undefined;
  /** Null while it has no answer. */
  end: WriteEnd | null;
  /** The app has read something since, or told the person to look. */
  wasLookedAt: boolean;
}

/** Finds what the app asks the service to do twice, though the person wanted it once. */
export class SentTwice {
  readonly found: string[] = [];
  /** The number of what the person did. Whatever comes of it later still has that. */
  readonly acts = new AsyncLocalStorage<number>();
  private writes: readonly Write[] = [];

  /** Gives what is to be called at the end. */
  note({ method, url, body }: TransportRequest): (end: WriteEnd) => void {
    if (method === "GET") return () => this.looked();
    if (typeof body !== "string" || QUESTIONS.test(url) || ASKING.test(body)) return () => {};
    const named = withoutKey(url, parseJSONObject(body));
    const write: Write = { ...named, act: this.acts.getStore(), end: null, wasLookedAt: false };
    for (const before of this.writes) if (before.text === write.text) this.compare(before, write);
    this.writes = [...this.writes, write];
    return end => {
      write.end = end;
      // What was refused may be tried again.
      if (!end.wasDone && end.isClear) this.writes = this.writes.filter(each => each !== write);
    };
  }

  looked(): void {
    for (const write of this.writes) write.wasLookedAt ||= write.end?.isClear === false;
  }

  /** Nobody is there any more to get the answers that are due. */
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
