import { createServer, type IncomingMessage, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import { arrayBuffer } from "node:stream/consumers";
import { type WebSocket, WebSocketServer } from "ws";
import { decode } from "../../../main/desktop/browser/page/codec";
import { PATH, type SyncMessage } from "../wire";
import type { PageLink } from "./pageLink";

/**
 * Connects the test and the pages with the fake Electron. Serves the app's pages, too, because Chromium can't load the
 * app's own URL scheme here.
 */
class Server {
  readonly links = new Map<string, PageLink>();
  answerPage: (path: string) => Promise<Response> = () => Promise.reject(new Error("The app serves no pages."));
  outsideConnected = (_socket: WebSocket): void => {};
  startedAgain = (_details: unknown): void => {};

  private host = "";
  private readonly sockets = new WebSocketServer({ noServer: true, maxPayload: 1 << 29 });
  private readonly server = createServer((request, response) => void this.answer(request, response));

  async listen(): Promise<void> {
    this.server.keepAliveTimeout = 0; // Keeps connections open, because every key press needs a request.
    this.server.on("upgrade", (request, socket, head) => {
      this.sockets.handleUpgrade(request, socket, head, client => {
        client.on("error", () => {}); // The close event follows.
        if (request.url === PATH.outside) this.outsideConnected(client);
        else this.links.get(request.url ?? "")?.connected(client);
      });
    });
    await new Promise<void>(done => this.server.listen(0, "127.0.0.1", done));
    this.host = `127.0.0.1:${(this.server.address() as AddressInfo).port}`;
  }

  get address(): string {
    return `http://${this.host}`;
  }

  private async answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const path = request.url ?? "";
    const link = this.links.get(path);
    if (link) {
      const value = await link.sync(decode(await body(request)) as SyncMessage);
      response.end(JSON.stringify({ value }));
    } else if (path === PATH.start) {
      this.startedAgain(decode(await body(request)));
      response.end();
    } else {
      const answer = await this.answerPage(path);
      response.writeHead(answer.status, { ...Object.fromEntries(answer.headers), ...this.policy(answer.headers) });
      response.end(Buffer.from(await answer.arrayBuffer()));
    }
  }

  /**
   * Allows the connection to the main process in the page's security policy. In Electron, the policy doesn't apply to
   * that.
   */
  private policy(headers: Headers): Record<string, string> {
    const policy = headers.get("Content-Security-Policy");
    const road = `${this.host}${PATH.page}`;
    return policy ? { "content-security-policy": `${policy}; connect-src http://${road} ws://${road}` } : {};
  }
}

async function body(request: IncomingMessage): Promise<string | ArrayBuffer> {
  const bytes = await arrayBuffer(request);
  return request.headers["content-type"]?.startsWith("text/") ? new TextDecoder().decode(bytes) : bytes;
}

export const server = new Server();
