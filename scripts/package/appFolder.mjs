import { spawnSync } from "node:child_process";
import { cpSync, mkdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { join, relative } from "node:path";
import { root } from "../folders.mjs";
import { stop } from "../prepare.mjs";
import { feedAddress, publicKey } from "./signedFeed.mjs";
import { source } from "./source.mjs";

/** Files of `dist` that aren't packed: the app's browser version, and the stamp of the last build. */
const STAYS_HERE = ["browser.js", "desktop", ".tessan", join("licenses", "browser.js.md")];

/**
 * Creates the folder to be packed, with the built app and a `package.json` that contains the version and build.
 * @param {string} folder
 * @param {import("./release.mjs").Release} release
 */
export async function makeAppFolder(folder, release) {
  const dist = join(root, "dist");
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder, { recursive: true });
  cpSync(dist, join(folder, "dist"), {
    recursive: true,
    filter: file => !STAYS_HERE.includes(relative(dist, file)),
  });
  const description = await packageDescription(release);
  writeFileSync(join(folder, "package.json"), JSON.stringify(description, null, 2));
  return description;
}

/** @param {import("./release.mjs").Release} release */
export async function packageDescription({ version, build, revision, preview, key, site = null }) {
  const { MAKER } = await source("core/maker.ts");
  const { AppStorageIdentity } = await source("core/storage/appStorageIdentity.ts");
  const { name, productName, description, type, main } = JSON.parse(readFileSync(join(root, "package.json"), "utf8"));
  const bundleID = AppStorageIdentity.releasedBundleID;
  return {
    // Windows distinguishes a preview from the released app by these two names. A preview's `name` begins with "pr-",
    // because it is also the install folder: an installer ends every program whose path begins with its own folder.
    name: preview ? `pr-${preview}-${name}` : name,
    productName: preview ? `${productName} PR ${preview}` : productName,
    version,
    description,
    author: MAKER.company.name,
    type,
    main,
    quorvel: {
      bundleID: preview ? `${bundleID}.preview.pr${preview}` : bundleID,
      version,
      build,
      revision,
      ...(key && { updateFeed: await feedAddress(site), updateKey: publicKey(key) }),
    },
  };
}

/**
 * Checks that the folder is complete, by searching for an item through its quoting server. That server needs no
 * desktop.
 * @param {string} folder
 * @param {string} version
 */
export function checkAppFolder(folder, version) {
  const ask = (/** @type {number} */ id, /** @type {string} */ method, /** @type {object} */ params) =>
    `${JSON.stringify({ jsonrpc: "2.0", id, method, params })}\n`;
  const client = { protocolVersion: "2025-06-18", capabilities: {}, clientInfo: { name: "package", version } };
  const search = { name: "search_catalog", arguments: { query: "b30" } };
  const { stdout, stderr } = spawnSync(process.execPath, [join(folder, "dist", "quotingServer.cjs"), "--demo"], {
    input: ask(1, "initialize", client) + ask(2, "tools/call", search),
    encoding: "utf8",
    timeout: 60_000,
  });
  const replies = stdout
    .trim()
    .split("\n")
    .map(line => JSON.parse(line || "{}").result);
  if (replies[0]?.serverInfo?.version !== version || !replies[1]?.structuredContent?.items?.length) {
    stop(`The folder to be packed isn't whole: its quoting server doesn't work.\n${stdout}${stderr}`);
  }
}
