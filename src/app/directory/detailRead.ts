import type { DirectoryRow } from "../../core/directory/directoryIndex";
import { sleep } from "../../core/http/http";
import { isAccessDenied } from "../../core/zoho/accessDenied";
import { ZohoFailure } from "../../core/zoho/zohoClient";
import { refreshProblem, ZohoRequestsPaused } from "../../core/zoho/zohoLimits";
import { clock, isWithin } from "../http/runtime";
import { SingleTask } from "../http/singleTask";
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
  /** It has been read because somebody asked for that. */
  isRenewed = false;
  private readonly reading = new SingleTask();

  constructor(
    private readonly kind: DirectoryKind<Row>,
    private readonly connection: ConnectionModel,
    private readonly onRead: (row: Row) => void,
    private readonly notify: () => void,
    private readonly onMissing: (id: string) => void,
  ) {}

  get isRefreshing(): boolean {
    return this.reading.isUnderWay;
  }

  get settled(): Promise<void> {
    return this.reading.settled;
  }

  /** Leaves alone what was read a moment ago, or is being read. */
  readIfDue(row: Row, recent = RECENT_FOR): void {
    const isRecent = row.isDetail && isWithin(row.fetchedAt, recent);
    if (!isRecent && !this.isRefreshing) this.read(row, { delay: DELAY });
  }

  read({ id }: Row, { delay = 0, isAsked = false } = {}): void {
    const { zoho } = this.connection;
    if (!zoho) return;
    if (isAsked) this.reset();
    else this.cancel(); // What went wrong stays said while it is tried again by itself.
    const read = async (signal: AbortSignal) => {
      await sleep(delay, signal);
      return this.kind.readDetail({ ...zoho, signal, now: clock.now }, id);
    };
    this.reading.start(read, {
      done: row => {
        this.reset();
        this.isRenewed = isAsked;
        this.onRead(row);
        this.notify();
      },
      failed: error => {
        const isSaid = this.error !== null && !isAsked && error instanceof ZohoRequestsPaused; // In other words.
        if (!isSaid) this.error = `Could not refresh. ${refreshProblem(error)}`;
        this.isDenied = isAccessDenied(error);
        if (error instanceof ZohoFailure && error.isMissing) this.onMissing(id);
        this.notify();
      },
    });
    this.notify();
  }

  cancel(): void {
    this.reading.cancel();
    this.isRenewed = false;
  }

  /** For another record. */
  reset(): void {
    this.cancel();
    this.error = null;
    this.isDenied = false;
  }
}
