import { Readable } from "node:stream";
import type { ReadableStream } from "node:stream/web";
import type { IncomingMessage, Session } from "electron";
import type { Fetch, FetchRequest } from "../desktop";
import { electronFailure, isNetworkChange } from "./electronFailure";

type Electron = Pick<typeof import("electron"), "net" | "session">;

interface Answer {
  readonly status: number;
  readonly headers: readonly (readonly [name: string, value: string])[];
  readonly body: ReadableStream | null;
}

/** A session with the number of requests that it has out. */
interface Lane {
  readonly session: Session;
  out: number;
}

/** Statuses of answers that can't have a body. */
const EMPTY: readonly number[] = [204, 205, 304];
/**
 * A session has no more connections to one server. Behind many a company's proxy each request needs one for itself, and
 * whatever comes after these would wait for answers that nobody looks at any longer.
 */
const READS_AT_ONCE = 6;

type Kind = "read" | "write";

function sessionOf(session: Electron["session"], kind: Kind, number: number): Session {
  if (kind === "read" && number === 1) return session.defaultSession; // There is one in any case.
  return session.fromPartition(`${kind} ${number}`, { cache: false });
}

/** Each session looks for the company's proxy by itself, which can take seconds. No first write has to wait for that. */
export async function lookForProxy(session: Electron["session"], address: string): Promise<void> {
  const first = [sessionOf(session, "read", 1), sessionOf(session, "write", 1), sessionOf(session, "write", 2)];
  await Promise.all(first.map(each => each.resolveProxy(address)));
}

/** Electron's own `net.fetch` can't give a redirect, and may send a payment twice. */
export function electronFetch({ net, session }: Electron): Fetch {
  const lanes: Readonly<Record<Kind, Lane[]>> = { read: [], write: [] };

  /** The first session that has fewer requests out. */
  function sessionFor(kind: Kind, atOnce: number, signal: AbortSignal): Session {
    const all = lanes[kind];
    const taken = all.find(({ out }) => out < atOnce) ?? { session: sessionOf(session, kind, all.length + 1), out: 0 };
    if (!all.includes(taken)) all.push(taken);
    const leave = () => {
      taken.out -= 1;
    };
    taken.out += 1;
    signal.addEventListener("abort", leave, { once: true });
    return taken.session;
  }

  /**
   * Chromium sends any request again, a payment too, when the connection breaks before the answer and had been used
   * before. So each write gets a connection of its own.
   */
  async function unconnected(signal: AbortSignal): Promise<Session> {
    const own = sessionFor("write", 1, signal);
    await own.closeAllConnections();
    return own;
  }

  async function ask(url: string, request: FetchRequest): Promise<Response> {
    const { isRead, signal } = request;
    const from = isRead ? sessionFor("read", READS_AT_ONCE, signal) : await unconnected(signal);
    for (;;) {
      signal.throwIfAborted();
      try {
        const { status, headers, body } = await answerTo(url, request, from);
        const given = new Headers(headers.map(([name, value]) => [name, inBytes(value)]));
        return new Response(EMPTY.includes(status) ? null : body, { status, headers: given });
      } catch (error) {
        if (!isRead || !isNetworkChange(error)) throw error;
      }
    }
  }

  function answerTo(url: string, { method, headers, body, signal }: FetchRequest, from: Session): Promise<Answer> {
    const wasOnline = net.isOnline();
    const request = net.request({
      ...{ url, method, headers: { ...headers }, session: from },
      ...{ redirect: "manual", credentials: "omit", cache: "no-store", priority: "highest" },
    });
    signal.addEventListener("abort", () => request.abort(), { once: true });
    return new Promise((resolve, reject) => {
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
