import {
  type AppearanceDocument,
  documentObject,
  readDocument,
  withThemes,
} from "../../core/appearance/appearanceDocument";
import { readSyncState, type SyncState } from "../../core/appearance/syncState";
import { deepEqual } from "../../core/values/equal";
import { KeptChoices } from "../storage/keptChoices";
import type { FileStorage } from "../storage/persistence";

const BEFORE = "appearance-before-sign-in-v1.json";

/** What the sync has to know after a restart. */
export class AppearanceSyncStore {
  /** A sign-in has put the account's look in the place of this device's, and nobody has said yet whether that is well. */
  holdsLook: boolean;
  private readonly saved: KeptChoices<SyncState>;

  constructor(private readonly storage: FileStorage) {
    this.saved = new KeptChoices(storage, "appearance-sync-v1.json", { decode: readSyncState });
    this.holdsLook = storage.exists(BEFORE);
  }

  get state(): SyncState {
    return this.saved.current;
  }

  /** Another program has the file, so nobody knows yet how far the account has this device's look. */
  get isHeld(): boolean {
    return this.saved.trouble === "held";
  }

  /** Nothing changes while the file is held: it may say that somebody turned sync off. */
  change(state: SyncState): void {
    if (!this.isHeld && !deepEqual(state, this.state)) this.saved.change(() => state);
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
    const held = this.storage.read(BEFORE, readDocument);
    return held.kind === "there" ? held.value : null;
  }

  releaseLook(): void {
    this.storage.tryRemove(BEFORE);
    this.holdsLook = false;
  }
}
