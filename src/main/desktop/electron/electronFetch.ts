import { Readable } from "node:stream";
import type { ReadableStream } from "node:stream/web";
import type { IncomingMessage, Session } from "electron";
import type { Fetch, FetchRequest } from "../desktop";
import { electronFailure } from "./electronFailure";

type Electron = Pick<typeof import("electron"), "net" | "session">;

interface Answer {
  readonly status: number;
  readonly headers: readonly (readonly [name: string, value: string])[];
  readonly body: ReadableStream | null;
}

/** Statuses of answers that can't have a body. */
const EMPTY: readonly number[] = [204, 205, 304];

/** Electron's own `net.fetch` can't give a redirect, and may send a payment twice. */
export function electronFetch({ net, session }: Electron): Fetch {
  /** Those that no write uses now. */
  const free: Session[] = [];
  let made = 0;

  /**
   * Chromium sends any request again, a payment too, when the connection breaks before the answer and had been used
   * before. So each write gets a connection of its own.
   */
  async function unconnected(signal: AbortSignal): Promise<Session> {
    const own = free.pop() ?? session.fromPartition(`write ${++made}`, { cache: false });
    signal.addEventListener("abort", () => free.push(own), { once: true });
    await own.closeAllConnections();
    return own;
  }

  async function ask(url: string, { method, headers, body, signal }: FetchRequest): Promise<Response> {
    const from = method === "GET" ? session.defaultSession : await unconnected(signal);
    signal.throwIfAborted();
    const wasOnline = net.isOnline();
    const request = net.request({
      ...{ url, method, headers: { ...headers }, session: from },
      ...{ redirect: "manual", credentials: "omit", cache: "no-store", priority: "highest" },
    });
    signal.addEventListener("abort", () => request.abort(), { once: true });
    const answer = await new Promise<Answer>((resolve, reject) => {
      request.on("response", response => resolve(answerOf(response, signal)));
      // Its body can't be had. As nobody follows it, Electron then ends the request with an error.
      request.on("redirect", (status, _method, _address, values) => {
        const headers = Object.entries(values).flatMap(([name, all]) => all.map(value => [name, value] as const));
        resolve({ status, headers, body: null });
      });
      // Windows' own sign-in comes before this.
      request.on("login", () => reject(new Error("The proxy asks for a name and a password.")));
      request.on("error", error => reject(electronFailure(error, wasOnline)));
      if (body === null) request.end();
      else request.end(typeof body === "string" ? body : Buffer.from(body));
    });
    const { status } = answer;
    const given = new Headers(answer.headers.map(([name, value]) => [name, inBytes(value)]));
    return new Response(EMPTY.includes(status) ? null : answer.body, { status, headers: given });
  }

  return (url, request) => {
    const { signal } = request;
    const aborted = new Promise<never>((_, reject) => {
      signal.addEventListener("abort", () => reject(signal.reason), { once: true });
    });
    return Promise.race([aborted, ask(url, request)]);
  };
}

function answerOf(response: IncomingMessage, signal: AbortSignal): Answer {
  const { statusCode: status, rawHeaders } = response;
  const headers = rawHeaders.flatMap((name, place) =>
    place % 2 === 0 ? [[name, rawHeaders[place + 1] ?? ""] as const] : [],
  );
  const stream = response as unknown as Readable; // Its type doesn't say so.
  signal.addEventListener("abort", () => stream.destroy(), { once: true });
  const body = Readable.toWeb(stream, { strategy: { highWaterMark: 1 } }); // In pieces.
  return { status, headers, body };
}

/** Electron reads headers as UTF-8, and `Headers` takes only bytes. */
function inBytes(value: string): string {
  return Buffer.from(value).toString("latin1");
}
