import { existsSync } from "node:fs";
import { join } from "node:path";
import { root } from "../folders.mjs";
import { npm, say, upToDate } from "../prepare.mjs";

/** Debian packages that a test needs to make an installer, each with the path of its program. */
export const INSTALLER_TOOLS = { nsis: "/usr/bin/makensis", "7zip": "/usr/bin/7zz" };
const STAMP = "scripts/package/node_modules/.tessan";

/** Installs the npm packages that make the installer. */
export async function preparePackager() {
  await upToDate(STAMP, ["scripts/package/package-lock.json"], async () => {
    say("Installing what makes the installer. This takes a minute the first time.");
    const options = ["--ignore-scripts", "--prefer-offline", "--no-audit", "--no-fund", "--loglevel=error"];
    if ((await npm("ci", "--prefix", join("scripts", "package"), ...options)) !== 0) {
      throw new Error("What makes the installer could not be installed. Is the npm registry in reach?");
    }
  });
}

/** Names of the tools that a test of the installer needs, but this computer lacks. */
export function missingTools() {
  const needed = { ...INSTALLER_TOOLS, "electron-builder": join(root, STAMP) };
  return Object.entries(needed).flatMap(([name, file]) => (existsSync(file) ? [] : [name]));
}
