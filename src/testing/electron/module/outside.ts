import type { WebSocket } from "ws";
import { encode } from "../../../main/desktop/browser/page/codec";
import { onMessage } from "../../../main/desktop/browser/pageSocket";
import type { Deed, News } from "../wire";

type Answer = Extract<Deed, { readonly kind: "answered" }>;

/** Connection to the test, which plays the user, Windows and the browser of the pages. */
class Outside {
  private socket: WebSocket | null = null;
  /** Messages kept until the test connects, because the app starts without waiting for the test. */
  private readonly early: News[] = [];
  private readonly answers = new Map<number, (answer: unknown) => void>();
  private asked = 0;

  connected(socket: WebSocket, does: (deed: Exclude<Deed, Answer>) => void): void {
    this.socket = socket;
    onMessage<Deed>(socket, deed => {
      if (deed.kind === "answered") this.answers.get(deed.question)?.(deed.answer);
      else this.attempt(() => does(deed));
    });
    for (const news of this.early.splice(0)) this.tell(news);
  }

  tell(news: News): void {
    if (this.socket) this.socket.send(encode(news));
    else this.early.push(news);
  }

  /** Runs work whose errors fail the test. */
  attempt(work: () => void): void {
    try {
      work();
    } catch (error) {
      this.failed(error);
    }
  }

  readonly failed = (error: unknown): void => {
    this.tell({ kind: "failed", reason: error instanceof Error ? `${error.stack}` : String(error) });
  };

  ask<Reply>(by: string, details: object): Promise<Reply> {
    this.asked += 1;
    const number = this.asked;
    return new Promise(resolve => {
      this.answers.set(number, answer => resolve(answer as Reply));
      this.tell({ kind: "asked", question: { number, by, details: structuredClone(details) } });
    });
  }
}

export const outside = new Outside();
