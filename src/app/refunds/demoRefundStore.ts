import { DemoRefunds } from "../../core/refunds/demoRefunds";
import type { FileStorage } from "../storage/persistence";

const FILE = "demo-refunds-v1.json";

/** The demo's refunds outlast a restart, like those of the company's service. */
export class DemoRefundStore {
  latest: DemoRefunds;

  constructor(private readonly storage: FileStorage) {
    this.latest = DemoRefunds.read(storage.read(FILE));
  }

  /** False when the file is as it was. The next change writes all of them again. */
  keep(refunds: DemoRefunds): boolean {
    this.latest = refunds;
    try {
      this.storage.write(FILE, DemoRefunds.written(refunds));
      return true;
    } catch (error) {
      console.error(error);
      return false;
    }
  }
}
