import { stopwatch } from "../http/runtime";
import type { Outcome } from "./commandRun";

const KEPT_FOR = 600_000;
const MOST = 500;

const REPEATED = "Tessan already did this request, so it wasn't done again.";
const UNCONFIRMED =
  "Tessan took this request before and never confirmed it, so it wasn't run again. Read the screen to see what it did.";
const REFUSED_BEFORE = "This request came before and Tessan didn't do it then, so it wasn't tried again.";
const FULL =
  "Tessan is keeping its most recent changes for ten minutes so that none runs twice, and has no room for another yet. Nothing changed; ask again in a few minutes.";

interface Request {
  readonly age: () => number;
  /** Null while the request is running, and if it failed unexpectedly. */
  outcome: Outcome | null;
}

/** Remembers ChatGPT's latest requests, so that a repeated request isn't run twice. */
export class RequestMemory {
  private readonly requests = new Map<string, Request>();

  /**
   * Registers a request and returns null if it may run. If it may not, returns the reason for ChatGPT, for example that
   * the request was repeated.
   */
  begin(request: string): Outcome | null {
    this.forgetOld();
    const known = this.requests.get(request);
    if (known) return repeated(known.outcome);
    if (this.requests.size >= MOST) return { ok: false, note: FULL };
    this.requests.set(request, { age: stopwatch(), outcome: null });
    return null;
  }

  finish(request: string, outcome: Outcome): void {
    const known = this.requests.get(request);
    if (known) known.outcome = outcome;
  }

  /** Deletes expired requests. Stops at the first one that hasn't expired, because the requests are sorted by age. */
  private forgetOld(): void {
    for (const [request, { age }] of this.requests) {
      if (age() <= KEPT_FOR) return;
      this.requests.delete(request);
    }
  }
}

function repeated(outcome: Outcome | null): Outcome {
  if (!outcome) return { ok: false, note: UNCONFIRMED };
  if (outcome.ok) return { ok: true, note: REPEATED };
  return { ok: false, note: outcome.note ? `${REFUSED_BEFORE} ${outcome.note}` : REFUSED_BEFORE };
}
