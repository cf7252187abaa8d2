import { NamedTasks } from "../http/namedTasks";
import { stopwatch } from "../http/runtime";
import { RecordWatch } from "./recordWatch";

const RETRY = 15_000;
/** What was read longer ago than this isn't shown without a word that it can't be read again. */
const UNSAID = 120_000;

export interface SectionReading {
  /** How old what is shown may be by now, in milliseconds. `isFirst`: the record has just come into sight, or back. */
  readonly oldest: (isFirst: boolean) => number;
  readonly read: () => void;
}

interface Outcomes<Result> {
  readonly done: (result: Result) => void;
  readonly failed: (error: unknown) => void;
}

/**
 * What one section shows about the records that come into sight, by the name of what is read. It is read again for as long as
 * its record is there, and nobody notices but by what has changed.
 */
export class SectionReads {
  private readonly watch = new RecordWatch();
  private readonly reads = new NamedTasks();
  private readonly now = stopwatch();
  /** Somebody sees that these are being read. */
  private readonly awaited = new Set<string>();
  private readonly answered = new Map<string, number>();
  private readonly tried = new Map<string, number>();

  /** After every change of any model. Another key begins anew. Null while there is nothing to read about. */
  follow(key: string | null, name: string, { oldest, read }: SectionReading): void {
    this.watch.follow(key, isFirst => {
      if (this.isDue(name, oldest(isFirst))) read();
    });
  }

  /** What was read may not be older than that. */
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

  /** Nobody knows yet how much there will be to see. */
  isFirst(name: string): boolean {
    return this.isAwaited(name) && !this.answered.has(name);
  }

  /** Takes the place of the read before it. The failure of one that nobody awaits is kept quiet while it does no harm. */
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

  /** Something else has brought it just now. */
  learnt(name: string): void {
    this.answered.set(name, this.now());
  }

  /** What was read has been dropped. */
  reset(): void {
    this.reads.cancelAll();
    this.watch.follow(null, () => {});
    for (const each of [this.awaited, this.answered, this.tried]) each.clear();
  }

  private since(times: ReadonlyMap<string, number>, name: string): number {
    return this.now() - (times.get(name) ?? Number.NEGATIVE_INFINITY);
  }
}
