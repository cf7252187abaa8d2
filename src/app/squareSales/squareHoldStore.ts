import { joinedHolds, readHolds, savedHolds } from "../../core/squareSales/hold/savedHolds";
import { SquareHolds } from "../../core/squareSales/hold/squareHolds";
import { deepEqual } from "../../core/values/equal";
import { objectValue } from "../../core/values/json";
import { PREVIOUS } from "../storage/keptFiles";
import type { FileStorage } from "../storage/persistence";

const FILE = "square-holds-v2.json";

/**
 * The claims of Square sales and the review actions whose outcome isn't known yet, by organization. What can't be read is
 * never written over, and nothing may be sent for its organization.
 */
export class SquareHoldStore {
  constructor(private readonly storage: FileStorage) {}

  get whyUnsaved(): string {
    return this.storage.whyUnsaved(FILE);
  }

  /** Null when they can't be read. */
  read(organizationID: string): SquareHolds | null {
    try {
      return readHolds(this.organizations().get(organizationID));
    } catch (error) {
      console.error(error);
      return null;
    }
  }

  /** Writes at once. Gives true only when the device has these holds and no others of the organization, for certain. */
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

  /** Each organization's own entry. Throws when a file can't be read as a whole. */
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
