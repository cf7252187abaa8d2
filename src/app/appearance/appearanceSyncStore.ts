import {
  type AppearanceDocument,
  documentObject,
  readDocument,
  withThemes,
} from "../../core/appearance/appearanceDocument";
import { readSyncState, type SyncState } from "../../core/appearance/syncState";
import { deepEqual } from "../../core/values/equal";
import type { FileStorage } from "../storage/persistence";

const STATE = "appearance-sync-v1.json";
const BEFORE = "appearance-before-sign-in-v1.json";

/** What the sync has to know after a restart. */
export class AppearanceSyncStore {
  state: SyncState;
  /** A sign-in has put the account's look in the place of this device's, and nobody has said yet whether that is well. */
  holdsLook: boolean;

  constructor(private readonly storage: FileStorage) {
    this.state = readSyncState(storage.read(STATE));
    this.holdsLook = storage.exists(BEFORE);
  }

  change(state: SyncState): void {
    if (deepEqual(state, this.state)) return;
    this.state = state;
    this.storage.tryWrite(STATE, state);
  }

  /**
   * Keeps the look that is about to be replaced. False when it can't be kept. Of one that is still kept from an earlier
   * sign-in the themes stay: they may be nowhere else.
   */
  holdLook(look: AppearanceDocument): boolean {
    try {
      const held = withThemes(look, this.heldLook()?.appearance.themes ?? []);
      this.storage.write(BEFORE, documentObject(held), { flush: true });
      this.holdsLook = true;
      return true;
    } catch (error) {
      console.error(error);
      return false;
    }
  }

  /** Null when there is none that can be read. */
  heldLook(): AppearanceDocument | null {
    return readDocument(this.storage.read(BEFORE));
  }

  releaseLook(): void {
    this.storage.tryRemove(BEFORE);
    this.holdsLook = false;
  }
}
