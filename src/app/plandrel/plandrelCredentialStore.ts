import { decodePlandrelConnection, type PlandrelConnection } from "../../core/plandrel/plandrelConnection";
import type { SafeStorageBox } from "../../core/storage/secrets";
import { TessanError } from "../../core/values/errors";
import { objectValue } from "../../core/values/json";
import { HeldFile } from "../storage/files";
import type { FileStorage } from "../storage/persistence";

const FILE = "sign-in-v1.json";
const LEGACY_SQUARE_TOKEN = "square-token.bin";

/** The saved sign-in, encrypted. Where nothing can be protected it is kept until the app quits, and never written. */
export class PlandrelCredentialStore {
  private unwritten: PlandrelConnection | null = null;

  constructor(
    private readonly storage: FileStorage,
    private readonly box: SafeStorageBox,
  ) {}

  /** Why a sign-in will not outlive the app, or null. */
  get warning(): string | null {
    return this.box.isAvailable
      ? null
      : "This computer can't protect a saved sign-in, so you will sign in again after Tessan quits.";
  }

  /** Throws when there is one that can't be decrypted or read, and a `HeldFile` while another program has it. */
  read(): PlandrelConnection | null {
    if (this.unwritten) return this.unwritten;
    const saving = this.storage.read(FILE, objectValue);
    if (saving.kind === "missing") return null;
    if (saving.kind === "held") throw new HeldFile("Another program is using the file. Tessan tries again.");
    const sealed = saving.kind === "there" ? saving.value.sealed : null;
    const saved = typeof sealed === "string" ? JSON.parse(this.box.decrypt(fromBase64(sealed))) : null;
    return decodePlandrelConnection(saved);
  }

  /** Flushed: the service has already forgotten the tokens that were saved before. */
  save(connection: PlandrelConnection): void {
    if (this.box.isAvailable) {
      this.storage.read(FILE, objectValue); // It may have been held until now, and this one takes its place.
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

  /** Saved by an earlier version, which reached Square by itself. */
  removeLegacySquareToken(): void {
    this.storage.remove(LEGACY_SQUARE_TOKEN);
  }
}

function fromBase64(text: string): Uint8Array {
  return Uint8Array.from(atob(text), character => character.charCodeAt(0));
}
