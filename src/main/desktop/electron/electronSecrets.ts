import { randomBytes } from "node:crypto";
import type { SafeStorageBox } from "../../../core/storage/secrets";
import { filesReleased } from "../../storage/heldFiles";
import { nodeFiles } from "../../storage/nodeFiles";
import { secretBox } from "../secretBox";

const FILE = "secrets-key.json";

/** Windows encrypts for the person, and takes its time over it. */
export interface Keyring {
  isAvailable(): Promise<boolean>;
  encrypt(text: string): Promise<Uint8Array>;
  decrypt(bytes: Uint8Array): Promise<string>;
}

/**
 * Windows protects one key in this folder, and the key protects all else. So what is saved while the person signs out of
 * Windows is encrypted at once: the process ends right after it.
 */
export async function openSecrets(folder: string, keyring: Keyring): Promise<SafeStorageBox> {
  if (!(await keyring.isAvailable())) return secretBox(null);
  await filesReleased(folder);
  const file = nodeFiles.join(folder, FILE);
  const key = await savedKey(file, keyring);
  if (key !== null) return secretBox(key);

  const newKey = randomBytes(32).toString("base64");
  const sealed = await keyring.encrypt(newKey);
  const box = secretBox(newKey);
  let isKept = false;
  return {
    ...box,
    encrypt(text) {
      // Not sooner: until then the key before may yet be read by the next start.
      if (!isKept) nodeFiles.replace(file, sealed, { flush: true });
      isKept = true;
      return box.encrypt(text);
    },
  };
}

async function savedKey(file: string, keyring: Keyring): Promise<string | null> {
  try {
    const sealed = nodeFiles.read(file);
    return sealed && (await keyring.decrypt(sealed));
  } catch (error) {
    console.error("The key of what is saved encrypted can't be read.", error);
    return null;
  }
}
