import {
  type CheckpointKey,
  decodeCheckpoint,
  encodeCheckpoint,
  type NewCustomerCheckpoint,
} from "../../core/newCustomers/newCustomerCheckpoint";
import { TessanError } from "../../core/values/errors";
import { allNumbers } from "../../core/values/text";
import { NEW_CUSTOMER_QUOTES as FOLDER, type KeptFile, PREVIOUS } from "../storage/keptFiles";
import type { FileStorage, Reading } from "../storage/persistence";

/**
 * Identifies the file in which a new customer's quote is saved. `place` is the number of the file, from 0, because
 * there may be several.
 */
export interface CheckpointPlace extends CheckpointKey {
  readonly place: number;
}

/**
 * Saves quotes for new customers on this computer, by organization. Without these files, a restart could create a
 * customer twice.
 */
export class NewCustomerQuoteStore {
  /** Files that the app has already read or written. A readable quote in any other file is never overwritten. */
  private readonly known = new Set<string>();

  constructor(private readonly storage: FileStorage) {}

  /** File name of a saved quote. Null if an organization ID isn't numeric. */
  name({ booksID, inventoryID, region, place }: CheckpointPlace): KeptFile | null {
    if (!allNumbers(booksID) || !allNumbers(inventoryID)) return null;
    return `${FOLDER}/${region}-${booksID}-${inventoryID}${place > 0 ? `-${place + 1}` : ""}.json`;
  }

  /** File numbers of the organization's saved quotes. */
  places(key: CheckpointKey): readonly number[] {
    const mostLikely = this.storage.list(FOLDER).map(file => Number(/-(\d+)\.json/.exec(file)?.[1]) - 1);
    return [...new Set([0, ...mostLikely])].filter(place => {
      const name = this.name({ ...key, place });
      return name !== null && (this.storage.exists(name) || this.storage.exists(`${name}${PREVIOUS}`));
    });
  }

  /** True if a quote is saved for any organization. */
  get hasAny(): boolean {
    return this.storage.list(FOLDER).some(file => file.endsWith(".json"));
  }

  load(key: CheckpointPlace): Reading<NewCustomerCheckpoint> {
    const name = this.name(key);
    if (name === null) return { kind: "missing" };
    const reading = this.read(name, key);
    if (reading.kind !== "held") this.known.add(name);
    return reading;
  }

  /** Renames a damaged file, so that a new one doesn't overwrite it. If that fails, the next save tries again. */
  setAside(key: CheckpointPlace): void {
    const name = this.name(key);
    for (const each of name === null ? [] : [name, name + PREVIOUS]) {
      try {
        if (this.storage.exists(each)) this.storage.setAside(each);
      } catch (error) {
        console.error(error);
      }
    }
  }

  /** Saves the quote and waits until it is safely on disk. Throws if that isn't certain. */
  async save(checkpoint: NewCustomerCheckpoint, place = 0): Promise<void> {
    const name = this.name({ ...checkpoint, place });
    if (name === null) {
      throw TessanError.message("The selected organizations have invalid IDs. Re-select them in Settings.");
    }
    if (!(await this.write(name, checkpoint))) {
      throw TessanError.message(
        `The quote's recovery checkpoint could not be saved on this PC. Check available disk space and folder permissions before continuing. ${this.storage.whyUnsaved(name)}`,
      );
    }
  }

  /** Deletes a saved quote. Throws if that fails; the quote's file is then unchanged. */
  clear(key: CheckpointPlace): void {
    const name = this.name(key);
    if (name === null) return;
    // The previous copy and temporary files contain the customer's data too. Damaged files are kept.
    for (const other of this.storage.list(FOLDER)) {
      const path = `${FOLDER}/${other}`;
      if (path.startsWith(`${name}.`) && !path.includes(".corrupt-")) this.storage.remove(path);
    }
    this.storage.remove(name);
  }

  /** Tries to delete each saved quote, and throws if any file is left. */
  clearAll(): void {
    for (const name of this.storage.list(FOLDER)) this.storage.tryRemove(`${FOLDER}/${name}`);
    this.storage.remove(FOLDER);
  }

  /**
   * Reads a saved quote, or its backup if the file is damaged or missing. Both list every request sent to Zoho, so that
   * none is repeated.
   */
  private read(name: KeptFile, key: CheckpointKey): Reading<NewCustomerCheckpoint> {
    const decode = (saved: unknown) => decodeCheckpoint(saved, key);
    const latest = this.storage.read(name, decode);
    if (latest.kind === "there" || latest.kind === "held") return latest;
    const previous = this.storage.read(`${name}${PREVIOUS}`, decode);
    return previous.kind === "missing" ? latest : previous;
  }

  private async write(name: KeptFile, checkpoint: NewCustomerCheckpoint): Promise<boolean> {
    try {
      const isOthers = !this.known.has(name) && this.read(name, checkpoint).kind === "there";
      if (isOthers) throw new Error(`${name} has a quote that nobody has looked at.`);
      this.known.add(name);
      this.storage.write(name, encodeCheckpoint(checkpoint), { flush: true });
      return await this.storage.durable(name);
    } catch (error) {
      console.error(error);
      return false;
    }
  }
}
