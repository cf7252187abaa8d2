import type { ShownPanel } from "../../core/chatGPT/shownPanel";
import { sleep } from "../../core/http/http";
import { SingleTask } from "../http/singleTask";

/** Ms to wait after the latest change before the panel's state is sent. */
const QUIET = 1_000;

/**
 * Sends the panel's state to the service when it changes without a command from ChatGPT. Each link to the service has
 * its own instance.
 */
export class PanelReports {
  /** Resolves when no report is being sent. */
  settled: Promise<void> = Promise.resolve();
  private isPaused = true;
  private isSending = false;
  /** Panel state that was last sent to the service, as JSON. */
  private known = "";
  private readonly quiet = new SingleTask();

  constructor(
    /** True if there may be changes that the service hasn't received yet. */
    private isDue: boolean,
    private readonly shown: () => ShownPanel,
    private readonly send: (panel: ShownPanel) => Promise<void>,
  ) {}

  /**
   * True if the service may not have received the latest changes of the panel. They are sent again after the app has
   * reconnected to the service.
   */
  get hasUnsentChanges(): boolean {
    return this.isDue || this.isSending;
  }

  changed(): void {
    this.isDue = true;
    if (this.isPaused) return;
    this.quiet.start(signal => sleep(QUIET, signal), { done: () => this.report(), failed: console.error });
  }

  /** Sends nothing until `resume` is called, so that an old state can't arrive after a newer one. */
  pause(): void {
    this.isPaused = true;
    this.quiet.cancel();
  }

  /** Allows sending again after `pause`, and sends changes that the service hasn't received yet. */
  resume(): void {
    this.isPaused = false;
    if (this.isDue && !this.quiet.isUnderWay) this.changed();
  }

  /** Stores the panel's state that was last sent to the service, so that it isn't sent twice. */
  markSent(panel: ShownPanel): void {
    this.known = JSON.stringify(panel);
  }

  private report(): void {
    if (this.isSending) return;
    this.isDue = false;
    const panel = this.shown();
    if (JSON.stringify(panel) === this.known) return;
    this.isSending = true;
    this.settled = this.send(panel).then(
      () => {
        this.isSending = false;
        this.markSent(panel);
        if (this.isDue) this.changed();
      },
      () => {
        this.isSending = false;
        this.isDue = true;
      },
    );
  }
}
