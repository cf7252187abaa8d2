import { DemoRefunds } from "../../core/refunds/demoRefunds";
import { withOthers } from "../../core/values/lists";
import { KeptChoices } from "../storage/keptChoices";
import type { FileStorage } from "../storage/persistence";

/** Saves the demo's refunds in a file, so that they survive a restart. */
export class DemoRefundStore {
  private readonly kept: KeptChoices<DemoRefunds>;

  constructor(storage: FileStorage) {
    const format = { decode: DemoRefunds.read, encode: DemoRefunds.written };
    this.kept = new KeptChoices<DemoRefunds>(storage, "demo-refunds-v1.json", format);
  }

  get latest(): DemoRefunds {
    return this.kept.current;
  }

  /** Adds refunds to the file or updates them. Returns false if the file couldn't be written. */
  keep({ refunds, owed }: DemoRefunds): boolean {
    return this.kept.change(before => ({
      refunds: withOthers(refunds, before.refunds),
      owed: new Map([...before.owed, ...owed]),
    }));
  }
}
