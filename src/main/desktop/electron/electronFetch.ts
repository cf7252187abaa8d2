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

/** Session of Electron, with the number of its requests in flight. */
interface PooledSession {
  readonly session: Session;
  inFlight: number;
}

/** HTTP statuses of responses that can't have a body. */
const EMPTY: readonly number[] = [204, 205, 304];
/** Maximum number of simultaneous reads in one Electron session, which opens only six connections to a server. */
const READS_AT_ONCE = 6;

type Kind = "read" | "write";

function sessionOf(session: Electron["session"], kind: Kind, number: number): Session {
  if (kind === "read" && number === 1) return session.defaultSession; // The default session always exists.
  return session.fromPartition(`${kind} ${number}`, { cache: false });
}

/** Finds the network's proxy in advance, because this can take seconds. */
export async function lookForProxy(session: Electron["session"], address: string): Promise<void> {
  const first = [sessionOf(session, "read", 1), sessionOf(session, "write", 1), sessionOf(session, "write", 2)];
  await Promise.all(first.map(each => each.resolveProxy(address)));
}

/** Replaces Electron's `net.fetch`, which can't return a redirect and may send a payment twice. */
export function electronFetch({ net, session }: Electron): Fetch {
  const sessions: Readonly<Record<Kind, PooledSession[]>> = { read: [], write: [] };

  /** Returns a session with fewer than `atOnce` requests in flight. Creates one if necessary. */
  function sessionFor(kind: Kind, atOnce: number, signal: AbortSignal): Session {
    const all = sessions[kind];
    const taken = all.find(({ inFlight }) => inFlight < atOnce) ?? {
      session: sessionOf(session, kind, all.length + 1),
      inFlight: 0,
    };
    if (!all.includes(taken)) all.push(taken);
    const leave = () => {
      taken.inFlight -= 1;
    };
    taken.inFlight += 1;
    signal.addEventListener("abort", leave, { once: true });
    return taken.session;
  }

  /** Returns a session without open connections. On a reused connection, Chromium could send a payment twice. */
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
      url,
      method,
      headers: { ...headers },
      session: from,
      redirect: "manual",
      credentials: "omit",
      cache: "no-store",
      priority: "highest",
    });
    signal.addEventListener("abort", () => request.abort(), { once: true });
    return new Promise((resolve, reject) => {
      request.on("response", response => resolve(answerOf(response, signal)));
      // A redirect's body can't be read. Electron reports an error after it, which has no effect here.
      request.on("redirect", (status, _method, _address, values) => {
        const headers = Object.entries(values).flatMap(([name, all]) => all.map(value => [name, value] as const));
        resolve({ status, headers, body: null });
      });
      // Happens only if signing in with the Windows account has failed.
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
  const stream = response as unknown as Readable; // Electron's type doesn't say that the response is a stream.
  signal.addEventListener("abort", () => stream.destroy(), { once: true });
  const body = Readable.toWeb(stream, { strategy: { highWaterMark: 1 } }); // Counts pieces, not bytes.
  return { status, headers, body };
}

/** Turns each UTF-8 byte of a header into one character, because `Headers` rejects characters above 255. */
function inBytes(value: string): string {
  return Buffer.from(value).toString("latin1");
}
