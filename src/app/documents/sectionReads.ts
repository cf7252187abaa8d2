import { NamedTasks } from "../http/namedTasks";
import { stopwatch } from "../http/runtime";
import { RecordWatch } from "./recordWatch";

const RETRY = 15_000;
/** If a background read fails, no error is shown while the existing data is at most this many ms old. */
const UNSAID = 120_000;

export interface SectionReading {
  /** Returns the age in ms at which the data is read again. `isFirst` is true when the record was just selected. */
  readonly oldest: (isFirst: boolean) => number;
  readonly read: () => void;
}

interface Outcomes<Result> {
  readonly done: (result: Result) => void;
  readonly failed: (error: unknown) => void;
}

/** Keeps the data of one section, such as a quote's payment links, up to date while its record is selected. */
export class SectionReads {
  private readonly watch = new RecordWatch();
  private readonly reads = new NamedTasks();
  private readonly now = stopwatch();
  /** Names of the running reads whose progress the user can see. */
  private readonly awaited = new Set<string>();
  private readonly answered = new Map<string, number>();
  private readonly tried = new Map<string, number>();

  /**
   * Calls `read` whenever the data of the selected record is too old. `key` identifies the record, and null stops the
   * calls.
   */
  follow(key: string | null, name: string, { oldest, read }: SectionReading): void {
    this.watch.follow(key, isFirst => {
      if (this.isDue(name, oldest(isFirst))) read();
    });
  }

  /** Whether the data is at least `oldest` ms old and should be read now. */
  isDue(name: string, oldest: number): boolean {
    const isOld = this.since(this.answered, name) >= oldest && this.since(this.tried, name) >= Math.min(oldest, RETRY);
    return isOld && !this.isUnderWay(name);
  }

  isUnderWay(name: string): boolean {
    return this.reads.isUnderWay(name);
  }

  isAwaited(name: string): boolean {
    return this.isUnderWay(name) && this.awaited.has(name);
  }

  /** True while the data is being read for the first time, so that the height of its section is unknown. */
  isFirst(name: string): boolean {
    return this.isAwaited(name) && !this.answered.has(name);
  }

  /**
   * Starts a read, and cancels a running one with this name. A failed background read is reported only if the shown
   * data is old.
   */
  start<Result>(
    name: string,
    work: (signal: AbortSignal) => Promise<Result>,
    { done, failed }: Outcomes<Result>,
    isAwaited: boolean,
  ): void {
    const began = this.now();
    if (isAwaited || !this.tried.has(name)) this.awaited.add(name);
    this.tried.set(name, began);
    this.reads.start(name, work, {
      done: result => {
        this.awaited.delete(name);
        this.answered.set(name, began);
        done(result);
      },
      failed: error => {
        const wasAwaited = this.awaited.delete(name);
        if (wasAwaited || this.since(this.answered, name) > UNSAID) failed(error);
      },
    });
  }

  /** Marks the data as current, because another request has just returned it. */
  markAsRead(name: string): void {
    this.answered.set(name, this.now());
  }

  /** Cancels all reads and forgets when data was last read, so that everything is read again. */
  reset(): void {
    this.reads.cancelAll();
    this.watch.follow(null, () => {});
    for (const each of [this.awaited, this.answered, this.tried]) each.clear();
  }

  private since(times: ReadonlyMap<string, number>, name: string): number {
    return this.now() - (times.get(name) ?? Number.NEGATIVE_INFINITY);
  }
}
