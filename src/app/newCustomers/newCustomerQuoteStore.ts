import {
  type CheckpointKey,
  decodeCheckpoint,
  type NewCustomerCheckpoint,
} from "../../core/newCustomers/newCustomerCheckpoint";
import { TessanError } from "../../core/values/errors";
import { allNumbers } from "../../core/values/text";
import type { FileStorage } from "../storage/persistence";

const FOLDER = "new-customer-quotes";

/** The quotes of new customers, one for each organization. Without its file a customer could be made twice. */
export class NewCustomerQuoteStore {
  constructor(private readonly storage: FileStorage) {}

  /** Null for IDs that make no name. */
  name({ booksID, inventoryID, region }: CheckpointKey): string | null {
    return allNumbers(booksID) && allNumbers(inventoryID) ? `${FOLDER}/${region}-${booksID}-${inventoryID}.json` : null;
  }

  load(key: CheckpointKey): NewCustomerCheckpoint | null {
    const name = this.name(key);
    const saved = name === null ? null : decodeCheckpoint(this.storage.read(name));
    const isOurs = saved?.booksID === key.booksID && saved.inventoryID === key.inventoryID;
    return isOurs && saved.region === key.region ? saved : null;
  }

  /** Done when it is on the device. Throws when it may not be. */
  async save(checkpoint: NewCustomerCheckpoint): Promise<void> {
    const name = this.name(checkpoint);
    if (name === null) {
      throw TessanError.message("The selected organizations have invalid IDs. Re-select them in Settings.");
    }
    if (!(await this.write(name, checkpoint))) {
      throw TessanError.message(
        "The quote's recovery checkpoint could not be saved on this PC. Check available disk space and folder permissions before continuing.",
      );
    }
  }

  /** Throws when something of it is left, and the file itself is then as it was. */
  clear(key: CheckpointKey): void {
    const name = this.name(key);
    if (name === null) return;
    // Its previous copy, and what writes that were killed have left: each has the customer in it.
    for (const other of this.storage.list(FOLDER)) {
      const path = `${FOLDER}/${other}`;
      if (path.startsWith(`${name}.`)) this.storage.remove(path);
    }
    this.storage.remove(name);
  }

  clearAll(): void {
    this.storage.remove(FOLDER);
  }

  private async write(name: string, checkpoint: NewCustomerCheckpoint): Promise<boolean> {
    try {
      this.storage.write(name, checkpoint, { flush: true });
      return await this.storage.durable(name);
    } catch (error) {
      console.error(error);
      return false;
    }
  }
}
