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
  /**
   * Returns the file or data for a request. `path` is the part of the address after the secret. Null if there is
   * nothing at this path.
   */
  answer(path: string, body: string): Promise<Answer | null>;
  /** Called when the page has opened its socket. `query` is the text after the "?" of the address. */
  connected(socket: WebSocket, query: string): void;
}

/** Serves a page to browsers on this computer. Only requests that contain the secret in their address are answered. */
export class LocalServer {
  private readonly secret = randomUUID();
  private host = "";
  private readonly sockets = new WebSocketServer({ noServer: true, maxPayload: 1 << 29 });
  private readonly server = createServer((request, response) => {
    this.answer(request, response).catch(error => {
      console.error(error);
      response.writeHead(500).end();
    });
  });

  constructor(private readonly site: Site) {
    this.server.keepAliveTimeout = 0; // Keeps connections open, so that a key press never waits for a new one.
    this.server.on("upgrade", (request, socket, head) => {
      const [path, query = ""] = this.asked(request);
      if (path !== "socket" || request.headers.origin !== this.origin) {
        socket.destroy();
        return;
      }
      this.sockets.handleUpgrade(request, socket, head, client => {
        client.on("error", () => {}); // A "close" event follows.
        this.site.connected(client, query);
      });
    });
  }

  get origin(): string {
    return `http://${this.host}`;
  }

  /** Address of the page, ending with a slash. Contains the secret without which the server answers no request. */
  get address(): string {
    return `${this.origin}/${this.secret}/`;
  }

  get socketAddress(): string {
    return `ws://${this.host}/${this.secret}/socket`;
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

  /**
   * Splits an address such as "/secret/path?query". The path is null if the secret is wrong, or the host, as in a DNS
   * rebinding attack.
   */
  private asked(request: IncomingMessage): readonly [path: string | null, query?: string | undefined] {
    const [path = "", query] = (request.url ?? "").split("?");
    const base = `/${this.secret}/`;
    const isAllowed = request.headers.host === this.host && path.startsWith(base);
    return [isAllowed ? path.slice(base.length) : null, query];
  }

  private async answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const [path] = this.asked(request);
    const answer = path === null ? null : await this.site.answer(path, await text(request));
    response.writeHead(answer ? 200 : 404, {
      "Content-Type": answer?.type ?? "text/plain",
      "Content-Security-Policy": answer?.policy ?? "default-src 'none'",
      "Cache-Control": "no-store",
      "Origin-Agent-Cluster": "?1", // Gives each window's page its own process.
      "Referrer-Policy": "no-referrer",
      "X-Content-Type-Options": "nosniff",
    });
    response.end(answer?.body);
  }
}
