import { checkCancellation, sleep } from "../../core/http/http";
import { KnownInCRM } from "../../core/newCustomers/crmConversion";
import { type NewCustomerQuoteProgress, notHappened, STEPS } from "../../core/newCustomers/newCustomer";
import type { QuoteUndoState } from "../../core/quote/quoteUndoState";
import { TessanError } from "../../core/values/errors";
import { CRMRequestError, isUndone } from "../../core/zoho/crmRequestError";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import { clock, isWithin } from "../http/runtime";
import type { ZohoAccess } from "../plandrel/connectionModel";
import type { QuoteModel } from "../quote/quoteModel";
import { withProgress } from "./attempts";
import { NeedsPerson } from "./wayOut";

const ENDING = "Tessan was about to close, so it stopped here.";
const UNSEEN = "Tessan doesn't find it in Zoho. Finish the customer there, then put them on this quote.";
const MAY_LAND = "Zoho CRM may still get this step, so it isn't sent again for half a minute.";

/** One write follows the other in seconds. After longer the computer may have slept, and a colleague gone on. In milliseconds. */
const A_MOMENT = 15_000;

/** A virus scanner may have the new file for longer than the storage waits. In milliseconds. */
const RELEASED_AFTER = 500;

type Progress = NewCustomerQuoteProgress;

/** Something that Zoho is to have once. */
export interface Step<Result> {
  readonly title: string;
  /** What it has of it already, whoever has made that. */
  find(): Promise<Result | null>;
  make(): Promise<Result>;
  landed(result: Result): Partial<Progress>;
  /** What is noted with the step before it is sent. */
  readonly beside?: Partial<Progress>;
}

export interface StepEvents {
  /** Gets the title of each step as it begins. */
  onStep(title: string): void;
  /** The app is about to end. */
  isEnding(): boolean;
}

/**
 * Has Zoho make what it doesn't have of a new customer. Whatever it may have is looked for first: after a write without an
 * answer, and where somebody may have gone on by hand. No write goes before the one before it is settled on the disk.
 */
export class ZohoSteps {
  readonly source: ZohoSource;
  /** Zoho may have more than is known here, however short ago that was made. */
  private mayHaveMore = false;
  /** When this run last had something made, or began with nobody. Null while it only goes on with what was there. */
  private madeAt: number | null;

  constructor(
    private readonly quote: QuoteModel,
    private readonly zoho: ZohoAccess,
    signal: AbortSignal,
    private readonly events: StepEvents,
  ) {
    this.source = { ...zoho, signal, now: clock.now };
    this.madeAt = quote.newCustomer.isStarted || quote.newCustomer.attempts.wasTried ? null : clock.now();
  }

  /** Zoho has nothing yet in what was made a moment ago. In all else somebody may have gone on, here or elsewhere. */
  get isFresh(): boolean {
    return this.madeAt !== null && isWithin(this.madeAt, A_MOMENT);
  }

  /** Gives what Zoho has of it, and has it made only if that is nothing. */
  async reach<Result>(step: Step<Result>): Promise<Result> {
    const { title } = step;
    const isInDoubt = this.pendingStep === title;
    const mustKnow = isInDoubt || title === STEPS.customer; // Books may import one account twice.
    const before = isInDoubt || this.mayHaveMore || !this.isFresh ? await this.lookFor(step, mustKnow) : null;
    if (before) return before;
    if (isInDoubt) await this.giveUp(title);
    try {
      const made = await this.write(step);
      if (title !== STEPS.deal) this.mayHaveMore = this.agreed === "match"; // A new lead or account has nothing yet.
      return made;
    } catch (error) {
      const after = mayBeThere(title, error) ? await this.lookFor(step, false) : null;
      if (!after) throw error;
      return after;
    }
  }

