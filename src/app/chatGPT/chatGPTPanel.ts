import type { ChatGPTCommand } from "../../core/chatGPT/chatGPTCommand";
import type { CommandAnswer, ShownPanel } from "../../core/chatGPT/shownPanel";
import { sleep } from "../../core/http/http";
import type { AppModel } from "../appModel";
import { DONE, type Outcome, refused, TOO_LATE } from "./commandRun";
import { type PanelScreen, panelCover } from "./panelCover";
import { changeQuote } from "./quoteChanges";
import { RecordHandles } from "./recordHandles";
import { show } from "./showing";
import { shownPanel } from "./shownPanel";

/** Ms between checks whether the user is still typing. */
const LOOK_AGAIN = 100;
const CANT_SEARCH =
  "Tessan can't search yet: it isn't connected to Zoho, or has no organization chosen. Ask the person to connect Zoho in Tessan's Settings, or to try the demo.";

/** Runs ChatGPT's commands in the panel. A command has the same effect as the panel's buttons. */
export class ChatGPTPanel {
  private readonly handles = new RecordHandles();

  constructor(
    private readonly app: AppModel,
    private readonly screen: PanelScreen,
  ) {}

  get shown(): ShownPanel {
    return shownPanel(this.app, this.handles, this.screen);
  }

  /** Waits until the user stops typing before it runs the command. Otherwise letters could end up in the wrong field. */
  async run(command: ChatGPTCommand, signal: AbortSignal): Promise<CommandAnswer> {
    while (command.kind !== "state" && this.screen.isPanelUnderHands && !signal.aborted) await sleep(LOOK_AGAIN);
    const outcome = await this.outcome(command, signal);
    return { ...outcome, state: this.shown };
  }

  private outcome(command: ChatGPTCommand, signal: AbortSignal): Outcome | Promise<Outcome> {
    const { app, screen, handles } = this;
    if (command.kind === "state") return DONE;
    if (signal.aborted) return refused(TOO_LATE);
    const cover = panelCover(app, screen);
    if (cover !== null) {
      return refused(
        `${cover} is open in Tessan, so nothing was changed. Ask the person to finish or close it, then try again.`,
      );
    }
    if (!app.connection.canSearch) return refused(CANT_SEARCH);
    const run = { app, screen, handles, signal };
    return command.kind === "show" ? show(run, command) : changeQuote(run, command);
  }
}
