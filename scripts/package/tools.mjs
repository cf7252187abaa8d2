import { existsSync } from "node:fs";
import { join } from "node:path";
import { root } from "../folders.mjs";
import { npm, say, upToDate } from "../prepare.mjs";

/** Debian's packages with which a test makes an installer, and the program of each. */
export const INSTALLER_TOOLS = { nsis: "/usr/bin/makensis", "7zip": "/usr/bin/7zz" };
const STAMP = "scripts/package/node_modules/.tessan";

/** Installs what makes the installer. */
export async function preparePackager() {
  await upToDate(STAMP, ["scripts/package/package-lock.json"], async () => {
    say("Installing what makes the installer. This takes a minute the first time.");
    const options = ["--ignore-scripts", "--prefer-offline", "--no-audit", "--no-fund", "--loglevel=error"];
    if ((await npm("ci", "--prefix", join("scripts", "package"), ...options)) !== 0) {
      throw new Error("What makes the installer could not be installed. Is the npm registry in reach?");
    }
  });
}

/** Whatever a test of the installer needs and this computer lacks, by name. */
export function missingTools() {
  const needed = { ...INSTALLER_TOOLS, "electron-builder": join(root, STAMP) };
  return Object.entries(needed).flatMap(([name, file]) => (existsSync(file) ? [] : [name]));
}
