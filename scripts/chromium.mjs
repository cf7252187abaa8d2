import { spawnSync } from "node:child_process";
import { existsSync } from "node:fs";
import { delimiter, join } from "node:path";
import { say, stop } from "./prepare.mjs";

const NAMES = ["chromium", "chromium-browser", "google-chrome", "google-chrome-stable", "microsoft-edge"];
const ON_MAC = ["Google Chrome", "Chromium", "Microsoft Edge"].map(
  name => `/Applications/${name}.app/Contents/MacOS/${name}`,
);
const ON_WINDOWS = ["Google/Chrome/Application/chrome.exe", "Microsoft/Edge/Application/msedge.exe"];

/** The program of a Chromium browser on this computer, or null. The setting TESSAN_BROWSER names another. */
export function chromiumProgram() {
  const { TESSAN_BROWSER, PATH = "", ProgramFiles = "", LOCALAPPDATA = "" } = process.env;
  if (TESSAN_BROWSER) return TESSAN_BROWSER;
  const onPath = PATH.split(delimiter).flatMap(folder => NAMES.map(name => join(folder, name)));
  const folders = [ProgramFiles, process.env["ProgramFiles(x86)"] ?? "", LOCALAPPDATA];
  const onWindows = folders.flatMap(folder => ON_WINDOWS.map(place => join(folder, place)));
  return [...onPath, ...ON_MAC, ...onWindows].find(existsSync) ?? null;
}

/** Sees to a browser for the tests: as root of a Debian system it is installed, with the fonts that the pages need. */
export function prepareBrowser() {
  const canInstall = existsSync("/etc/debian_version") && process.getuid?.() === 0;
  if (!chromiumProgram() && canInstall) {
    say("Installing Chromium for the tests. This takes a minute.");
    apt("update");
    apt("install", "--yes", "--no-install-recommends", "chromium", "fonts-open-sans");
  }
  if (!chromiumProgram()) {
    stop("The tests need Chromium, Chrome or Edge. Install one, or set TESSAN_BROWSER to the path of its program.");
  }
}

/** @param {readonly string[]} args */
function apt(...args) {
  const env = { ...process.env, DEBIAN_FRONTEND: "noninteractive" };
  const { status } = spawnSync("apt-get", ["--quiet", ...args], { env, stdio: ["ignore", "ignore", "inherit"] });
  if (status !== 0) stop(`Chromium could not be installed: apt-get ${args[0]} failed.`);
}
