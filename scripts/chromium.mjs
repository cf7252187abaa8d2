import { spawnSync } from "node:child_process";
import { existsSync, mkdirSync, writeFileSync } from "node:fs";
import { basename, delimiter, dirname, join } from "node:path";
import { root } from "./folders.mjs";
import { say, stop } from "./prepare.mjs";

const NAMES = ["chromium", "chromium-browser", "google-chrome", "google-chrome-stable", "microsoft-edge"];
const ON_MAC = ["Google Chrome", "Chromium", "Microsoft Edge"].map(
  name => `/Applications/${name}.app/Contents/MacOS/${name}`,
);
const ON_WINDOWS = ["Google/Chrome/Application/chrome.exe", "Microsoft/Edge/Application/msedge.exe"];
const SHELLS = ["chromium-headless-shell", "chrome-headless-shell"];
/** Debian packages with the fonts of `fonts.conf`. A package counts as installed if its file exists. */
const FONTS = {
  "fonts-open-sans": "/usr/share/fonts/truetype/open-sans/OpenSans-Regular.ttf",
  "fonts-liberation": "/usr/share/fonts/truetype/liberation/LiberationSans-Regular.ttf",
  "fonts-dejavu-core": "/usr/share/fonts/truetype/dejavu/DejaVuSansMono.ttf",
};

/**
 * Path of a Chromium browser that can show a window, or null. The environment variable TESSAN_BROWSER overrides the
 * search.
 */
export function chromiumProgram() {
  const { TESSAN_BROWSER, ProgramFiles = "", LOCALAPPDATA = "" } = process.env;
  if (TESSAN_BROWSER && !/headless[-_]shell/i.test(basename(TESSAN_BROWSER))) return TESSAN_BROWSER;
  const folders = [ProgramFiles, process.env["ProgramFiles(x86)"] ?? "", LOCALAPPDATA];
  const onWindows = folders.flatMap(folder => ON_WINDOWS.map(place => join(folder, place)));
  return onPath(NAMES) ?? [...ON_MAC, ...onWindows].find(existsSync) ?? null;
}

/**
 * Path of a browser for tests and pictures, or null. Prefers the headless shell, which draws like a complete Chromium
 * in half the time.
 */
export function headlessProgram() {
  return process.env.TESSAN_BROWSER || (onPath(SHELLS) ?? chromiumProgram());
}

/**
 * Makes sure that there is a browser for the tests. As root on Debian, installs it with the fonts that the pages need.
 * @param {Readonly<Record<string, string>>} more Other Debian packages that the tests need, each with a file that shows whether it is installed.
 */
export function prepareBrowser(more = {}) {
  if (existsSync("/etc/debian_version") && process.getuid?.() === 0) installMissing({ ...FONTS, ...more });
  if (!headlessProgram()) {
    stop("The tests need Chromium, Chrome or Edge. Install one, or set TESSAN_BROWSER to the path of its program.");
  }
}

/**
 * After a failed installation, doesn't try again at each run if any browser is available.
 * @param {Readonly<Record<string, string>>} packages
 */
function installMissing(packages) {
  const missing = Object.entries(packages).flatMap(([name, file]) => (existsSync(file) ? [] : [name]));
  const needsShell = !process.env.TESSAN_BROWSER && !onPath(SHELLS);
  const failed = join(root, "node_modules", ".tessan-apt-failed");
  if ((!needsShell && missing.length === 0) || (existsSync(failed) && headlessProgram())) return;
  say("Installing the browser, the fonts and the programs for the tests. This takes a minute.");
  apt("update");
  const hasRest = missing.length === 0 || install(...missing);
  const hasShell = !needsShell || install("chromium-headless-shell");
  if (!headlessProgram()) install("chromium");
  if (hasRest && hasShell) return;
  say(`Not all of it could be installed. To try again, remove ${failed}.`);
  mkdirSync(dirname(failed), { recursive: true });
  writeFileSync(failed, "");
}

/** @param {readonly string[]} names */
function onPath(names) {
  const folders = (process.env.PATH ?? "").split(delimiter);
  return folders.flatMap(folder => names.map(name => join(folder, name))).find(existsSync);
}

/** @param {readonly string[]} packages */
function install(...packages) {
  return apt("install", "--yes", "--no-install-recommends", ...packages);
}

/** @param {readonly string[]} args */
export function apt(...args) {
  const env = { ...process.env, DEBIAN_FRONTEND: "noninteractive" };
  return spawnSync("apt-get", ["--quiet", ...args], { env, stdio: ["ignore", "ignore", "inherit"] }).status === 0;
}
