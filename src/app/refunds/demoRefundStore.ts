import { DemoRefunds } from "../../core/refunds/demoRefunds";
import { withOthers } from "../../core/values/lists";
import { KeptChoices } from "../storage/keptChoices";
import type { FileStorage } from "../storage/persistence";

/** The demo's refunds outlast a restart, like those of the company's service. */
export class DemoRefundStore {
  private readonly kept: KeptChoices<DemoRefunds>;

  constructor(storage: FileStorage) {
    const format = { decode: DemoRefunds.read, encode: DemoRefunds.written };
    this.kept = new KeptChoices<DemoRefunds>(storage, "demo-refunds-v1.json", format);
  }

  get latest(): DemoRefunds {
    return this.kept.current;
  }

  /** False when the file is as it was. What it has besides stays, also where it can only be read later. */
  keep({ refunds, owed }: DemoRefunds): boolean {
    return this.kept.change(before => ({
      refunds: withOthers(refunds, before.refunds),
      owed: new Map([...before.owed, ...owed]),
    }));
  }
}
