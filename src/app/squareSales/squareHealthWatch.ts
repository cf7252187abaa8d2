import { sleep } from "../../core/http/http";
import type { SquareHealth } from "../../core/squareSales/sale/squareHealth";
import { readSquareHealth } from "../../core/squareSales/squareRoutes";
import type { AppModel } from "../appModel";
import { stopwatch } from "../http/runtime";
import { SingleTask } from "../http/singleTask";
import { squareAccess } from "./squareAccess";

const EVERY = 900_000;
const LONG_AGO = Number.NEGATIVE_INFINITY;

/** How the service gets on with Square's sales. It is asked only while the panel is on the screen. */
export class SquareHealthWatch {
  /** The last that could be read. */
  latest: SquareHealth | null = null;
  private isWatching = false;
  private readAt = LONG_AGO;
  private readonly now = stopwatch();
  private readonly reading = new SingleTask();
  private readonly waiting = new SingleTask();

  constructor(private readonly app: Pick<AppModel, "notify" | "serviceAccess">) {}

  /** The panel is on the screen. */
  shown(): void {
    this.isWatching = true;
    this.wait();
  }

  hidden(): void {
    this.isWatching = false;
    this.waiting.cancel();
  }

  /** Now, if anybody looks. */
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
        this.readAt = LONG_AGO; // The next time that the panel opens it is read at once.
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
