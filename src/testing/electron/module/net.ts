/*
 * Sends the app's requests over Node's HTTP client and reports the outcome through the events of
 * Electron's `ClientRequest`. Creating a request only checks its options; `end` sends it. The
 * answer then becomes a redirect, a proxy login or a response whose body is unpacked while the app
 * reads it. Failures are translated to Chromium's error names. Sent requests are also kept in a
 * shared set until they are aborted or fail, so that a simulated network change can reach them.
 */
import { Agent, type IncomingMessage as HttpAnswer, type ClientRequest as HttpRequest, request } from "node:http";
import { pipeline, Readable } from "node:stream";
import { createGunzip } from "node:zlib";
import type { ClientRequest, ClientRequestConstructorOptions, IncomingMessage, Net } from "electron";
import type { Named } from "../fit";
import { Emitter, type EventsOf } from "./emitter";
import { checkOptions, Known } from "./known";
import { readiness } from "./readiness";

/** Connections of a session, kept open for further requests, as in Chromium. */
export class Connections extends Agent {
  constructor() {
    // `keepAlive` makes reused connections possible, which the retry in `end` depends on. The
    // limit counts per host, so a seventh simultaneous request to one host waits.
    super({ keepAlive: true, maxSockets: 6 });
  }
}

type Response = Readable & Pick<IncomingMessage, "rawHeaders" | "statusCode">;
type Options = Omit<ClientRequestConstructorOptions, "session"> & { readonly session: { connections: Connections } };
type RequestEvents = EventsOf<
  ClientRequest,
  {
    error: [error: Error];
    login: [details: Electron.AuthInfo, callback: (name?: string, password?: string) => void];
    redirect: [status: number, method: string, address: string, headers: Record<string, string[]>];
    response: [response: IncomingMessage];
  }
>;

const out = new Set<ClientRequestDouble>();
const REDIRECTS: readonly unknown[] = [301, 302, 303, 307, 308];
/**
 * Node's error codes with their Chromium names. Any other code is reported as net::ERR_FAILED.
 */
const ERRORS: Readonly<Record<string, string>> = {
  ECONNREFUSED: "ERR_CONNECTION_REFUSED",
  ECONNRESET: "ERR_EMPTY_RESPONSE",
  ENOTFOUND: "ERR_NAME_NOT_RESOLVED",
};

class ClientRequestDouble
  extends Emitter<RequestEvents>
  implements Pick<ClientRequest, "abort">, Named<ClientRequest, "end">
{
  private sent: HttpRequest | null = null;
  private response: Response | null = null;
  private isOver = false;

  constructor(private readonly options: Options) {
    super(["error", "login", "redirect", "response"]);
    readiness.needed("net");
    checkOptions(options, [
      ...(["url", "method", "headers", "session"] as const),
      ...(["redirect", "credentials", "cache", "priority"] as const),
    ]);
    const { redirect, credentials, cache } = options;
    // Leaving out one of these options throws too, because undefined matches none of the required
    // values.
    if (redirect !== "manual" || credentials !== "omit" || cache !== "no-store") {
      throw new Error("The double of Electron follows no redirect, and keeps no cookies and answers.");
    }
  }

  end(body?: string | Buffer): void {
    const { url = "", method = "GET", headers, session } = this.options;
    // The app's headers are spread last, so they replace these defaults. gzip is the only encoding
    // offered because `unpacked` handles no other.
    const sent = request(url, {
      ...{ method, agent: session.connections },
      headers: { "User-Agent": "Mozilla/5.0 Chrome Electron", "Accept-Encoding": "gzip", ...headers },
    });
    this.sent = sent;
    out.add(this);
    sent.on("response", answer => this.answered(answer));
    sent.on("error", ({ code = "" }: NodeJS.ErrnoException) => {
      // Destroying a request that has no answer yet makes Node report ECONNRESET. Without
      // `isOver`, an aborted request could therefore be sent again or fail twice. Once there is a
      // response, a broken connection shows up as an error of its body instead.
      if (this.isOver || this.response) return;
      // Chromium repeats a request of any method if a reused connection was closed.
      if (sent.reusedSocket && code === "ECONNRESET") this.end(body);
      else this.fail(`net::${ERRORS[code] ?? "ERR_FAILED"}`);
    });
    sent.end(body);
  }

  abort(): void {
    this.isOver = true;
    out.delete(this);
    this.sent?.destroy();
  }

  private answered(answer: HttpAnswer): void {
    const { statusCode = 0, headers } = answer;
    const { url, method = "GET" } = this.options;
    if (REDIRECTS.includes(statusCode) && headers.location) {
      const target = new URL(headers.location, url).href;
      this.emit("redirect", statusCode, method, target, answer.headersDistinct as Record<string, string[]>);
      this.fail("Redirect was cancelled");
    } else if (statusCode === 407) {
      const details = { isProxy: true, scheme: "basic", host: "proxy", port: 8080, realm: "" };
      // The name and password given to the callback are ignored, so each login attempt ends the
      // request.
      this.emit("login", details, () => this.fail("net::ERR_ABORTED"));
    } else {
      // Node turns each header byte into one character. The two bytes of "é" arrive as "Ã©", and
      // going back through latin1 restores them for decoding.
      const rawHeaders = answer.rawHeaders.map(text => Buffer.from(text, "latin1").toString()); // Electron decodes headers as UTF-8.
      const body = Readable.from(unpacked(answer), { objectMode: false });
      const response = Object.assign(body, { statusCode, rawHeaders });
      this.response = response;
      this.emit("response", response as unknown as IncomingMessage);
    }
  }

  fail(reason: string): void {
    this.abort();
    // Listeners run only after the current work is done. A request that the app starts in reply to
    // the error thus isn't caught by the loop in `changeNetwork`.
    setImmediate(() => this.emit("error", new Error(reason)));
  }
}

async function* unpacked(answer: HttpAnswer): AsyncGenerator<Buffer> {
  try {
    // The callback of `pipeline` can stay empty, because an error in either stream also ends this
    // iteration and reaches the catch below.
    yield* answer.headers["content-encoding"] === "gzip" ? pipeline(answer, createGunzip(), () => {}) : answer;
  } catch {
    throw new Error("net::ERR_INCOMPLETE_CHUNKED_ENCODING");
  }
}

class NetDouble extends Known implements Pick<Net, "isOnline">, Named<Net, "request"> {
  isOnline(): boolean {
    return true;
  }

  request(options: Options): ClientRequestDouble {
    return new ClientRequestDouble(options);
  }

  /** Fails all requests in flight, as when the computer changes from Wi-Fi to cable. */
  changeNetwork(): void {
    for (const request of out) request.fail("net::ERR_NETWORK_CHANGED");
  }
}

export const net = new NetDouble();
