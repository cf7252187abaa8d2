import type { DirectoryRow } from "../../core/directory/directoryIndex";
import { sleep } from "../../core/http/http";
import { describe } from "../../core/values/errors";
import { ZohoFailure } from "../../core/zoho/zohoClient";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import { clock, stopwatch } from "../http/runtime";
import { SingleTask } from "../http/singleTask";
import type { ConnectionModel } from "../plandrel/connectionModel";
import type { DirectoryKind } from "./directoryKind";

/** If Zoho can't find a record this many ms after a change, the record has been deleted. */
const APPEARS_WITHIN = 5 * 60_000;

interface Due {
  readonly id: string;
  /** Time at which Zoho should have finished the change. A read that started earlier may lack the change. */
  readonly since: number;
  /** Returns the ms until the record can be read. */
  readonly wait: () => number;
}

interface Readers<Row> {
  /** Finds the record in the list. Null if the list lacks it. */
  readonly row: (id: string) => Row | null;
  /** Resolves once the detail pane has finished reading the record. */
  readonly paneRead: (id: string) => Promise<void>;
  readonly read: (row: Row) => void;
  readonly failed: (id: string, why: string) => void;
}

/** Reads records again that may have changed in Zoho. If a read fails, it is retried later. */
export class DueReads<Row extends DirectoryRow> {
  private due: readonly Due[] = [];
  private readonly reading = new SingleTask();

  constructor(
    private readonly kind: DirectoryKind<Row>,
    private readonly connection: ConnectionModel,
    private readonly readers: Readers<Row>,
  ) {}

  get isReading(): boolean {
    return this.reading.isUnderWay;
  }

  get count(): number {
    return this.due.length;
  }

  /**
   * True if the record still has to be read again, for example because the app has just created it. Zoho may not find a
   * new record at first.
   */
  awaits(id: string): boolean {
    return this.due.some(due => due.id === id);
  }

  /** Reads these records from Zoho again after `settlingTime` ms, which Zoho may need to finish a change. */
  add(ids: readonly string[], settlingTime = 0): void {
    const age = stopwatch();
    const since = clock.now() + settlingTime;
    const others = this.due.filter(({ id }) => !ids.includes(id));
    this.due = [...others, ...ids.map(id => ({ id, since, wait: () => settlingTime - age() }))];
    this.readAll();
  }

  /** Reads the record again. Resolves even if that fails, because the read is retried later. */
  read(id: string): Promise<void> {
    this.add([id]);
    return this.reading.settled;
  }

  /** Retries the records that couldn't be read, unless a read is running. */
  tryAgain(): void {
    if (!this.isReading) this.readAll();
  }

  reset(): void {
    this.reading.cancel();
    this.due = [];
  }

  private readAll(): void {
    const { zoho } = this.connection;
    if (!zoho || this.due.length === 0) return;
    const read = async (signal: AbortSignal) => {
      // Unfinished changes come last, so that they don't delay records that can be read already.
      for (const due of this.due.toSorted((one, other) => one.wait() - other.wait())) {
        const isRead = await this.readOne(due, { ...zoho, signal, now: clock.now });
        if (isRead) this.due = this.due.filter(other => other !== due);
      }
    };
    this.reading.start(read, { done: () => {}, failed: console.error });
  }

  /**
   * Reads one record. Returns false if it must be read again later. A failed read doesn't throw, so that the next
   * record is read too.
   */
  private async readOne(due: Due, source: ZohoSource): Promise<boolean> {
    const { id, since, wait } = due;
    await sleep(Math.max(wait(), 0), source.signal);
    await this.readers.paneRead(id);
    const before = this.readers.row(id);
    if (before?.isDetail && before.fetchedAt > since) {
      this.readers.read(before);
      return true;
    }
    let isGone = false;
    const read = await this.kind.readDetail(source, id).catch((error: unknown) => {
      isGone = error instanceof ZohoFailure && error.isMissing && clock.now() - since > APPEARS_WITHIN;
      return describe(error);
    });
    if (source.signal.aborted) return false;
    // The record was replaced here during the read, by something that may be newer or older. Only another read can
    // tell.
    if (this.readers.row(id) !== before) return this.readOne(due, source);
    if (typeof read === "string") this.readers.failed(id, read);
    else this.readers.read(read);
    return typeof read !== "string" || isGone;
  }
}
