import { DemoCheckouts } from "../../core/checkout/demoCheckouts";
import type { RegisterCheckout } from "../../core/checkout/registerCheckout";
import type { DocumentRecord } from "../../core/documents/document";
import { withID } from "../../core/values/lists";
import { clock } from "../http/runtime";
import type { DemoCheckoutStore } from "./demoCheckoutStore";

/** Simulates Square Register in the demo. The simulated customer pays when the user chooses Check payment. */
export class DemoRegister {
  private unsavedQuoteID: string | null = null;

  constructor(private readonly store: DemoCheckoutStore) {}

  /** Demo checkouts, newest first. */
  get checkouts(): DemoCheckouts {
    return this.store.load();
  }

  notice(quoteID: string): string | null {
    if (quoteID !== this.unsavedQuoteID || this.store.isSaved) return null;
    return "Tessan couldn't save the demo checkout on this device, so it won't be here after you quit Tessan.";
  }

  start(quote: DocumentRecord): void {
    this.keep(DemoCheckouts.start(this.checkouts, quote, clock.now()), quote.id);
  }

  change({ id, quoteID }: RegisterCheckout, action: "check" | "cancel"): RegisterCheckout | null {
    this.keep(DemoCheckouts[action](this.checkouts, id, clock.now()), quoteID);
    return withID(this.checkouts, id);
  }

  private keep(checkouts: DemoCheckouts, quoteID: string | null): void {
    this.unsavedQuoteID = this.store.save(checkouts) ? null : quoteID;
  }
}
