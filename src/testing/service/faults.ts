import { Readable } from "node:stream";
import { buffer } from "node:stream/consumers";
import { setTimeout } from "node:timers/promises";
import type { KoaContextWithOIDC } from "oidc-provider";
import { stringifyJSON } from "../../core/values/json";
import { give, Refusal } from "./routes";

/** What goes wrong with a request. What was asked is never done, unless it `landed` first. */
export type Fault =
  /**
   * It is answered after so many milliseconds, or when the test lets it. It is done at once, or `doneAfter` so many of them:
   * whoever is quicker comes before it.
   */
  | { readonly late: number | Promise<unknown>; readonly doneAfter?: number }
  /** There is no answer, or the connection drops in its place, or after half of it. */
  | { readonly answer: "never" | "dropped" | "half"; readonly landed?: boolean }
  /** The computer has no network. Only `MemoryService` can play that. */
  | { readonly answer: "offline"; readonly landed?: never }
  | { readonly answer: Refusal; readonly landed?: boolean };

export async function misbehave(ctx: KoaContextWithOIDC, fault: Fault, work: () => Promise<void>): Promise<void> {
  if ("late" in fault) {
    const { late, doneAfter = 0 } = fault;
    if (doneAfter > 0) await setTimeout(doneAfter);
    await work();
    await (typeof late === "number" ? setTimeout(late - doneAfter) : late);
    return;
  }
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
