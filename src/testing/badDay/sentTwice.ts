import type { TransportRequest } from "../../core/http/transport";
import { type JSONObject, parseJSONObject, stringifyJSON } from "../../core/values/json";

/** These ask something, though they aren't GET requests. */
const QUESTIONS =
  /oauth|appearance|screen|assistant|address|shipping|trim|price-lists|refunds.plan|sales-order-checks|document-links/;
/** By these the service knows a write again, and does it once. */
const KEYS = ["operationKey", "requestId"];

interface Write {
  readonly text: string;
  readonly key: string | null;
  readonly act: number;
  /** Null while it has no answer. */
  wasAnswered: boolean | null;
  /** The app has read something since, or told the person to look. */
  wasLookedAt: boolean;
}

/** Finds what the app asks the service to do twice, though the person wanted it once. */
export class SentTwice {
  readonly found: string[] = [];
  /** Grows with everything that the person does. */
  act = 0;
  private writes: readonly Write[] = [];

  /** Gives what is to be called at the end: whether it was done, and whether the app got an answer that says so. */
  note({ method, url, body }: TransportRequest): (wasDone: boolean, wasAnswered: boolean) => void {
    if (method === "GET") return () => this.looked();
    if (QUESTIONS.test(url) || typeof body !== "string") return () => {};
    const write: Write = { ...named(url, parseJSONObject(body)), act: this.act, wasAnswered: null, wasLookedAt: false };
    for (const before of this.writes) {
      if (before.text === write.text && (write.key === null || before.key !== write.key)) this.compare(before, write);
    }
    this.writes = [...this.writes, write];
    return (wasDone, wasAnswered) => {
      write.wasAnswered = wasAnswered;
      if (!wasDone) this.writes = this.writes.filter(each => each !== write);
    };
  }

  looked(): void {
    for (const write of this.writes) write.wasLookedAt ||= write.wasAnswered === false;
  }

  /** Nobody is there any more to get the answers that are due. */
  cutOff(): void {
    for (const write of this.writes) write.wasAnswered ??= false;
  }

  private compare(before: Write, write: Write): void {
    if (before.wasAnswered === null) this.found.push(`Sent again before the answer: ${write.text}`);
    else if (before.wasAnswered && before.act === write.act) this.found.push(`Done twice for one act: ${write.text}`);
    else if (!before.wasAnswered && !before.wasLookedAt) this.found.push(`Sent again without a look: ${write.text}`);
  }
}

function named(url: string, body: JSONObject): Pick<Write, "text" | "key"> {
  const { key = null, ...rest } = Object.fromEntries(
    Object.entries(body).map(([name, value]) => [KEYS.includes(name) ? "key" : name, value]),
  );
  return { text: `${url} ${stringifyJSON(rest)}`, key: key === null ? null : String(key) };
}
