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

/** What an account hadn't got yet when somebody else signed in here. */
export interface UnsentLook {
  readonly look: AppearanceDocument;
  readonly state: SyncState;
}

/** What the sync has to know after a restart. */
export class AppearanceSyncStore {
  /** A sign-in has put the account's look in the place of this device's, and nobody has said yet whether that is well. */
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

  /** Another program has a file, so nobody knows yet how far the account has this device's look. */
  get isHeld(): boolean {
    return [this.saved, this.unsent].some(({ trouble }) => trouble === "held");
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

  unsentOf(account: string | null): UnsentLook | null {
    return this.unsent.current.find(({ state }) => state.account === account) ?? null;
  }

  /**
   * Keeps the look for the account that it is still to be sent to. False when only this run knows it, until it can be
   * written.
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

  /** Once it is in use again. It stays while that can't be written. */
  releaseUnsent(account: string): void {
    const isWritten = this.storage.choices.every(({ trouble }) => trouble !== "unwritten");
    if (!isWritten || !this.unsentOf(account)) return;
    this.unsent.change(looks => looks.filter(({ state }) => state.account !== account));
  }
}

function readUnsent(saved: JSONObject): readonly UnsentLook[] {
  const look = readDocument(saved.look);
  return look ? [{ look, state: readSyncState(saved.state) }] : [];
}
