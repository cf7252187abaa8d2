import type { PageMessage } from "../../core/bridge/pageBridge";
import { answerRequest, fieldReport, NO_FOCUS, runIntent } from "./dispatch";
import type { StatePush } from "./statePush";

/** The main process's end of one window's page. */
export class Page {
  /** What has the focus there, as the page last told. */
  focus = NO_FOCUS;

  constructor(
    private readonly push: StatePush,
    private readonly intents: object,
    private readonly requests: object = {},
  ) {}

  receive(message: PageMessage): void {
    switch (message.kind) {
      case "intent":
        if (runIntent(this.intents, message.name, message.args)) this.push.schedule();
        break;
      case "field":
        this.focus = fieldReport(message.report) ?? this.focus;
        break;
      case "ready":
        this.push.sendAll();
        break;
      case "drag": // There is no quote picture yet.
        break;
    }
  }

  answer(name: unknown, args: readonly unknown[]): Promise<unknown> {
    return answerRequest(this.requests, name, args);
  }
}
