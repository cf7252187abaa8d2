import { sleep } from "../../core/http/http";
import type { SquareHealth } from "../../core/squareSales/sale/squareHealth";
import { readSquareHealth } from "../../core/squareSales/squareRoutes";
import type { AppModel } from "../appModel";
import { stopwatch } from "../http/runtime";
import { SingleTask } from "../http/singleTask";
import { squareAccess } from "./squareAccess";

const EVERY = 900_000;
const LONG_AGO = Number.NEGATIVE_INFINITY;

/** Checks every 15 minutes whether the service's import of Square sales works. Pauses while the panel is hidden. */
export class SquareHealthWatch {
  /**
   * Latest status of the import of Square sales into Zoho Books. Null if it hasn't loaded yet, or if the service isn't
   * set up for the import.
   */
  latest: SquareHealth | null = null;
  private isWatching = false;
  private readAt = LONG_AGO;
  private readonly now = stopwatch();
  private readonly reading = new SingleTask();
  private readonly waiting = new SingleTask();

  constructor(private readonly app: Pick<AppModel, "notify" | "serviceAccess">) {}

  /** Starts checking regularly whether the import of Square sales works. Called when the panel appears on the screen. */
  shown(): void {
    this.isWatching = true;
    this.wait();
  }

  hidden(): void {
    this.isWatching = false;
    this.waiting.cancel();
  }

  /** Loads the status of the import of Square sales into Zoho Books, unless the panel is hidden. */
  read(): void {
    const access = squareAccess(this.app);
    if (!access || !this.isWatching) return;
    this.readAt = this.now();
    this.wait();
    this.reading.start(() => readSquareHealth(access.client, access.zoho.organizationID), {
      done: health => {
        this.latest = health;
        this.app.notify();
      },
      failed: () => {
        this.readAt = LONG_AGO; // Retry as soon as the panel opens again.
      },
    });
  }

  reset(): void {
    this.reading.cancel();
    this.latest = null;
    this.readAt = LONG_AGO;
  }

  private wait(): void {
    const left = this.readAt + EVERY - this.now();
    if (left <= 0) this.read();
    else this.waiting.start(signal => sleep(left, signal), { done: () => this.read(), failed: console.error });
  }
}
