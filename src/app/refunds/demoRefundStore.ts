import { DemoRefunds } from "../../core/refunds/demoRefunds";
import type { FileStorage } from "../storage/persistence";

const FILE = "demo-refunds-v1.json";
/** For a save that gave false. */
export const DEMO_NOT_SAVED =
  "This demo refund couldn't be saved on this device, so it won't be here after Tessan quits. Tessan saves again with the next change.";

/** The demo's refunds outlast a restart, like those of the company's service. */
export class DemoRefundStore {
  constructor(private readonly storage: FileStorage) {}

  load(): DemoRefunds {
    return DemoRefunds.read(this.storage.read(FILE));
  }

  /** False when the file is as it was. */
  save(refunds: DemoRefunds): boolean {
    try {
      this.storage.write(FILE, DemoRefunds.written(refunds));
      return true;
    } catch (error) {
      console.error(error);
      return false;
    }
  }
}
