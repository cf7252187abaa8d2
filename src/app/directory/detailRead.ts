import type { DirectoryRow } from "../../core/directory/directoryIndex";
import { checkCancellation, sleep } from "../../core/http/http";
import { describe } from "../../core/values/errors";
import { isAccessDenied } from "../../core/zoho/accessDenied";
import { clock, isWithin, Task } from "../http/runtime";
import type { ConnectionModel } from "../plandrel/connectionModel";
import type { DirectoryKind } from "./directoryKind";

/** Whoever types or steps through the list passes many records that nobody wants read. */
const DELAY = 250;
const RECENT_FOR = 30_000;

/** Reads the selected record again, with all that a row of the list hasn't. */
export class DetailRead<Row extends DirectoryRow> {
  /** Why what is shown may be old. */
  error: string | null = null;
  isDenied = false;
  /** One that was cancelled is no longer this, and keeps nothing. */
  private task: Task | null = null;

  constructor(
    private readonly kind: DirectoryKind<Row>,
    private readonly connection: ConnectionModel,
    private readonly onRead: (row: Row) => void,
    private readonly notify: () => void,
  ) {}

  get isRefreshing(): boolean {
    return this.task !== null;
  }

  /** Leaves alone what was read a moment ago, or is being read. */
  readIfDue(row: Row): void {
    const isRecent = row.isDetail && isWithin(row.fetchedAt, RECENT_FOR);
    if (!isRecent && !this.isRefreshing) this.read(row, DELAY);
  }

  read({ id }: Row, delay = 0): void {
    const { zoho } = this.connection;
    if (!zoho) return;
    this.reset();
    this.task = new Task(async signal => {
      try {
        await sleep(delay, signal);
        const row = await this.kind.readDetail({ ...zoho, signal, now: clock.now }, id);
        checkCancellation(signal);
        this.onRead(row);
      } catch (error) {
        if (signal.aborted) return;
        this.error = `Could not refresh. ${describe(error)}`;
        this.isDenied = isAccessDenied(error);
      }
      this.task = null;
      this.notify();
    });
    this.notify();
  }

  cancel(): void {
    this.task?.cancel();
    this.task = null;
  }

  /** For another record. */
  reset(): void {
    this.cancel();
    this.error = null;
    this.isDenied = false;
  }
}
