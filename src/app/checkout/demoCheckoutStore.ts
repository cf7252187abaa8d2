import { DemoCheckouts } from "../../core/checkout/demoCheckouts";
import type { FileStorage } from "../storage/persistence";

const FILE = "demo-checkouts-v1.json";

/** The demo's sales outlast a restart, like those of the company's service. */
export class DemoCheckoutStore {
  constructor(private readonly storage: FileStorage) {}

  load(): DemoCheckouts {
    return DemoCheckouts.read(this.storage.read(FILE));
  }

  /** False when the file is as it was. */
  save(checkouts: DemoCheckouts): boolean {
    try {
      this.storage.write(FILE, DemoCheckouts.written(checkouts));
      return true;
    } catch (error) {
      console.error(error);
      return false;
    }
  }
}
