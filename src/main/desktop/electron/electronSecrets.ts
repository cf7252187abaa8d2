import { randomBytes } from "node:crypto";
import { HeldFile } from "../../../app/storage/files";
import type { SafeStorageBox } from "../../../core/storage/secrets";
import { filesReleased } from "../../storage/heldFiles";
import { nodeFiles } from "../../storage/nodeFiles";
import { secretBox } from "../secretBox";

const FILE = "secrets-key.json";

/** Encryption by Windows that only the current user can decrypt. It is slow. */
export interface Keyring {
  isAvailable(): Promise<boolean>;
  encrypt(text: string): Promise<Uint8Array>;
  decrypt(bytes: Uint8Array): Promise<string>;
}

/** Returns functions that encrypt and decrypt the app's secrets. They throw a `HeldFile` while the key's file is locked. */
export async function openSecrets(folder: string, keyring: Keyring, files = nodeFiles): Promise<SafeStorageBox> {
  const file = files.join(folder, FILE);
  const open = () => openBox(file, keyring, files);
  try {
    if (!(await keyring.isAvailable())) return secretBox(null);
    await filesReleased(folder);
    let box = await open();
    const opened = (): SafeStorageBox => {
      if (box) return box;
      open().then(
        found => {
          box ??= found;
        },
        error => console.error(error),
      );
      throw new HeldFile(`${file} is held`);
    };
    return {
      isAvailable: true,
      encrypt: text => opened().encrypt(text),
      decrypt: bytes => opened().decrypt(bytes),
    };
  } catch (error) {
    console.error("Windows doesn't protect what is saved encrypted.", error);
    return secretBox(null);
  }
}

/** Reads the saved key, or creates a new one. Null while another program has the key's file open. */
async function openBox(file: string, keyring: Keyring, files: typeof nodeFiles): Promise<SafeStorageBox | null> {
  try {
    const sealed = files.read(file);
    if (sealed) return secretBox(await keyring.decrypt(sealed));
  } catch (error) {
    if (error instanceof HeldFile) return null;
    console.error("The key of what is saved encrypted can't be read.", error);
  }
  const newKey = randomBytes(32).toString("base64");
  const sealed = await keyring.encrypt(newKey);
  const box = secretBox(newKey);
  let isKept = false;
  return {
    ...box,
    encrypt(text) {
      // The new key is saved only when it is used, because the next start may be able to read the old one again.
      if (!isKept) files.replace(file, sealed, { flush: true });
      isKept = true;
      return box.encrypt(text);
    },
  };
}
