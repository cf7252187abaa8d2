import { sleep } from "../../core/http/http";
import { type CheckpointKey, checkpointOf, restoredQuote } from "../../core/newCustomers/newCustomerCheckpoint";
import type { QuoteUndoState } from "../../core/quote/quoteUndoState";
import { TessanError } from "../../core/values/errors";
import { Errand } from "../http/errand";
import type { ConnectionModel } from "../plandrel/connectionModel";
import type { NewCustomerQuoteStore } from "./newCustomerQuoteStore";

/** Each save waits for the disk, so what is typed is saved only so often. In milliseconds. */
const BETWEEN_SAVES = 500;

/** Keeps the quote on this computer from its first write to Zoho on, so that no start makes its customer twice. */
export class QuoteCheckpoint {
  private saved: QuoteUndoState | null = null;
  private unsaved: QuoteUndoState | null = null;
  private readonly waiting = new Errand();

  constructor(
    private readonly store: NewCustomerQuoteStore,
    private readonly connection: ConnectionModel,
  ) {}

  /** Done when the device has the quote. Throws a sentence when it may not. */
  async save(quote: QuoteUndoState): Promise<void> {
    const { key } = this;
    const checkpoint = key && checkpointOf(quote, key);
    if (!checkpoint) throw TessanError.message("Connect your Zoho organization before continuing.");
    this.waiting.cancel();
    this.unsaved = null;
    this.saved = { ...quote }; // Another record than the quote: if this fails, the file may hold either, and is written again.
    await this.store.save(checkpoint);
    this.saved = quote;
  }

  /** Saves a change of a quote that is kept. No request depends on it, so a failure is left to the next change. */
  follow(quote: QuoteUndoState): void {
    if (!this.saved || quote === this.saved) return;
    this.unsaved = quote;
    if (!this.waiting.isUnderWay) {
      this.waiting.start(signal => sleep(BETWEEN_SAVES, signal), { done: () => this.finish(), failed: console.error });
    }
  }

  /** Saves now what is still to be saved. */
  finish(): void {
    const { unsaved } = this;
    this.unsaved = null;
    if (unsaved) this.save(unsaved).catch(console.error);
  }

  /** Before another quote or customer takes its place. Throws a sentence when it can't be removed. */
  clear(): void {
    const { key } = this;
    try {
      if (key) this.store.clear(key);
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
  }

  /** Null when none is kept for the organization. */
  restore(): QuoteUndoState | null {
    const { key } = this;
    const checkpoint = key && this.store.load(key);
    this.saved = checkpoint && restoredQuote(checkpoint);
    return this.saved;
  }

  private get key(): CheckpointKey | null {
    const { zoho } = this.connection;
    return zoho && { booksID: zoho.organizationID, inventoryID: zoho.organizationID, region: zoho.region };
  }
}