  /**
   * The step is on the disk as pending before it is sent, and stays so until it is known what came of it. A cancelled
   * one changes nothing more here: by then the quote may be another's.
   */
  async write<Result>({ title, make, landed, beside }: Omit<Step<Result>, "find">): Promise<Result> {
    const { newCustomer, creation } = this.quote;
    const pending = { ...beside, pendingStep: title };
    this.checkTime();
    await this.save(() => withProgress(this.quote.state, pending));
    newCustomer.attempts.record(pending);
    const sentAt = clock.now(); // Its answer may have waited while the computer slept.
    const result = await creation
      .watched(this.source.signal, () => this.ask(title, make))
      .catch(async error => {
        if (isUndone(error)) await this.undo(title).catch(console.error);
        else newCustomer.attempts.inDoubt();
        throw error;
      });
    this.madeAt = sentAt;
    await this.settle({ ...landed(result), pendingStep: null });
    return result;
  }

  async ask<Result>(title: string, ask: () => Promise<Result>): Promise<Result> {
    this.checkTime();
    this.events.onStep(title);
    const answer = await ask();
    checkCancellation(this.source.signal);
    return answer;
  }

  /** It counts even if it can't be saved. Then no further write goes before that is mended. */
  async settle(changes: Partial<Progress>): Promise<void> {
    this.quote.newCustomer.attempts.record(changes);
    await this.save(() => this.quote.state);
  }

  /** Nobody at the counter has to press again for a file that is free in a moment. */
  private async save(quote: () => QuoteUndoState): Promise<void> {
    const { checkpoint } = this.quote.newCustomer;
    const { signal } = this.source;
    try {
      await checkpoint.save(quote());
    } catch {
      await sleep(RELEASED_AFTER, signal);
      await checkpoint.save(quote());
    }
    checkCancellation(signal);
  }

  private get pendingStep(): string | null {
    return this.quote.newCustomer.current?.progress.pendingStep ?? null;
  }

  private get agreed() {
    return this.quote.newCustomer.attempts.agreed?.kind;
  }

  /** Unless it `mustKnow`, Zoho may as well be asked to make it: a look that fails says nothing. */
  private async lookFor<Result>({ find, landed }: Step<Result>, mustKnow: boolean): Promise<Result | null> {
    const found = await this.ask("Looking in Zoho", find).catch(error => {
      checkCancellation(this.source.signal);
      const isHidden = error instanceof TessanError && error.kind === "accessDenied" && this.agreed === "seen";
      if (error instanceof NeedsPerson || (mustKnow && !isHidden)) throw error;
      return null;
    });
    if (!found) return null;
    this.mayHaveMore = true;
    await this.settle({ ...landed(found), pendingStep: null });
    return found;
  }

  /** The step in doubt isn't in Zoho. Books may get a customer from the CRM late, so only a person has them imported again. */
  private async giveUp(title: string): Promise<void> {
    const { newCustomer } = this.quote;
    if (this.agreed === "seen") throw new NeedsPerson(UNSEEN, { kind: "customers" });
    if (title === STEPS.customer) {
      const text = `Zoho Books doesn't have ${newCustomer.name} yet. Continue in a minute to look again. If they still aren't there, click I checked Zoho…`;
      throw new NeedsPerson(text, { kind: "answer" });
    }
    if (title !== STEPS.conversion && newCustomer.attempts.mayStillLand) throw TessanError.message(MAY_LAND);
    if (newCustomer.current) await this.settle(notHappened(newCustomer.current.progress));
  }

  /** Nothing is begun that the app wouldn't see the end of. */
  private checkTime(): void {
    if (this.events.isEnding()) throw CRMRequestError.unsent(ENDING);
  }

  /** The step wrote nothing. Where the composer has another quote by now, only the disk still knows of it. */
  private async undo(title: string): Promise<void> {
    const { checkpoint, current } = this.quote.newCustomer;
    if (this.source.signal.aborted) await checkpoint.stepUndone(this.zoho, title);
    else if (current) await this.settle(notHappened(current.progress));
  }
}

/** An import has looked for its customer itself, and so has a conversion for others. */
function mayBeThere(title: string, error: unknown): boolean {
  if (!(error instanceof CRMRequestError) || error instanceof KnownInCRM) return false;
  return error.outcome === "rejected" || (error.outcomeUncertain && title !== STEPS.customer);
}
