import { DemoCheckouts } from "../../core/checkout/demoCheckouts";
import { withOthers } from "../../core/values/lists";
import { KeptChoices } from "../storage/keptChoices";
import type { FileStorage } from "../storage/persistence";

/** The demo's sales outlast a restart, like those of the company's service. */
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

  /** False when the file is as it was. What it has besides stays, also where it can only be read later. */
  save(checkouts: DemoCheckouts): boolean {
    return this.kept.change(before => withOthers(checkouts, before));
  }
}
