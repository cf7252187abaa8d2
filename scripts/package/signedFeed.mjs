import { createHash, createPublicKey, sign } from "node:crypto";
import { readFileSync } from "node:fs";
import { basename } from "node:path";
import { say, stop } from "../prepare.mjs";
import { source } from "./source.mjs";

/**
 * Creates the feed that offers an installer to the installed apps. An app accepts it only with the matching public key.
 * @param {string} installer
 * @param {{ version: string, build: string, site?: string | null | undefined }} release
 * @param {import("node:crypto").KeyObject} key Private key for the signature.
 */
export async function signedFeed(installer, { version, build, site = null }, key) {
  const { installerAddress, readUpdate, signedStatement } = await source("core/updates/updateFeed.ts");
  const { isSignedBy } = await source("main/updates/signature.ts");
  const address = await feedAddress(site);
  const bytes = readFileSync(installer);
  const file = basename(installer);
  const sha256 = createHash("sha256").update(bytes).digest("hex");
  const signed = { version, build, file, size: bytes.length, sha256 };
  const signature = sign(null, Buffer.from(signedStatement(signed)), key).toString("base64");
  const feed = JSON.stringify({ ...signed, url: installerAddress(file, address), signature }, null, 2);
  readUpdate(feed, { feed: address, key: publicKey(key) }, isSignedBy); // Throws if the apps would reject the feed.
  return feed;
}

/**
 * Address of the update feed. `site` replaces the public site to try out an update.
 * @param {string | null | undefined} site
 * @returns {Promise<string>}
 */
export async function feedAddress(site) {
  const { feedOn, UPDATE_FEED } = await source("core/updates/updateConfiguration.ts");
  return site ? feedOn(site) : UPDATE_FEED;
}

/**
 * Stops if a higher build is already published, because installed apps accept only a higher one.
 * @param {import("./release.mjs").Release} release
 */
export async function checkBuild({ build, site }) {
  const { isNewerBuild } = await source("core/updates/updateFeed.ts");
  const address = await feedAddress(site);
  const answer = await fetch(address, { signal: AbortSignal.timeout(30_000) }).catch(() => null);
  if (answer?.status === 404) return;
  const published = /** @type {{ build?: string } | null} */ (await answer?.json().catch(() => null));
  if (!published?.build)
    say(`${address} can't be read, so nobody knows whether build ${build} is higher than its last.`);
  else if (!isNewerBuild(build, published.build)) {
    stop(
      `Build ${published.build} is published, and no app takes ${build} for a newer one. Give a higher one with --build.`,
    );
  }
}

/**
 * Public key in the form that the apps store.
 * @param {import("node:crypto").KeyObject} key
 */
export function publicKey(key) {
  return createPublicKey(key).export({ format: "der", type: "spki" }).subarray(-32).toString("base64");
}
