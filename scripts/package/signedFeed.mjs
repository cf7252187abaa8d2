import { createHash, createPublicKey, sign } from "node:crypto";
import { readFileSync } from "node:fs";
import { basename } from "node:path";
import { source } from "./source.mjs";

/**
 * The feed that offers an installer to every app with the other half of the key.
 * @param {string} installer
 * @param {{ version: string, build: string }} release
 * @param {import("node:crypto").KeyObject} key The private one.
 */
export async function signedFeed(installer, { version, build }, key) {
  const { installerAddress, readUpdate, signedStatement } = await source("core/updates/updateFeed.ts");
  const { isSignedBy } = await source("main/updates/signature.ts");
  const bytes = readFileSync(installer);
  const file = basename(installer);
  const sha256 = createHash("sha256").update(bytes).digest("hex");
  const signed = { version, build, file, size: bytes.length, sha256 };
  const signature = sign(null, Buffer.from(signedStatement(signed)), key).toString("base64");
  const feed = JSON.stringify({ ...signed, url: installerAddress(file), signature }, null, 2);
  readUpdate(feed, publicKey(key), isSignedBy); // What the apps would refuse isn't published.
  return feed;
}

/**
 * As the apps have it.
 * @param {import("node:crypto").KeyObject} key
 */
export function publicKey(key) {
  return createPublicKey(key).export({ format: "der", type: "spki" }).subarray(-32).toString("base64");
}
