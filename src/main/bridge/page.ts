import type { FieldReport } from "../../core/bridge/fieldReport";
import { type Answered, DRAWN, IF_GONE, type PageMessage } from "../../core/bridge/pageBridge";
import { answerRequest, fieldReport, NO_FOCUS, runIntent } from "./dispatch";
import type { StatePush } from "./statePush";

/** The main process's connection to the page of one window. */
export class Page {
  private told = NO_FOCUS;
  private isUncovered = false;
  private received = 0;
  private sent = 0;
  private ifGone: readonly unknown[] = [];
  private onDrawn: (() => void) | null = null;

  constructor(
    private readonly push: StatePush,
    private readonly intents: object,
    private readonly requests: object = {},
    private readonly onDrag: (page: unknown) => void = () => {},
  ) {}

  /** What has the focus in the page, according to its latest report. */
  get focus(): FieldReport {
    return this.isUncovered ? { ...this.told, modal: false } : this.told;
  }

  receive(message: PageMessage): void {
    switch (message.kind) {
      case "intent":
        if (message.name === IF_GONE) {
          this.ifGone = message.args;
          break;
        }
        if (message.name === DRAWN) {
          const { onDrawn } = this;
          this.onDrawn = null;
          onDrawn?.();
          break;
        }
        this.received += 1;
        if (runIntent(this.intents, message.name, message.args)) this.push.schedule();
        break;
      case "field":
        this.told = fieldReport(message.report) ?? this.told;
        break;
      case "ready":
        this.finishTyped();
        this.received = 0;
        this.push.sendAll();
        break;
      case "behind":
        this.push.send();
        break;
      case "drag":
        this.onDrag(message.page);
        break;
    }
  }

  /** Calls back once, when the page has drawn the next state. Null cancels the callback. */
  whenDrawn(callback: (() => void) | null): void {
    this.onDrawn = callback;
  }

  /**
   * Treats the page's sheet as closed until the next state is drawn. Until then, the page still reports the sheet as
   * open.
   */
  uncover(): void {
    this.told = { ...this.told, modal: false };
    this.isUncovered = true;
    this.whenDrawn(() => {
      this.isUncovered = false;
    });
  }

  /** Saves what the user is still typing in a field, by running the intents that the page has registered for this case. */
  finishTyped(): void {
    const intents = this.ifGone;
    this.ifGone = [];
    for (const intent of intents) if (Array.isArray(intent)) runIntent(this.intents, intent[0], intent.slice(1));
  }

  /** Answers a request, then sends the new state, even if the request has failed. */
  answer(name: unknown, args: readonly unknown[]): Promise<unknown> {
    return answerRequest(this.requests, name, args).finally(() => this.push.schedule());
  }

  answering<State extends object>(state: State): State & Answered {
    this.sent += 1;
    return { ...state, answered: this.received, sent: this.sent, ...(this.onDrawn && { isAwaited: true }) };
  }
}
