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
  /** Null until it has one. */
  outcome: Outcome | null;
}

/** ChatGPT's latest requests. One that comes again is answered, and never done again. */
export class RequestMemory {
  private readonly requests = new Map<string, Request>();

  /** Null: the request is new, is remembered from now on, and can be done. Otherwise gives the answer to it. */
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

  /** The oldest come first. */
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
