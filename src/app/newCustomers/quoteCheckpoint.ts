import { sleep } from "../../core/http/http";
import { isStarted, notHappened } from "../../core/newCustomers/newCustomer";
import { checkpointOf, restoredQuote } from "../../core/newCustomers/newCustomerCheckpoint";
import type { NewCustomerQuoteForm } from "../../core/newCustomers/newCustomerForm";
import type { QuoteUndoState } from "../../core/quote/quoteUndoState";
import { TessanError } from "../../core/values/errors";
import { SingleTask } from "../http/singleTask";
import type { ConnectionModel, ZohoAccess } from "../plandrel/connectionModel";
import type { CheckpointPlace, NewCustomerQuoteStore } from "./newCustomerQuoteStore";

/** Each save waits for the disk, so what is typed is saved only so often. In milliseconds. */
const BETWEEN_SAVES = 500;

export interface KeptQuote {
  readonly quote: QuoteUndoState;
  readonly expectsShipping: boolean;
}

/** Keeps the quote on this computer from its first write to Zoho on, so that no start makes its customer twice. */
export class QuoteCheckpoint {
  private saved: QuoteUndoState | null = null;
  /** With the organization that it was changed in: the app may be on its way to another one when it is saved. */
  private unsaved: { readonly quote: QuoteUndoState; readonly key: CheckpointPlace | null } | null = null;
  private readonly waiting = new SingleTask();
  /**
   * Why a quote on this computer isn't here: another program has its file, or nobody can read it. Nothing that happens to this
   * one removes it then.
   */
  left: "held" | "damaged" | null = null;
  /** Of its file: other quotes may be kept as well. */
  place = 0;

  constructor(
    private readonly store: NewCustomerQuoteStore,
    private readonly connection: ConnectionModel,
    private readonly expectsShipping: () => boolean,
  ) {}

  /** Done when the device has the quote. Throws a sentence when it may not. */
  async save(quote: QuoteUndoState, key = this.key): Promise<void> {
    const checkpoint = key && checkpointOf(quote, key, this.expectsShipping());
    if (!checkpoint) throw TessanError.message("Connect your Zoho organization before continuing.");
    if (this.left === "damaged") this.clear();
    if (this.left) throw new Error("Another quote is kept.");
    if (!this.saved) this.place = this.freePlace;
    this.waiting.cancel();
    this.unsaved = null;
    const begun = { ...quote }; // Another record than the quote: if this fails, the file may hold either, and is written again.
    this.saved = begun;
    await this.store.save(checkpoint, this.place);
    if (this.saved === begun) this.saved = quote;
  }

  /** For a quote that has left the composer: its pending step wrote nothing. What was cleared meanwhile stays away. */
  async stepUndone({ organizationID: id, region }: ZohoAccess, pendingStep: string): Promise<void> {
    const { place } = this;
    const left = this.store.load({ booksID: id, inventoryID: id, region, place });
    if (left.kind !== "there" || left.value.progress.pendingStep !== pendingStep) return;
    const { progress } = left.value;
    await this.store.save({ ...left.value, progress: { ...progress, ...notHappened(progress) } }, place);
  }

  /** Saves a change of a quote that is kept. No request depends on it, so a failure is left to the next change. */
  follow(quote: QuoteUndoState): void {
    if (!this.saved || quote === this.saved || quote === this.unsaved?.quote) return;
    if (!quote.newCustomer) {
      this.drop(); // Undo leads to before the customer, of whom Zoho has nothing then. The next change tries again.
      return;
    }
    this.unsaved = { quote, key: this.key };
    if (!this.waiting.isUnderWay) {
      this.waiting.start(signal => sleep(BETWEEN_SAVES, signal), { done: () => this.finish(), failed: console.error });
    }
  }

  /** For a quote that comes back after it was dropped. Nothing is kept of a customer of whom Zoho has nothing. */
  keep(quote: QuoteUndoState): void {
    if (!this.saved && isStarted(quote.newCustomer)) this.save(quote).catch(console.error);
  }

  /** Nobody misses the quote. False: it is still on the computer, and has to be dropped again. */
  drop(): boolean {
    try {
      this.clear();
      return true;
    } catch (error) {
      console.error(error);
      return false;
    }
  }

  /** Saves now what is still to be saved. */
  finish(): void {
    const { unsaved } = this;
    this.unsaved = null;
    if (unsaved) this.save(unsaved.quote, unsaved.key).catch(console.error);
  }

  /** Before another quote or customer takes its place. Throws a sentence when it can't be removed. */
  clear(): void {
    const { key, left } = this;
    if (left === "damaged") {
      if (key) this.store.setAside(key);
      this.left = null; // Whoever goes on to another quote has been told.
    }
    if (left) return;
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

  /** The quote is no longer this one's to keep. What is on the computer stays. */
  forget(): void {
    this.waiting.cancel();
    this.unsaved = null;
    this.saved = null;
    this.left = null;
  }

  /** What couldn't be read is the next quote's to wait for. */
  passOn(next: QuoteCheckpoint): void {
    const { left, place } = this;
    if (!left) return;
    this.forget();
    next.left = left;
    next.place = place;
  }

  /** The places of all quotes that are kept for the organization. */
  get places(): readonly number[] {
    return this.key ? this.store.places(this.key) : [];
  }

  /** Another program still has the file. */
  get isHeld(): boolean {
    return this.key !== null && this.store.load(this.key).kind === "held";
  }

  /** The form that is kept there. Null while there is none that can be read. */
  formAt(place: number): NewCustomerQuoteForm | null {
    const { key } = this;
    const found = key && this.store.load({ ...key, place });
    return found?.kind === "there" ? found.value.form : null;
  }

  /** The quote that is kept there is this one from now on. Null while there is none that can be read. */
  take(place: number): KeptQuote | null {
    this.place = place;
    const { key } = this;
    this.forget();
    const found = key ? this.store.load(key) : null;
    if (found?.kind === "held" || found?.kind === "damaged") this.left = found.kind;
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
