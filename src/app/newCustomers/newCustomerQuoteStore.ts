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

/** Another new customer's quote may be kept already, and have the file before this one. From 0. */
export interface CheckpointPlace extends CheckpointKey {
  readonly place: number;
}

/** The quotes of new customers, by organization. Without its file a customer could be made twice. */
export class NewCustomerQuoteStore {
  /** The names of those that somebody has looked for. */
  private readonly known = new Set<string>();

  constructor(private readonly storage: FileStorage) {}

  /** Null for IDs that make no name. */
  name({ booksID, inventoryID, region, place }: CheckpointPlace): KeptFile | null {
    if (!allNumbers(booksID) || !allNumbers(inventoryID)) return null;
    return `${FOLDER}/${region}-${booksID}-${inventoryID}${place > 0 ? `-${place + 1}` : ""}.json`;
  }

  /** Those that have a quote. */
  places(key: CheckpointKey): readonly number[] {
    const mostLikely = this.storage.list(FOLDER).map(file => Number(/-(\d+)\.json/.exec(file)?.[1]) - 1);
    return [...new Set([0, ...mostLikely])].filter(place => {
      const name = this.name({ ...key, place });
      return name !== null && (this.storage.exists(name) || this.storage.exists(`${name}${PREVIOUS}`));
    });
  }

  /** For any organization. */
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

  /** For a damaged one. One that can't be moved now is moved before the next takes its place. */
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

  /** Done when it is on the device. Throws when it may not be. */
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

  /** Throws when something of it is left, and the file itself is then as it was. */
  clear(key: CheckpointPlace): void {
    const name = this.name(key);
    if (name === null) return;
    // Its previous copy, and what writes that were killed have left: each has the customer in it. A damaged one is no copy.
    for (const other of this.storage.list(FOLDER)) {
      const path = `${FOLDER}/${other}`;
      if (path.startsWith(`${name}.`) && !path.includes(".corrupt-")) this.storage.remove(path);
    }
    this.storage.remove(name);
  }

  /** Throws when any is left, after it has tried each. */
  clearAll(): void {
    for (const name of this.storage.list(FOLDER)) this.storage.tryRemove(`${FOLDER}/${name}`);
    this.storage.remove(FOLDER);
  }

  /**
   * Where the file can't be understood, its previous copy does as well: nothing is sent before that has gone, so it has every
   * write that Zoho may have got.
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
