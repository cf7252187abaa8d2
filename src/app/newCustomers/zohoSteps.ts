import { checkCancellation, sleep } from "../../core/http/http";
import { KnownInCRM } from "../../core/newCustomers/crmConversion";
import { type NewCustomerQuoteProgress, notHappened, STEPS } from "../../core/newCustomers/newCustomer";
import type { QuoteUndoState } from "../../core/quote/quoteUndoState";
import { TessanError } from "../../core/values/errors";
import { CRMRequestError, certainlyFailed } from "../../core/zoho/crmRequestError";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import { clock, isWithin } from "../http/runtime";
import type { ZohoAccess } from "../plandrel/connectionModel";
import type { QuoteModel } from "../quote/quoteModel";
import { withProgress } from "./attempts";
import { NeedsPerson } from "./customerDecision";

const ENDING = "Tessan was about to close, so it stopped here.";
const UNSEEN = "Tessan doesn't find it in Zoho. Finish the customer there, then put them on this quote.";
const MAY_LAND = "Zoho CRM may still get this step, so it isn't sent again for half a minute.";

/**
 * Ms after a write in which a colleague can't have added anything to the new record. After a longer pause, Zoho is
 * searched first.
 */
const A_MOMENT = 15_000;

/** Ms before a failed save is repeated, because a virus scanner may block the new file for a moment. */
const RELEASED_AFTER = 500;

type Progress = NewCustomerQuoteProgress;

/** Record that must be created in Zoho only once. */
export interface Step<Result> {
  readonly title: string;
  /** Searches Zoho for an existing record, perhaps created by hand. Null if there is none. */
  find(): Promise<Result | null>;
  make(): Promise<Result>;
  landed(result: Result): Partial<Progress>;
  /** Progress that is saved with the pending step before the request is sent. */
  readonly beside?: Partial<Progress>;
}

export interface StepEvents {
  /** Called with the title of each step as it begins. */
  onStep(title: string): void;
  /** True if the app is about to quit. */
  isEnding(): boolean;
}

/**
 * Creates a new customer's records in Zoho, each only once. Searches first if a request got no answer or a colleague
 * may have created the record. Each result is saved to disk before the next request.
 */
export class ZohoSteps {
  readonly source: ZohoSource;
  /**
   * True if this run has found the latest record instead of creating it. Zoho may then have the next ones too, such as
   * the deal of an account.
   */
  private mayHaveMore = false;
  /**
   * Time of this run's last write, or of its start for a customer who was never tried before. Null if only existing
   * records were used.
   */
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

  /** True if a colleague can't have added anything since the last write. */
  get isJustCreated(): boolean {
    return this.madeAt !== null && isWithin(this.madeAt, A_MOMENT);
  }

  /** Returns the record that Zoho already has, or creates it. */
  async reach<Result>(step: Step<Result>): Promise<Result> {
    const { title } = step;
    const isInDoubt = this.pendingStep === title;
    const mustKnow = isInDoubt || title === STEPS.customer; // Books might import the same CRM account a second time.
    const before = isInDoubt || this.mayHaveMore || !this.isJustCreated ? await this.lookFor(step, mustKnow) : null;
    if (before) return before;
    if (isInDoubt) await this.giveUp(title);
    try {
      const made = await this.write(step);
      if (title !== STEPS.deal) this.mayHaveMore = this.agreed === "match"; // A newly created lead or account has no follow-up records yet.
      return made;
    } catch (error) {
      const after = mayBeThere(title, error) ? await this.lookFor(step, false) : null;
      if (!after) throw error;
      return after;
    }
  }

  /**
   * Saves the step as pending until its outcome is known. After a cancellation the quote isn't changed, because the
   * composer may have another one.
   */
  async write<Result>({ title, make, landed, beside }: Omit<Step<Result>, "find">): Promise<Result> {
    const { newCustomer, creation } = this.quote;
    const pending = { ...beside, pendingStep: title };
    this.checkTime();
    await this.save(() => withProgress(this.quote.state, pending));
    newCustomer.attempts.record(pending);
    const sentAt = clock.now(); // The answer may arrive much later if the computer sleeps.
    const result = await creation
      .watched(this.source.signal, () => this.ask(title, make))
      .catch(async error => {
        if (certainlyFailed(error)) await this.undo(title).catch(console.error);
        else newCustomer.attempts.markUnanswered();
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

  /**
   * Records a step's result. If it can't be saved to disk, the result still counts, but no further step is sent until
   * saving works.
   */
  async settle(changes: Partial<Progress>): Promise<void> {
    this.quote.newCustomer.attempts.record(changes);
    await this.save(() => this.quote.state);
  }

  /** Tries again after a short pause, because another program may block the file for a moment. */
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

  /** Searches Zoho for the step's record. Without `mustKnow`, a failed search counts as not found. */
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

  /**
   * Called if an unconfirmed record isn't in Zoho. The step may then be repeated, except an import into Books: the
   * customer may appear there late, so the user decides.
   */
  private async giveUp(title: string): Promise<void> {
    const { newCustomer } = this.quote;
    if (this.agreed === "seen") throw new NeedsPerson(UNSEEN, { kind: "customers" });
    if (title === STEPS.customer) {
      const text = `Zoho Books doesn't have ${newCustomer.name} yet. Continue in a minute to look again. If they still aren't there, click I checked Zoho…`;
      throw new NeedsPerson(text, { kind: "answer" });
    }
    if (title !== STEPS.conversion && newCustomer.attempts.mayStillArrive) throw TessanError.message(MAY_LAND);
    if (newCustomer.current) await this.settle(notHappened(newCustomer.current.progress));
  }

  /** Throws if the app is about to quit and couldn't wait for the answer. */
  private checkTime(): void {
    if (this.events.isEnding()) throw CRMRequestError.unsent(ENDING);
  }

  /** Records that the step wrote nothing. If the quote has left the composer, only its file is changed. */
  private async undo(title: string): Promise<void> {
    const { checkpoint, current } = this.quote.newCustomer;
    if (this.source.signal.aborted) await checkpoint.stepUndone(this.zoho, title);
    else if (current) await this.settle(notHappened(current.progress));
  }
}

/** True if Zoho may have the record although the request failed. False if the request has already searched for it itself. */
function mayBeThere(title: string, error: unknown): boolean {
  if (!(error instanceof CRMRequestError) || error instanceof KnownInCRM) return false;
  return error.outcome === "rejected" || (error.outcomeUncertain && title !== STEPS.customer);
}
