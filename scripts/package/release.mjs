import { spawnSync } from "node:child_process";
import { createPrivateKey } from "node:crypto";
import { readFileSync } from "node:fs";
import { isAbsolute, join, relative, resolve } from "node:path";
import { parseArgs } from "node:util";
import { root } from "../folders.mjs";
import { stop } from "../prepare.mjs";

/**
 * @typedef {object} Release
 * @property {string} version
 * @property {string} build
 * @property {string} revision
 * @property {string | null} preview Number of the preview, or null for a release.
 * @property {import("node:crypto").KeyObject | null} key Private key that signs the update feed. Null for an app without updates.
 * @property {string | null | undefined} [site] Test address that replaces the release site.
 */

/**
 * Reads the release from the command line. Missing values come from `package.json` and Git.
 * @param {string[]} args
 * @returns {Release}
 */
export function releaseAskedFor(args) {
  const { version, build, revision, preview = null, key, site = null } = options(args);
  const release = {
    version: version ?? JSON.parse(readFileSync(join(root, "package.json"), "utf8")).version,
    build: build ?? commitCount(),
    revision: (revision ?? git("rev-parse", "HEAD")).slice(0, 7),
    preview,
    key: key === undefined ? null : signingKey(key),
    site: site?.replace(/\/+$/, ""),
  };
  if (!/^\d+\.\d+\.\d+$/.test(release.version)) stop("A version has three numbers, such as 0.16.0.");
  if (!/^\d+(\.\d+)*$/.test(release.build)) stop("A build has numbers and dots only, such as 1674.1.");
  if (!/^[\da-f]{7}$/.test(release.revision)) stop("A revision has at least 7 hexadecimal digits.");
  if (preview !== null && !/^[1-9]\d*$/.test(preview)) stop("A preview has the number of its pull request.");
  if (site !== null && key === undefined) stop("Only an app with a key looks for updates, so --site needs --key.");
  if (site !== null && !/^https:\/\/[^\s?#]+$/.test(site)) stop("A site for trying has an address with https.");
  if (preview !== null && key !== undefined) stop("A preview doesn't update itself, so it takes no key.");
  if (key !== undefined && revision === undefined && git("status", "--porcelain") !== "") {
    stop("Commit all changes first: a release names the revision that it is made from.");
  }
  return release;
}

/** @param {string[]} args */
function options(args) {
  const text = /** @type {const} */ ({ type: "string" });
  try {
    const known = { version: text, build: text, revision: text, preview: text, key: text, site: text };
    return parseArgs({ args, options: known }).values;
  } catch (error) {
    stop(error instanceof Error ? error.message : String(error));
  }
}

/** @param {string} file */
function signingKey(file) {
  const place = relative(root, resolve(file));
  if (!place.startsWith("..") && !isAbsolute(place)) {
    stop("The key lies inside the project, and would be published with it. Move it to a safe place outside.");
  }
  try {
    const key = createPrivateKey(readFileSync(file));
    if (key.asymmetricKeyType === "ed25519") return key;
  } catch (error) {
    console.error(error);
  }
  stop("The key has to be a file with an Ed25519 private key in PEM.");
}

/** Number of the build. Refuses an incomplete clone, whose count is too low: installed apps would ignore the update. */
function commitCount() {
  if (git("rev-parse", "--is-shallow-repository") === "true") {
    stop("This clone lacks the earlier commits, and the build is their number. Give it with --build.");
  }
  return git("rev-list", "--count", "HEAD");
}

/** @param {readonly string[]} args */
function git(...args) {
  const { status, stdout } = spawnSync("git", args, { cwd: root, encoding: "utf8" });
  if (status !== 0) stop("Git doesn't know this folder. Without it, --build and --revision have to be given.");
  return stdout.trim();
}
