import type { ShownPanel } from "../../core/chatGPT/shownPanel";
import { sleep } from "../../core/http/http";
import { SingleTask } from "../http/singleTask";

/** How long the panel has to stay as it is before that is told. */
const QUIET = 1_000;

/** Tells the service what the panel shows, when other hands than ChatGPT's have changed it. Each link has its own. */
export class PanelReports {
  /** Done when no report is on its way. */
  settled: Promise<void> = Promise.resolve();
  private isPaused = true;
  private isSending = false;
  /** What the service has been told, as JSON. */
  private known = "";
  private readonly quiet = new SingleTask();

  constructor(
    /** Something may have changed that the service doesn't know. */
    private isDue: boolean,
    private readonly shown: () => ShownPanel,
    private readonly send: (panel: ShownPanel) => Promise<void>,
  ) {}

  /** For the next link's: whether this one has left the service without news. */
  get isOwed(): boolean {
    return this.isDue || this.isSending;
  }

  changed(): void {
    this.isDue = true;
    if (this.isPaused) return;
    this.quiet.start(signal => sleep(QUIET, signal), { done: () => this.report(), failed: console.error });
  }

  /** Nothing goes out until `resume`, so that no older panel follows a newer one. */
  pause(): void {
    this.isPaused = true;
    this.quiet.cancel();
  }

  /** Also tries again a report that failed. */
  resume(): void {
    this.isPaused = false;
    if (this.isDue && !this.quiet.isUnderWay) this.changed();
  }

  /** The service learns it with an answer. */
  told(panel: ShownPanel): void {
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
        this.told(panel);
        if (this.isDue) this.changed();
      },
      () => {
        this.isSending = false;
        this.isDue = true;
      },
    );
  }
}
