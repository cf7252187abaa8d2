import type { DirectoryRow } from "../../core/directory/directoryIndex";
import { sleep } from "../../core/http/http";
import { isAccessDenied } from "../../core/zoho/accessDenied";
import { ZohoFailure } from "../../core/zoho/zohoClient";
import { refreshProblem, ZohoRequestsPaused } from "../../core/zoho/zohoLimits";
import { clock, isWithin } from "../http/runtime";
import { SingleTask } from "../http/singleTask";
import type { ConnectionModel } from "../plandrel/connectionModel";
import type { DirectoryKind } from "./directoryKind";

/**
 * Delay in ms before the selected record is read. Stepping quickly through the results then doesn't send a request for
 * every record.
 */
const DELAY = 250;
const RECENT_FOR = 30_000;

/** Reads the selected record from Zoho with all details. Zoho's list contains only some of them. */
export class DetailRead<Row extends DirectoryRow> {
  /** Error message of the last read. While set, the data shown may be outdated. */
  error: string | null = null;
  isDenied = false;
  /** True after a refresh that the user asked for has succeeded. */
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

  /** Reads the record, unless a read is already running or the last one is less than `recent` ms old. */
  readIfDue(row: Row, recent = RECENT_FOR): void {
    const isRecent = row.isDetail && isWithin(row.fetchedAt, recent);
    if (!isRecent && !this.isRefreshing) this.read(row, { delay: DELAY });
  }

  read({ id }: Row, { delay = 0, isAsked = false } = {}): void {
    const { zoho } = this.connection;
    if (!zoho) return;
    if (isAsked) this.reset();
    else this.cancel(); // Keeps the error message on screen during an automatic retry.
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
        const isSaid = this.error !== null && !isAsked && error instanceof ZohoRequestsPaused; // An automatic retry that Zoho's request limit stopped doesn't replace the first error message.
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

  /** Cancels the read and clears its error message, for example when another record is selected. */
  reset(): void {
    this.cancel();
    this.error = null;
    this.isDenied = false;
  }
}
