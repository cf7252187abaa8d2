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
import { NeedsPerson } from "./creationDecision";

const ENDING = "Tessan was about to close, so it stopped here.";
const UNSEEN = "Tessan doesn't find it in Zoho. Finish the customer there, then put them on this quote.";
const MAY_LAND = "Zoho CRM may still get this step, so it isn't sent again for half a minute.";

/**
 * Ms for which the app doesn't search Zoho again after creating a record. Colleagues can't have added the next record
 * so quickly.
 */
const A_MOMENT = 15_000;

/** Ms before a failed save is repeated, because a virus scanner may block the new file for a moment. */
const RELEASED_AFTER = 500;

type Progress = NewCustomerQuoteProgress;

/** Step that creates one record in Zoho, unless Zoho has it already. */
export interface Step<Result> {
  readonly title: string;
  /** Searches Zoho for the record, which a colleague may have created by hand. Null if there is none. */
  find(): Promise<Result | null>;
  make(): Promise<Result>;
  landed(result: Result): Partial<Progress>;
  /** Values to save with the quote before the step's request is sent, such as the deal's amount. */
  readonly beside?: Partial<Progress>;
}

export interface StepEvents {
  /** Shows the user the title of the step that begins. */
  onStep(title: string): void;
  /** True if the app is about to quit. */
  isEnding(): boolean;
}

/** Creates a new customer's records in Zoho, each only once. Saves each result to disk before the next request. */
export class ZohoSteps {
  readonly source: ZohoSource;
  /**
   * True if Zoho may already have the next record to create, for example because a colleague has created the previous
   * one by hand.
   */
  private mayHaveMore = false;
  /**
   * Time at which this attempt created its latest record in Zoho. Before the first one: start of the attempt, or null
   * if an earlier attempt was made.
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

  /** True if so little time has passed since `madeAt` that no colleague can have added records in Zoho. */
  get hasJustCreated(): boolean {
    return this.madeAt !== null && isWithin(this.madeAt, A_MOMENT);
  }

  /** Returns the record that Zoho already has, or creates it. */
  async reach<Result>(step: Step<Result>): Promise<Result> {
    const { title } = step;
    const isInDoubt = this.pendingStep === title;
    const mustKnow = isInDoubt || title === STEPS.customer; // Books might import the same CRM account a second time.
    const before = isInDoubt || this.mayHaveMore || !this.hasJustCreated ? await this.lookFor(step, mustKnow) : null;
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
   * Sends the step's request. Before that, saves the step as pending, so that the app knows after a restart that the
   * outcome is unclear.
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
   * Adds `changes` to the new customer's progress and saves the quote to disk. Throws if that fails, so that no further
   * request is sent to Zoho.
   */
  async settle(changes: Partial<Progress>): Promise<void> {
    this.quote.newCustomer.attempts.record(changes);
    await this.save(() => this.quote.state);
  }

  /**
   * Saves the quote. If that fails, tries once more after a short pause, because another program may block the file for
   * a moment.
   */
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

  /**
   * Searches Zoho for the record that the step would create. Null if there is none, or if the search failed but the
   * step can continue.
   */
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
   * Marks an unconfirmed step as not done, so that it can be repeated. Throws if repeating it could create a second
   * record.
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

  /** Throws if the app is about to quit. There is no time left for another request. */
  private checkTime(): void {
    if (this.events.isEnding()) throw CRMRequestError.unsent(ENDING);
  }

  /**
   * Marks a step as not done after its request to Zoho has failed. If the quote was closed meanwhile, only its file is
   * changed.
   */
  private async undo(title: string): Promise<void> {
    const { checkpoint, current } = this.quote.newCustomer;
    if (this.source.signal.aborted) await checkpoint.stepUndone(this.zoho, title);
    else if (current) await this.settle(notHappened(current.progress));
  }
}

/**
 * True if the app should search Zoho for a record that it failed to create. Not needed if `importCRMAccount` has
 * already searched.
 */
function mayBeThere(title: string, error: unknown): boolean {
  if (!(error instanceof CRMRequestError) || error instanceof KnownInCRM) return false;
  return error.outcome === "rejected" || (error.outcomeUncertain && title !== STEPS.customer);
}
