import type { WebSocket } from "ws";
import { encode } from "../../../main/desktop/browser/page/codec";
import { onMessage } from "../../../main/desktop/browser/pageSocket";
import type { PageMessage, PageUpdate, SyncMessage } from "../wire";

/** Handles a page's message, and returns the reply if the page expects one. */
export type TakeMessage = (message: PageMessage) => Promise<unknown>;

/** Connection between a page and the main process. Handles the page's messages in the order they were sent. */
export class PageLink {
  private socket: WebSocket | null = null;
  private life = "";
  private received = 0;
  private caughtUp = (): void => {};

  constructor(private readonly take: TakeMessage) {}

  connected(socket: WebSocket): void {
    this.socket = socket;
    onMessage<PageMessage>(socket, message => {
      if (socket === this.socket) this.receive(message);
    });
  }

  /** Ignores messages that the page has sent but that haven't arrived yet. */
  closed(): void {
    this.socket = null;
  }

  /** Drops the update while the page is loading. */
  send(update: PageUpdate): void {
    this.socket?.send(encode(update));
  }

  /** Handles a `sendSync`, which blocks the page until this resolves. */
  async sync({ before, message }: SyncMessage): Promise<unknown> {
    this.recognize(message);
    const [first = message] = before;
    while (this.received < first.number - 1) {
      await new Promise<void>(resolve => {
        this.caughtUp = resolve;
      });
    }
    for (const earlier of before) this.receive(earlier);
    this.received = message.number;
    return this.take(message);
  }

  /** Ignores duplicates, because each `sendSync` repeats the latest messages. */
  private receive(message: PageMessage): void {
    this.recognize(message);
    if (message.number <= this.received) return;
    this.received = message.number;
    const reply = this.take(message);
    if (message.kind === "invoke") this.reply(message.number, reply);
    this.caughtUp();
  }

  private recognize({ life }: PageMessage): void {
    if (life !== this.life) this.received = 0;
    this.life = life;
  }

  private reply(to: number, reply: Promise<unknown>): void {
    reply.then(
      value => this.send({ kind: "reply", to, value }),
      error => this.send({ kind: "failure", to, reason: String(error) }),
    );
  }
}
