import type { ShownPanel } from "../../core/chatGPT/shownPanel";
import { sleep } from "../../core/http/http";
import { SingleTask } from "../http/singleTask";

/** Ms without further changes before the panel's state is sent. */
const QUIET = 1_000;

/**
 * Sends the panel's state to the service after changes that ChatGPT didn't make. A new link to the service gets a new
 * instance.
 */
export class PanelReports {
  /** Resolves when no report is being sent. */
  settled: Promise<void> = Promise.resolve();
  private isPaused = true;
  private isSending = false;
  /** Panel state that the service has, as JSON. */
  private known = "";
  private readonly quiet = new SingleTask();

  constructor(
    /** True if the service may lack the latest changes. */
    private isDue: boolean,
    private readonly shown: () => ShownPanel,
    private readonly send: (panel: ShownPanel) => Promise<void>,
  ) {}

  /** True if the service lacks the latest changes, so that the next link has to send them. */
  get hasUnsentChanges(): boolean {
    return this.isDue || this.isSending;
  }

  changed(): void {
    this.isDue = true;
    if (this.isPaused) return;
    this.quiet.start(signal => sleep(QUIET, signal), { done: () => this.report(), failed: console.error });
  }

  /** Sends nothing until `resume`, so that an old state can't arrive after a newer one. */
  pause(): void {
    this.isPaused = true;
    this.quiet.cancel();
  }

  /** Sends reports again, including a failed one. */
  resume(): void {
    this.isPaused = false;
    if (this.isDue && !this.quiet.isUnderWay) this.changed();
  }

  /**
   * Records that the service has this state, so that it isn't sent again. The result of a command includes the state
   * too.
   */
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
