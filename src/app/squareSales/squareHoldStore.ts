import { joinedHolds, readHolds, savedHolds } from "../../core/squareSales/hold/savedHolds";
import { SquareHolds } from "../../core/squareSales/hold/squareHolds";
import { deepEqual } from "../../core/values/equal";
import { objectValue } from "../../core/values/json";
import { PREVIOUS } from "../storage/keptFiles";
import type { FileStorage } from "../storage/persistence";

const FILE = "square-holds-v2.json";

/** File with the unfinished requests for Square sales, by organization. Unreadable data is never overwritten. */
export class SquareHoldStore {
  constructor(private readonly storage: FileStorage) {}

  get whyUnsaved(): string {
    return this.storage.whyUnsaved(FILE);
  }

  /** Unfinished requests of an organization. Null if they can't be read. */
  read(organizationID: string): SquareHolds | null {
    try {
      return readHolds(this.organizations().get(organizationID));
    } catch (error) {
      console.error(error);
      return null;
    }
  }

  /** Saves the requests immediately, then reads the file to check them. Returns false if anything failed. */
  async save(organizationID: string, holds: SquareHolds): Promise<boolean> {
    try {
      const organizations = this.organizations();
      if (!readHolds(organizations.get(organizationID))) return false;
      if (SquareHolds.isEmpty(holds)) organizations.delete(organizationID);
      else organizations.set(organizationID, savedHolds(holds));
      this.storage.write(FILE, Object.fromEntries(organizations), { flush: true });
      const kept = this.read(organizationID);
      return kept !== null && deepEqual(savedHolds(kept), savedHolds(holds)) && (await this.storage.durable(FILE));
    } catch (error) {
      console.error(error);
      return false;
    }
  }

  /** Saved data by organization ID, merged from the file and its previous version. Throws if either is unreadable. */
  private organizations(): Map<string, unknown> {
    const organizations = this.entries(FILE);
    for (const [id, previous] of this.entries(`${FILE}${PREVIOUS}`)) {
      organizations.set(id, joinedHolds(organizations.get(id), previous));
    }
    return organizations;
  }

  private entries(name: typeof FILE | `${typeof FILE}${typeof PREVIOUS}`): Map<string, unknown> {
    const saved = this.storage.read(name, objectValue);
    if (saved.kind === "missing") return new Map();
    if (saved.kind !== "there") throw new Error(`${name} is ${saved.kind}.`);
    return new Map(Object.entries(saved.value));
  }
}
