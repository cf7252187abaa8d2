import { DemoCheckouts } from "../../core/checkout/demoCheckouts";
import { withOthers } from "../../core/values/lists";
import { KeptChoices } from "../storage/keptChoices";
import type { FileStorage } from "../storage/persistence";

/** Saves the demo's checkouts, so that they survive a restart like real ones. */
export class DemoCheckoutStore {
  private readonly kept: KeptChoices<DemoCheckouts>;

  constructor(storage: FileStorage) {
    const format = { decode: DemoCheckouts.read, encode: DemoCheckouts.written };
    this.kept = new KeptChoices<DemoCheckouts>(storage, "demo-checkouts-v1.json", format);
  }

  get isSaved(): boolean {
    return this.kept.trouble !== "unwritten" && this.kept.trouble !== "held";
  }

  load(): DemoCheckouts {
    return this.kept.current;
  }

  /** Adds these checkouts to the file and keeps all others in it. Returns false if the file couldn't be written. */
  save(checkouts: DemoCheckouts): boolean {
    return this.kept.change(before => withOthers(checkouts, before));
  }
}
