import { checkCancellation } from "../http/http";
import { CancellationError } from "../values/errors";
import type { ZohoService } from "./plandrelZoho";
import { ZohoRequestsPaused } from "./zohoLimits";

/**
 * Priorities of requests, lowest first. "list" and "figure" are for background requests, such as for a whole list or
 * for an item's stock.
 */
const URGENCIES = ["list", "figure", "asked", "write"] as const;
export type Urgency = (typeof URGENCIES)[number];

/**
 * Ms for which background requests are slowed down after Zoho has reported a limit. Their pause doubles up to
 * `MOST_SLOWING` times.
 */
const SLOWED_FOR = 10 * 60_000;
const MOST_SLOWING = 3;

/** Makes sure that a request is either sent or withdrawn, never both. */
export class RequestHandoff {
  private state: "pending" | "sent" | "withdrawn" = "pending";

  get isSent(): boolean {
    return this.state === "sent";
  }

  /** Marks the request as sent. Returns false if it was already withdrawn. */
  send(): boolean {
    if (this.state === "pending") this.state = "sent";
    return this.isSent;
  }

  /** Marks the request as withdrawn. Returns false if it was already sent. */
  withdraw(): boolean {
    if (this.state === "pending") this.state = "withdrawn";
    return !this.isSent;
  }
}

/** Conditions that are checked right before a waiting request is sent. */
export interface Admission {
  readonly signal?: AbortSignal | undefined;
  /** Priority of the request. Default: "asked", for a read request whose response the user waits for. */
  readonly urgency?: Urgency | undefined;
  readonly handoff?: RequestHandoff | undefined;
  /** Zoho service whose daily limit applies to the request. */
  readonly service?: ZohoService | undefined;
}

interface Limit {
  /** While this limit of Zoho applies, requests with this urgency or a lower one aren't sent. */
  readonly urgency: Urgency;
  readonly until: number;
  /** Zoho service whose daily limit is used up. Null for a limit per minute, which applies to all services. */
  readonly dailyOf: ZohoService | null;
}

interface Waiter {
  readonly urgency: Urgency;
  /** Sends the request. Returns false if it was cancelled or stopped by a limit. */
  readonly go: () => boolean;
}

/** Sends requests to Zoho with a pause between them, most urgent first. */
export class RequestGate {
  private readonly waiters = new Set<Waiter>();
  private isServing = false;
  /** Earliest times for the next request: `awaited` if the user waits for it, `other` if it is a background request. */
  private slots = { awaited: Number.NEGATIVE_INFINITY, other: Number.NEGATIVE_INFINITY };
  /** Ends the current pause if a more urgent request arrives. */
  private hurry = () => {};
  private limits: readonly Limit[] = [];
  /** Times at which Zoho last reported that it had received too many requests. */
  private limited: readonly number[] = [];

  constructor(
    private readonly interval: number,
    private readonly wait: (milliseconds: number) => Promise<void>,
    /** Monotonic clock, because setting back the computer's time must not cause a long wait. */
    private readonly now: () => number,
  ) {}

  get waiting(): number {
    return this.waiters.size;
  }

  /** Pauses requests after Zoho has reported a limit. Never shortens an existing pause. */
  block(milliseconds: number, urgency: Urgency, dailyOf: ZohoService | null = null): void {
    const now = this.now();
    const limits: Limit[] = [{ urgency, until: now + milliseconds, dailyOf }];
    if (dailyOf) limits.push({ urgency: "figure", until: now + SLOWED_FOR, dailyOf });
    this.limits = [...this.limits.filter(({ until }) => until > now), ...limits];
    this.limited = [now, ...this.limited].slice(0, MOST_SLOWING);
  }

  /**
   * Allows requests to a Zoho service again that were stopped by its daily limit. Called when the service has responded
   * normally.
   */
  answered(service: ZohoService): void {
    this.limits = this.limits.filter(({ dailyOf }) => dailyOf !== service);
  }

  /**
   * Calls `handOver` to send a request as soon as its turn has come. Checks limits and cancellation right before the
   * call.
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

  /** Sends all waiting requests, including new ones that arrive meanwhile. */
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

  /**
   * Factor for the pause between background requests. Doubles when Zoho reports too many requests, and falls again
   * after some minutes.
   */
  private get slowness(): number {
    return 2 ** this.limited.filter(time => this.now() - time < SLOWED_FOR).length;
  }

  private get first(): Waiter | undefined {
    const waiters = [...this.waiters];
    const ofUrgency = (urgency: Urgency) => waiters.find(waiter => waiter.urgency === urgency);
    return URGENCIES.map(ofUrgency).findLast(Boolean);
  }

  /** Waits until the next request may be sent. Returns false if a more urgent request arrives first. */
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
