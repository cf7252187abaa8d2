import { createCipheriv, createDecipheriv, hash, randomBytes } from "node:crypto";
import type { SafeStorageBox } from "../../core/storage/secrets";

const CIPHER = "aes-256-gcm";
const NONCE_SIZE = 12;
const TAG_SIZE = 16;

/** Encrypts and decrypts secrets with a key. Without a key, both throw. */
export function secretBox(key: string | null): SafeStorageBox {
  const bytes = key === null ? null : hash("sha256", key, "buffer");
  const usable = (): Buffer => {
    if (!bytes) throw new Error("Secrets can't be kept on this computer.");
    return bytes;
  };
  return {
    isAvailable: bytes !== null,
    encrypt(text) {
      const nonce = randomBytes(NONCE_SIZE);
      const cipher = createCipheriv(CIPHER, usable(), nonce);
      const encrypted = [cipher.update(text, "utf8"), cipher.final()];
      return new Uint8Array(Buffer.concat([nonce, cipher.getAuthTag(), ...encrypted]));
    },
    decrypt(sealed) {
      const decipher = createDecipheriv(CIPHER, usable(), sealed.subarray(0, NONCE_SIZE));
      decipher.setAuthTag(sealed.subarray(NONCE_SIZE, NONCE_SIZE + TAG_SIZE));
      const text = [decipher.update(sealed.subarray(NONCE_SIZE + TAG_SIZE)), decipher.final()];
      return Buffer.concat(text).toString();
    },
  };
}
