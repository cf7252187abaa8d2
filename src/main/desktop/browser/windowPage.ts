import { randomUUID } from "node:crypto";
import type { WebSocket } from "ws";
import type { KeyPress } from "../../../core/bridge/keys";
import type { KeyAnswer } from "../../../core/bridge/pageBridge";
import { contentPolicy, pageOf, readPageFile } from "../pageFiles";
import { type Answer, LocalServer } from "./localServer";
import { encode } from "./page/codec";
import type { KeyQuestion, WindowMessage, WindowUpdate } from "./page/protocol";
import { onMessage } from "./pageSocket";

/** Maximum ms to wait for earlier messages of the page before a key press is handled. */
const PATIENCE = 2_000;
/**
 * Maximum ms until a loading page opens its socket. After that, the page must have crashed, which the browser doesn't
 * report.
 */
const LOADING_TIME = 10_000;

export interface WindowPageOptions {
  readonly kind: string;
  readonly isPanel: boolean;
  readonly pagesFolder: string;
  /** Script that connects the page to the main process. */
  readonly bridge: string;
  /** Only pages of this origin may contain the window's page as a frame. */
  readonly desktopOrigin: string;
}

export interface WindowPageEvents {
  key(press: KeyPress): boolean;
  message(message: WindowMessage): void;
  loading(): void;
  /** Called when the page has crashed, or when the browser tab that contains the page was closed or reloaded. */
  gone(): void;
}

/** Local server for the page of one window. Sends the page's files, and handles its messages and key presses. */
export class WindowPage {
  readonly server = new LocalServer({
    answer: (path, body) => this.answer(path, body),
    connected: (socket, ticket) => this.connected(socket, ticket),
  });
  private socket: WebSocket | null = null;
  /**
   * Collects new states for the page while a key is handled. They are sent together with the answer to the key. Null at
   * other times.
   */
  private withAnswer: unknown[] | null = null;
  /** Secret with which the page that was loaded last can open its socket. Works only once. */
  private ticket = "";
  private loading: NodeJS.Timeout | undefined;
  private received = 0;
  private caughtUp = (): void => {};

  constructor(
    private readonly options: WindowPageOptions,
    private readonly events: WindowPageEvents,
  ) {}

  get address(): string {
    return `${this.server.address}?window=${this.options.kind}`;
  }

  send(update: WindowUpdate): void {
    const data = encode(update);
    if (update.kind === "state" && typeof data === "string" && this.withAnswer) this.withAnswer.push(update.state);
    else this.socket?.send(data);
  }

  private async answer(path: string, body: string): Promise<Answer | null> {
    if (path === "key") return { type: "application/json", body: JSON.stringify(await this.answerKey(body)) };
    const file = readPageFile(this.options.pagesFolder, path || pageOf(this.options));
    if (!file) return null;
    // Scripts need a policy too, because a worker uses the one of its script.
    return path
      ? { type: file.type, body: file.bytes, policy: contentPolicy(this.server.address) }
      : this.document(file.type, new TextDecoder().decode(file.bytes));
  }

  private document(type: string, html: string): Answer {
    const { address, socketAddress } = this.server;
    const nonce = randomUUID();
    this.ticket = randomUUID();
    this.socket = null;
    clearTimeout(this.loading);
    this.loading = setTimeout(() => this.events.gone(), LOADING_TIME).unref();
    this.events.loading();
    const bridge = `<script nonce="${nonce}" data-ticket="${this.ticket}">${this.options.bridge}</script>`;
    const policy = contentPolicy(address, {
      "script-src": `'nonce-${nonce}' ${address} 'wasm-unsafe-eval'`,
      "connect-src": `${address}key ${socketAddress}`,
      "frame-ancestors": this.options.desktopOrigin,
    });
    return { type, body: html.replace("<head>", head => head + bridge), policy };
  }

  private connected(socket: WebSocket, ticket: string): void {
    if (!ticket || ticket !== this.ticket) {
      socket.terminate();
      return;
    }
    this.ticket = "";
    clearTimeout(this.loading);
    this.socket = socket;
    this.received = 0;
    onMessage<WindowMessage>(socket, message => {
      if (socket !== this.socket) return;
      this.received += 1;
      this.events.message(message);
      this.caughtUp();
    });
    socket.on("close", () => {
      if (socket !== this.socket) return;
      this.socket = null;
      this.events.gone();
    });
  }

  private async answerKey(body: string): Promise<KeyAnswer> {
    const { press, after }: KeyQuestion = JSON.parse(body);
    if (this.received < after) {
      await new Promise<void>(done => {
        const timer = setTimeout(done, PATIENCE);
        this.caughtUp = () => {
          if (this.received < after) return;
          clearTimeout(timer);
          done();
        };
      });
    }
    const states: unknown[] = [];
    this.withAnswer = states;
    try {
      if (!press) this.events.message({ kind: "behind" });
      return { isTaken: press !== null && this.events.key(press), states };
    } finally {
      this.withAnswer = null;
    }
  }
}
