import { randomUUID } from "node:crypto";
import { createServer, type IncomingMessage, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import { text } from "node:stream/consumers";
import { type WebSocket, WebSocketServer } from "ws";

export interface Answer {
  readonly type: string;
  readonly body: string | Uint8Array;
  readonly policy?: string;
}

export interface Site {
  /** The path is what follows the secret. Null: there is nothing by this path. */
  answer(path: string, body: string): Promise<Answer | null>;
  /** The page opened its socket, with this query. */
  connected(socket: WebSocket, query: string): void;
}

/** Serves a page to the browsers of this computer, and only to who knows the secret in its address. */
export class LocalServer {
  private readonly secret = randomUUID();
  private host = "";
  private readonly sockets = new WebSocketServer({ noServer: true, maxPayload: 1 << 29 });
  private readonly server = createServer((request, response) => {
    this.answer(request, response).catch(() => response.writeHead(500).end());
  });

  constructor(private readonly site: Site) {
    this.server.keepAliveTimeout = 0; // A page that waits for a key's decision can't open a new connection quickly.
    this.server.on("upgrade", (request, socket, head) => {
      const { pathname, search } = this.asked(request);
      if (pathname !== this.path("socket") || request.headers.origin !== this.origin) socket.destroy();
      else this.sockets.handleUpgrade(request, socket, head, client => this.site.connected(client, search.slice(1)));
    });
  }

  get origin(): string {
    return `http://${this.host}`;
  }

  /** Ends with a slash. */
  get address(): string {
    return this.origin + this.path("");
  }

  get socketAddress(): string {
    return `ws://${this.host}${this.path("socket")}`;
  }

  listen(): Promise<void> {
    return new Promise((done, failed) => {
      this.server.once("error", failed);
      this.server.listen(0, "127.0.0.1", () => {
        this.host = `127.0.0.1:${(this.server.address() as AddressInfo).port}`;
        done();
      });
    });
  }

  close(): void {
    for (const client of this.sockets.clients) client.terminate();
    this.server.close();
    this.server.closeAllConnections();
  }

  private path(name: string): string {
    return `/${this.secret}/${name}`;
  }

  /** An address under another name is a foreign site that points to this computer. */
  private asked(request: IncomingMessage): URL {
    return new URL(request.headers.host === this.host ? (request.url ?? "") : "/", this.origin);
  }

  private async answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const { pathname } = this.asked(request);
    const base = this.path("");
    const body = await text(request);
    const answer = pathname.startsWith(base)
      ? await this.site.answer(decodeURIComponent(pathname.slice(base.length)), body)
      : null;
    response.writeHead(answer ? 200 : 404, {
      "Content-Type": answer?.type ?? "text/plain",
      "Content-Security-Policy": answer?.policy ?? "default-src 'none'",
      "Cache-Control": "no-store",
      "Origin-Agent-Cluster": "?1", // Gives each window's page a process of its own.
      "Referrer-Policy": "no-referrer",
      "X-Content-Type-Options": "nosniff",
    });
    response.end(answer?.body);
  }
}
