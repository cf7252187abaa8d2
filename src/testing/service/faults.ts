import { Readable } from "node:stream";
import { buffer } from "node:stream/consumers";
import type { KoaContextWithOIDC } from "oidc-provider";
import { sleep } from "../../core/http/http";
import { stringifyJSON } from "../../core/values/json";
import { give, Refusal } from "./routes";
import type { Asked } from "./standIn";

/** Simulated delay or failure of a request. A failed request isn't carried out, unless `landed` is true. */
export type Fault =
  | Late
  /** No response, a dropped connection, or half a response before the connection drops. */
  | { readonly answer: "never" | "dropped" | "half"; readonly landed?: boolean }
  /** The computer has no network. Works only with `MemoryService`. */
  | { readonly answer: "offline"; readonly landed?: never }
  | { readonly answer: Refusal; readonly landed?: boolean };

/**
 * Delays a response by `late` ms, or until the promise resolves. Reads are carried out before the delay and writes
 * after it, unless `doneAfter` sets the time in ms.
 */
export interface Late {
  readonly late: number | Promise<unknown>;
  readonly doneAfter?: number;
}

export async function lately<Answer>(
  { route }: Asked,
  { late, doneAfter }: Late,
  work: () => Promise<Answer>,
): Promise<Answer> {
  const isRead = route.startsWith("GET");
  const answered = (since = 0) => (typeof late === "number" ? late > since && sleep(late - since) : late);
  if (doneAfter === undefined && !isRead) await answered();
  if (doneAfter) await sleep(doneAfter);
  const answer = await work();
  if (doneAfter !== undefined || isRead) await answered(doneAfter);
  return answer;
}

export async function misbehave(
  ctx: KoaContextWithOIDC,
  fault: Exclude<Fault, Late>,
  work: () => Promise<void>,
): Promise<void> {
  if (fault.landed) await work();
  if (fault.answer instanceof Refusal) {
    give(ctx, fault.answer);
    return;
  }
  ctx.respond = false;
  if (fault.answer === "dropped") ctx.res.destroy();
  if (fault.answer === "half") {
    const bytes = await bytesOf(ctx.body);
    ctx.res.writeHead(200, { "Content-Type": ctx.type || "application/json", "Content-Length": bytes.length });
    ctx.res.write(bytes.subarray(0, bytes.length / 2), () => ctx.res.destroy());
  }
}

async function bytesOf(body: unknown): Promise<Buffer> {
  if (body instanceof Readable) return buffer(body);
  return Buffer.isBuffer(body) ? body : Buffer.from(typeof body === "string" ? body : stringifyJSON(body ?? {}));
}
