import { decodePlandrelConnection, type PlandrelConnection } from "../../core/plandrel/plandrelConnection";
import type { SafeStorageBox } from "../../core/storage/secrets";
import { TessanError } from "../../core/values/errors";
import { objectValue } from "../../core/values/json";
import { HeldFile } from "../storage/files";
import type { FileStorage } from "../storage/persistence";

const FILE = "sign-in-v1.json";
const LEGACY_SQUARE_TOKEN = "square-token.bin";

/** Saves the sign-in encrypted. If this computer offers no encryption, the sign-in is kept in memory until the app quits. */
export class PlandrelCredentialStore {
  private unwritten: PlandrelConnection | null = null;

  constructor(
    private readonly storage: FileStorage,
    private readonly box: SafeStorageBox,
  ) {}

  /** Why a sign-in is lost when the app quits. Null if this computer can save it. */
  get warning(): string | null {
    return this.box.isAvailable
      ? null
      : "This computer can't protect a saved sign-in, so you will sign in again after Tessan quits.";
  }

  /** Returns the saved sign-in, or null if there is none. Throws a `HeldFile` if another program locks the file. */
  read(): PlandrelConnection | null {
    if (this.unwritten) return this.unwritten;
    const saving = this.storage.read(FILE, objectValue);
    if (saving.kind === "missing") return null;
    if (saving.kind === "held") throw new HeldFile("Another program is using the file. Tessan tries again.");
    const sealed = saving.kind === "there" ? saving.value.sealed : null;
    const saved = typeof sealed === "string" ? JSON.parse(this.box.decrypt(fromBase64(sealed))) : null;
    return decodePlandrelConnection(saved);
  }

  /**
   * Saves the sign-in. Flushes the file to disk at once, because the service may already have revoked the previous
   * tokens.
   */
  save(connection: PlandrelConnection): void {
    if (this.box.isAvailable) {
      this.storage.read(FILE, objectValue); // Needed first, because `write` refuses to replace a file that was locked when last read.
      const sealed = btoa(String.fromCharCode(...this.box.encrypt(JSON.stringify(connection))));
      this.storage.write(FILE, { sealed }, { flush: true });
      this.unwritten = null;
    } else {
      this.delete();
      this.unwritten = connection;
    }
  }

  delete(): void {
    try {
      this.storage.removeAll(FILE);
    } catch {
      throw TessanError.message("Windows could not remove the saved Plandrel sign-in. Try again.");
    }
    this.unwritten = null;
  }

  /** Deletes the Square token of an earlier app version, which called Square directly. */
  removeLegacySquareToken(): void {
    this.storage.remove(LEGACY_SQUARE_TOKEN);
  }
}

function fromBase64(text: string): Uint8Array {
  return Uint8Array.from(atob(text), character => character.charCodeAt(0));
}
