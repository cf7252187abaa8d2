import { createPublicKey, verify } from "node:crypto";
import type { CheckSignature } from "../../core/updates/updateFeed";

/** Bytes that Node.js expects before the 32 bytes of an Ed25519 key (RFC 8410). */
const ED25519_PREFIX = Buffer.from("302a300506032b6570032100", "hex");

export const isSignedBy: CheckSignature = (text, signature, key) => {
  try {
    const bytes = Buffer.concat([ED25519_PREFIX, Buffer.from(key, "base64")]);
    const publicKey = createPublicKey({ key: bytes, format: "der", type: "spki" });
    return verify(null, Buffer.from(text), publicKey, Buffer.from(signature, "base64"));
  } catch {
    return false;
  }
};
