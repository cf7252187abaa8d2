import { joinedHolds, readHolds, savedHolds } from "../../core/squareSales/hold/savedHolds";
import { SquareHolds } from "../../core/squareSales/hold/squareHolds";
import { deepEqual } from "../../core/values/equal";
import { objectValue } from "../../core/values/json";
import { PREVIOUS } from "../storage/keptFiles";
import type { FileStorage } from "../storage/persistence";

const FILE = "square-holds-v2.json";

/**
 * Saves claims of Square sales and review actions until their outcome is known, by organization. Unreadable data is
 * never overwritten, and blocks sending for its organization.
 */
export class SquareHoldStore {
  constructor(private readonly storage: FileStorage) {}

  get whyUnsaved(): string {
    return this.storage.whyUnsaved(FILE);
  }

  /** Returns null if the saved operations can't be read. */
  read(organizationID: string): SquareHolds | null {
    try {
      return readHolds(this.organizations().get(organizationID));
    } catch (error) {
      console.error(error);
      return null;
    }
  }

  /**
   * Saves immediately. Returns true only if the file is confirmed to contain exactly these operations for the
   * organization.
   */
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

  /** Saved data by organization ID, merged with the previous version of the file. Throws if either file is unreadable. */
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
