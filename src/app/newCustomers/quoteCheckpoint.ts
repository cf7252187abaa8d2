import { sleep } from "../../core/http/http";
import { isStarted, notHappened } from "../../core/newCustomers/newCustomer";
import { checkpointOf, restoredQuote } from "../../core/newCustomers/newCustomerCheckpoint";
import type { NewCustomerQuoteForm } from "../../core/newCustomers/newCustomerForm";
import type { QuoteUndoState } from "../../core/quote/quoteUndoState";
import { TessanError } from "../../core/values/errors";
import { SingleTask } from "../http/singleTask";
import type { ConnectionModel, ZohoAccess } from "../plandrel/connectionModel";
import type { CheckpointPlace, NewCustomerQuoteStore } from "./newCustomerQuoteStore";

/** Ms between saves of typed changes, because each save waits for the disk. */
const BETWEEN_SAVES = 500;

export interface KeptQuote {
  readonly quote: QuoteUndoState;
  readonly expectsShipping: boolean;
}

/**
 * Saves a quote on this computer once Zoho has begun to create its customer. After a restart, the customer isn't
 * created twice.
 */
export class QuoteCheckpoint {
  private saved: QuoteUndoState | null = null;
  /** Latest unsaved change. `key` names its organization, because the app may switch to another one before the save. */
  private unsaved: { readonly quote: QuoteUndoState; readonly key: CheckpointPlace | null } | null = null;
  private readonly waiting = new SingleTask();
  /**
   * Why a saved quote can't be read: its file is damaged, or another program has locked it ("held"). The file is never
   * overwritten.
   */
  readProblem: "held" | "damaged" | null = null;
  /** Number of this quote's file, because other quotes may be saved as well. */
  place = 0;

  constructor(
    private readonly store: NewCustomerQuoteStore,
    private readonly connection: ConnectionModel,
    private readonly expectsShipping: () => boolean,
  ) {}

  /** Saves the quote and waits until it is safely on disk. Throws if that isn't certain. */
  async save(quote: QuoteUndoState, key = this.key): Promise<void> {
    const checkpoint = key && checkpointOf(quote, key, this.expectsShipping());
    if (!checkpoint) throw TessanError.message("Connect your Zoho organization before continuing.");
    if (this.readProblem === "damaged") this.clear();
    if (this.readProblem) throw new Error("Another quote is kept.");
    if (!this.saved) this.place = this.freePlace;
    this.waiting.cancel();
    this.unsaved = null;
    const begun = { ...quote }; // Compared by identity: if this save fails, the copy makes `follow` save the quote again.
    this.saved = begun;
    await this.store.save(checkpoint, this.place);
    if (this.saved === begun) this.saved = quote;
  }

  /**
   * Removes a failed request to Zoho from the file of a closed quote. Without this, the request's outcome would count
   * as unknown.
   */
  async stepUndone({ organizationID: id, region }: ZohoAccess, pendingStep: string): Promise<void> {
    const { place } = this;
    const left = this.store.load({ booksID: id, inventoryID: id, region, place });
    if (left.kind !== "there" || left.value.progress.pendingStep !== pendingStep) return;
    const { progress } = left.value;
    await this.store.save({ ...left.value, progress: { ...progress, ...notHappened(progress) } }, place);
  }

  /** Saves a changed quote after a short delay, if it was saved before. If that fails, the next change saves it. */
  follow(quote: QuoteUndoState): void {
    if (!this.saved || quote === this.saved || quote === this.unsaved?.quote) return;
    if (!quote.newCustomer) {
      this.drop(); // Undo has removed the customer, of whom Zoho has nothing. If deleting fails, the next change tries again.
      return;
    }
    this.unsaved = { quote, key: this.key };
    if (!this.waiting.isUnderWay) {
      this.waiting.start(signal => sleep(BETWEEN_SAVES, signal), { done: () => this.finish(), failed: console.error });
    }
  }

  /** Saves the quote again if its file was deleted. Does nothing unless Zoho may have records of the new customer. */
  keep(quote: QuoteUndoState): void {
    if (!this.saved && isStarted(quote.newCustomer)) this.save(quote).catch(console.error);
  }

  /** Deletes the file of a quote that is no longer needed. Returns false if that fails. */
  drop(): boolean {
    try {
      this.clear();
      return true;
    } catch (error) {
      console.error(error);
      return false;
    }
  }

  /** Saves the latest change now, without the usual delay. */
  finish(): void {
    const { unsaved } = this;
    this.unsaved = null;
    if (unsaved) this.save(unsaved.quote, unsaved.key).catch(console.error);
  }

  /** Deletes the quote's file. A damaged file is renamed instead, and a locked file stays unchanged. */
  clear(): void {
    const { key, readProblem } = this;
    if (readProblem === "damaged") {
      if (key) this.store.setAside(key);
      this.readProblem = null; // The user already knows about the damaged file.
    }
    if (readProblem) return;
    try {
      if (key && this.saved) this.store.clear(key);
    } catch (error) {
      console.error(error);
      throw TessanError.message(
        "The saved quote could not be cleared on this PC. Check folder permissions and try again.",
      );
    }
    this.forget();
  }

  /** Stops saving this quote. Its file stays on disk. */
  forget(): void {
    this.waiting.cancel();
    this.unsaved = null;
    this.saved = null;
    this.readProblem = null;
  }

  /**
   * Makes the `next` quote responsible for a saved file that this quote couldn't read. If the file was locked, `next`
   * tries again later.
   */
  passOn(next: QuoteCheckpoint): void {
    const { readProblem, place } = this;
    if (!readProblem) return;
    this.forget();
    next.readProblem = readProblem;
    next.place = place;
  }

  /** File numbers of all quotes that are saved for the organization. */
  get places(): readonly number[] {
    return this.key ? this.store.places(this.key) : [];
  }

  /** True while another program has locked the quote's file. */
  get isHeld(): boolean {
    return this.key !== null && this.store.load(this.key).kind === "held";
  }

  /** Customer's details from the saved quote with this file number. Null if the file is missing or can't be read. */
  formAt(place: number): NewCustomerQuoteForm | null {
    const { key } = this;
    const found = key && this.store.load({ ...key, place });
    return found?.kind === "there" ? found.value.form : null;
  }

  /** Loads the saved quote with this file number, and saves later changes there. Returns null if it can't be read. */
  take(place: number): KeptQuote | null {
    this.place = place;
    const { key } = this;
    this.forget();
    const found = key ? this.store.load(key) : null;
    if (found?.kind === "held" || found?.kind === "damaged") this.readProblem = found.kind;
    if (found?.kind !== "there") return null;
    this.saved = restoredQuote(found.value);
    return { quote: this.saved, expectsShipping: found.value.expectsShipping === true };
  }

  private get freePlace(): number {
    const { places } = this;
    return Array.from(places, (_, place) => place).find(place => !places.includes(place)) ?? places.length;
  }

  private get key(): CheckpointPlace | null {
    const { connection, place } = this;
    const { zoho } = connection;
    return zoho && { booksID: zoho.organizationID, inventoryID: zoho.organizationID, region: zoho.region, place };
  }
}
