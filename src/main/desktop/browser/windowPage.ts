import { randomUUID } from "node:crypto";
import type { WebSocket } from "ws";
import type { KeyPress } from "../../../core/bridge/keys";
import type { KeyAnswer } from "../../../core/bridge/pageBridge";
import { contentPolicy, pageOf, readPageFile } from "../pageFiles";
import { type Answer, LocalServer } from "./localServer";
import { encode } from "./page/codec";
import type { KeyQuestion, WindowMessage, WindowUpdate } from "./page/protocol";
import { onMessage } from "./pageSocket";

/** A key waits no longer for what the page posted before it, in milliseconds. It is on its way: only a busy machine is late. */
const PATIENCE = 2_000;
/** A page that hasn't opened its socket by then ended while it loaded, in milliseconds. The browser tells nobody. */
const LOADING_TIME = 10_000;

export interface WindowPageOptions {
  readonly kind: string;
  readonly isPanel: boolean;
  readonly pagesFolder: string;
  /** The script that gives the page its bridge. */
  readonly bridge: string;
  /** The only origin that may show the page. */
  readonly desktopOrigin: string;
}

export interface WindowPageEvents {
  key(press: KeyPress): boolean;
  message(message: WindowMessage): void;
  loading(): void;
  /** The page is gone: its process ended, or the desktop page was closed or loaded again. */
  gone(): void;
}

/** The app's page in one window: its files, its socket and its keys. */
export class WindowPage {
  readonly server = new LocalServer({
    answer: (path, body) => this.answer(path, body),
    connected: (socket, ticket) => this.connected(socket, ticket),
  });
  private socket: WebSocket | null = null;
  /** The states that are pushed while a key is decided go with the answer. */
  private withAnswer: unknown[] | null = null;
  /** Opens one socket, for the page that was loaded last. */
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
    // A script's own policy is the one of the worker that it starts.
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
