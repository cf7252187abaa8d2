import { checkCancellation } from "../http/http";
import { CancellationError, TessanError } from "../values/errors";

export class ZohoRequestsPaused extends TessanError {
  override name = "ZohoRequestsPaused";

  constructor() {
    super(
      "message",
      "Zoho has limited requests. Wait a minute before refreshing. A daily limit requires waiting for Zoho's quota to reset.",
    );
  }
}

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
  /** Nobody asked for it, or waits for it. */
  readonly background?: boolean | undefined;
  readonly handoff?: RequestHandoff | undefined;
}

/** Gives whether its request went. */
type Waiter = () => boolean;

/** Lets requests go one at a time, an interval apart, in the order in which they came. */
export class RequestGate {
  private readonly waiters = new Set<Waiter>();
  private isServing = false;
  private lastStart = Number.NEGATIVE_INFINITY;
  private blockedUntil = Number.NEGATIVE_INFINITY;
  private backgroundUntil = Number.NEGATIVE_INFINITY;

  constructor(
    private readonly interval: number,
    private readonly wait: (milliseconds: number) => Promise<void>,
    /** Monotonic: a computer whose time is set back must not wait for that long. */
    private readonly now: () => number,
  ) {}

  get waiting(): number {
    return this.waiters.size;
  }

  paused(background = false): boolean {
    return this.now() < Math.max(this.blockedUntil, background ? this.backgroundUntil : this.blockedUntil);
  }

  /** Never shortens a pause. */
  block(seconds: number, background: boolean): void {
    const until = this.now() + seconds * 1_000;
    if (background) this.backgroundUntil = Math.max(this.backgroundUntil, until);
    else this.blockedUntil = Math.max(this.blockedUntil, until);
  }

  /**
   * Calls `handOver` in the step that admits the request, so that no pause, stop or withdrawal falls between the two.
   * A request that doesn't go uses no slot: the next one has it.
   */
  pass<Answer>(admission: Admission, handOver: () => Promise<Answer>): Promise<Answer> {
    const { signal, handoff } = admission;
    return new Promise((resolve, reject) => {
      this.check(admission);
      const leave = () => {
        this.waiters.delete(waiter);
        reject(new CancellationError());
      };
      const waiter: Waiter = () => {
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
      signal?.addEventListener("abort", leave, { once: true });
      this.waiters.add(waiter);
      if (!this.isServing) void this.serve();
    });
  }

  private check({ signal, background }: Admission): void {
    checkCancellation(signal);
    if (this.paused(background)) throw new ZohoRequestsPaused();
  }

  /** Those that come meanwhile are served too. */
  private async serve(): Promise<void> {
    this.isServing = true;
    for (const waiter of this.waiters) {
      const slot = this.lastStart + this.interval;
      if (slot > this.now()) await this.wait(slot - this.now());
      if (this.waiters.delete(waiter) && waiter()) this.lastStart = Math.max(this.now(), slot);
    }
    this.isServing = false;
  }
}
