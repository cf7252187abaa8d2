import {
  type AppearanceDocument,
  documentObject,
  readDocument,
  withThemes,
} from "../../core/appearance/appearanceDocument";
import { readSyncState, type SyncState } from "../../core/appearance/syncState";
import { deepEqual } from "../../core/values/equal";
import { type JSONObject, objectArray } from "../../core/values/json";
import { KeptChoices } from "../storage/keptChoices";
import type { FileStorage } from "../storage/persistence";

const BEFORE = "appearance-before-sign-in-v1.json";
const UNSENT = "appearance-unsent-v1.json";

/** Appearance that wasn't uploaded to its account before another account signed in. */
export interface UnsentLook {
  readonly look: AppearanceDocument;
  readonly state: SyncState;
}

/** Stores the sync state, and appearances that may still be restored or uploaded. */
export class AppearanceSyncStore {
  /** True while the appearance from before the sign-in is stored, so that the user can restore it. */
  holdsLook: boolean;
  private readonly saved: KeptChoices<SyncState>;
  private readonly unsent: KeptChoices<readonly UnsentLook[]>;

  constructor(private readonly storage: FileStorage) {
    this.saved = new KeptChoices(storage, "appearance-sync-v1.json", { decode: readSyncState });
    this.unsent = new KeptChoices<readonly UnsentLook[]>(storage, UNSENT, {
      decode: ({ looks }) => (objectArray(looks) ?? []).flatMap(readUnsent),
      encode: looks => ({ looks: looks.map(({ look, state }) => ({ look: documentObject(look), state })) }),
    });
    this.holdsLook = storage.exists(BEFORE);
  }

  get state(): SyncState {
    return this.saved.current;
  }

  /** True while another program locks a sync file, so that the sync state is unknown. */
  get isHeld(): boolean {
    return [this.saved, this.unsent].some(({ trouble }) => trouble === "held");
  }

  /** Saves the sync state. Does nothing while the file is locked, because the file may say that the user turned sync off. */
  change(state: SyncState): void {
    if (!this.isHeld && !deepEqual(state, this.state)) this.saved.change(() => state);
  }

  /**
   * Stores the appearance that is about to be replaced. Returns false if that fails. Keeps the themes stored before,
   * because they may exist nowhere else.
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

  /** Appearance from before the sign-in. Null if none is stored or the file is unreadable. */
  heldLook(): AppearanceDocument | null {
    const held = this.storage.read(BEFORE, readDocument);
    return held.kind === "there" ? held.value : null;
  }

  releaseLook(): void {
    this.storage.tryRemove(BEFORE);
    this.holdsLook = false;
  }

  unsentOf(account: string | null): UnsentLook | null {
    return this.unsent.current.find(({ state }) => state.account === account) ?? null;
  }

  /**
   * Stores an appearance that wasn't uploaded, until the user signs in to its account again. Returns false if the file
   * can't be written.
   */
  keepUnsent(look: AppearanceDocument): boolean {
    const { state } = this;
    const kept = withThemes(look, this.unsentOf(state.account)?.look.appearance.themes ?? []);
    const others = (looks: readonly UnsentLook[]) => looks.filter(each => each.state.account !== state.account);
    if (!this.unsent.change(looks => [...others(looks), { look: kept, state }])) return false;
    try {
      this.storage.files.flush(this.storage.path(UNSENT));
      return true;
    } catch (error) {
      console.error(error);
      return false;
    }
  }

  /** Deletes the appearance that `keepUnsent` stored for the account. Does nothing while it may be the only copy. */
  releaseUnsent(account: string): void {
    const isWritten = this.storage.retriedFiles.every(({ trouble }) => trouble !== "unwritten");
    if (!isWritten || !this.unsentOf(account)) return;
    this.unsent.change(looks => looks.filter(({ state }) => state.account !== account));
  }
}

function readUnsent(saved: JSONObject): readonly UnsentLook[] {
  const look = readDocument(saved.look);
  return look ? [{ look, state: readSyncState(saved.state) }] : [];
}
