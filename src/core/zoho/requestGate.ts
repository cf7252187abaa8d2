import { checkCancellation } from "../http/http";
import { CancellationError } from "../values/errors";
import type { ZohoService } from "./plandrelZoho";
import { ZohoRequestsPaused } from "./zohoLimits";

/** Who waits for a request: nobody for a page of a list or a figure that is read again by itself. The last goes first. */
const URGENCIES = ["list", "figure", "asked", "write"] as const;
export type Urgency = (typeof URGENCIES)[number];

/**
 * In milliseconds: for how long a limit slows down what nobody waits for, or stops it where it is the day's. And how many slow
 * it down at most.
 */
const SLOWED_FOR = 10 * 60_000;
const MOST_SLOWING = 3;

/** A request is either handed over or withdrawn, never both. */
export class RequestHandoff {
  private state: "pending" | "sent" | "withdrawn" = "pending";

  get isSent(): boolean {
    return this.state === "sent";
  }

  /** False once it is withdrawn. */
  send(): boolean {
    if (this.state === "pending") this.state = "sent";
    return this.isSent;
  }

  /** False once it is sent. */
  withdraw(): boolean {
    if (this.state === "pending") this.state = "withdrawn";
    return !this.isSent;
  }
}

/** What decides whether a request still goes when its slot has come. */
export interface Admission {
  readonly signal?: AbortSignal | undefined;
  /** "asked" unless given. */
  readonly urgency?: Urgency | undefined;
  readonly handoff?: RequestHandoff | undefined;
  /** Whose daily allowance it takes from. */
  readonly service?: ZohoService | undefined;
}

interface Limit {
  /** Of the request that has met it. It stops what is no more urgent. */
  readonly urgency: Urgency;
  readonly until: number;
  /** Whose allowance for the day is used up. Null for a limit by the minute, which stops requests to all of them. */
  readonly dailyOf: ZohoService | null;
}

interface Waiter {
  readonly urgency: Urgency;
  /** Gives whether its request went. */
  readonly go: () => boolean;
}

/**
 * Lets requests go one at a time, an interval apart: the most urgent first, and equally urgent ones as they came. One that
 * somebody waits for waits for no page that went before it: the pages after it make up for that.
 */
export class RequestGate {
  private readonly waiters = new Set<Waiter>();
  private isServing = false;
  /** When the next request may go that somebody waits for, and when any other. */
  private slots = { awaited: Number.NEGATIVE_INFINITY, other: Number.NEGATIVE_INFINITY };
  /** Ends a wait for the other slot. */
  private hurry = () => {};
  private limits: readonly Limit[] = [];
  /** When the latest were met. */
  private limited: readonly number[] = [];

  constructor(
    private readonly interval: number,
    private readonly wait: (milliseconds: number) => Promise<void>,
    /** Monotonic: a computer whose time is set back must not wait for that long. */
    private readonly now: () => number,
  ) {}

  get waiting(): number {
    return this.waiters.size;
  }

  /** Never shortens a pause. */
  block(milliseconds: number, urgency: Urgency, dailyOf: ZohoService | null = null): void {
    const now = this.now();
    const limits: Limit[] = [{ urgency, until: now + milliseconds, dailyOf }];
    if (dailyOf) limits.push({ urgency: "figure", until: now + SLOWED_FOR, dailyOf });
    this.limits = [...this.limits.filter(({ until }) => until > now), ...limits];
    this.limited = [now, ...this.limited].slice(0, MOST_SLOWING);
  }

  /** It has answered, so there is a new day's allowance. */
  answered(service: ZohoService): void {
    this.limits = this.limits.filter(({ dailyOf }) => dailyOf !== service);
  }

  /**
   * Calls `handOver` in the step that admits the request, so that no pause, stop or withdrawal falls between the two.
   * A request that doesn't go uses no slot: the next one has it.
   */
  pass<Answer>(admission: Admission, handOver: () => Promise<Answer>): Promise<Answer> {
    const { signal, handoff, urgency = "asked" } = admission;
    return new Promise((resolve, reject) => {
      this.check(admission);
      const leave = () => {
        this.waiters.delete(waiter);
        reject(new CancellationError());
      };
      const go = () => {
        signal?.removeEventListener("abort", leave);
        try {
          this.check(admission);
          if (handoff?.send() === false) throw new CancellationError();
          resolve(handOver());
          return true;
        } catch (error) {
          reject(error);
          return false;
        }
      };
      const waiter = { urgency, go };
      signal?.addEventListener("abort", leave, { once: true });
      this.waiters.add(waiter);
      if (isAwaited(waiter)) this.hurry();
      if (!this.isServing) void this.serve();
    });
  }

  private check({ urgency = "asked", service, signal }: Admission): void {
    checkCancellation(signal);
    const now = this.now();
    const isMet = (limit: Limit) =>
      limit.until > now &&
      URGENCIES.indexOf(limit.urgency) >= URGENCIES.indexOf(urgency) &&
      (limit.dailyOf === null || limit.dailyOf === service);
    const met = this.limits.filter(isMet);
    if (met.length === 0) return;
    const { dailyOf } = met.find(limit => limit.dailyOf) ?? { dailyOf: null };
    throw new ZohoRequestsPaused(dailyOf, Math.max(...met.map(({ until }) => until - now)));
  }

  /** Those that come meanwhile are served too. */
  private async serve(): Promise<void> {
    this.isServing = true;
    for (let next = this.first; next; next = this.first) {
      const slot = isAwaited(next) ? this.slots.awaited : this.slots.other;
      if (slot > this.now() && !(await this.slotComes(slot - this.now(), next))) continue;
      const { first } = this;
      if (!first || isAwaited(first) !== isAwaited(next)) continue;
      this.waiters.delete(first);
      if (!first.go()) continue;
      const start = Math.max(this.now(), slot);
      if (isAwaited(first)) this.slots.awaited = start + this.interval;
      this.slots.other = Math.max(start, this.slots.other) + this.interval * (isAwaited(first) ? 1 : this.slowness);
    }
    this.isServing = false;
  }

  /** A limit is the whole company's. Others are at their lists too, and each leaves room for what somebody waits for. */
  private get slowness(): number {
    return 2 ** this.limited.filter(time => this.now() - time < SLOWED_FOR).length;
  }

  private get first(): Waiter | undefined {
    const waiters = [...this.waiters];
    const ofUrgency = (urgency: Urgency) => waiters.find(waiter => waiter.urgency === urgency);
    return URGENCIES.map(ofUrgency).findLast(Boolean);
  }

  /** False: somebody came who can't wait for it. */
  private async slotComes(milliseconds: number, waiter: Waiter): Promise<boolean> {
    const hurried = new Promise<boolean>(resolve => {
      this.hurry = isAwaited(waiter) ? () => {} : () => resolve(false);
    });
    return Promise.race([this.wait(milliseconds).then(() => true), hurried]);
  }
}

function isAwaited({ urgency }: Waiter): boolean {
  return urgency === "asked" || urgency === "write";
}
