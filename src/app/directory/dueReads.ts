import type { DirectoryRow } from "../../core/directory/directoryIndex";
import { sleep } from "../../core/http/http";
import { describe } from "../../core/values/errors";
import { ZohoFailure } from "../../core/zoho/zohoClient";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import { clock, stopwatch } from "../http/runtime";
import { SingleTask } from "../http/singleTask";
import type { ConnectionModel } from "../plandrel/connectionModel";
import type { DirectoryKind } from "./directoryKind";

/** In milliseconds. What is still missing by then has been deleted. */
const APPEARS_WITHIN = 5 * 60_000;

interface Due {
  readonly id: string;
  /** A read that began before this says nothing of the change. */
  readonly since: number;
  /** In how many milliseconds it can be read. */
  readonly wait: () => number;
}

interface Readers<Row> {
  /** As the list has it now. */
  readonly row: (id: string) => Row | null;
  /** Done once the pane isn't reading the record any more. */
  readonly paneRead: (id: string) => Promise<void>;
  readonly read: (row: Row) => void;
  readonly failed: (id: string, why: string) => void;
}

/**
 * Reads the records that the app has had made or changed in Zoho, selected or not. One that can't be read stays due, unless
 * it is gone.
 */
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

  /** It hasn't been read since its change, and may be too new to be found. */
  awaits(id: string): boolean {
    return this.due.some(due => due.id === id);
  }

  /** The change may be under way for so many milliseconds more. */
  add(ids: readonly string[], settlingTime = 0): void {
    const age = stopwatch();
    const since = clock.now() + settlingTime;
    const others = this.due.filter(({ id }) => !ids.includes(id));
    this.due = [...others, ...ids.map(id => ({ id, since, wait: () => settlingTime - age() }))];
    this.readAll();
  }

  /** The same for one. Done when it has been read, or will be tried again. */
  read(id: string): Promise<void> {
    this.add([id]);
    return this.reading.settled;
  }

  /** Also those that couldn't be read before, unless they are being read now. */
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
      // One that is still under way holds up none that can be read.
      for (const due of this.due.toSorted((one, other) => one.wait() - other.wait())) {
        const isRead = await this.readOne(due, { ...zoho, signal, now: clock.now });
        if (isRead) this.due = this.due.filter(other => other !== due);
      }
    };
    this.reading.start(read, { done: () => {}, failed: console.error });
  }

  /** One that can't be read holds up no other. */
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
    // What has taken its place meanwhile may be newer than this, as after a save, or older, as after a long sync.
    if (this.readers.row(id) !== before) return this.readOne(due, source);
    if (typeof read === "string") this.readers.failed(id, read);
    else this.readers.read(read);
    return typeof read !== "string" || isGone;
  }
}
