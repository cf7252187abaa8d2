import { execFileSync } from "node:child_process";
import { existsSync } from "node:fs";
import { delimiter, join } from "node:path";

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

/** Installs one with the fonts that the pages need, where that takes no question: as root of a Debian system. */
export function installChromium() {
  if (!existsSync("/etc/debian_version") || process.getuid?.() !== 0) return;
  for (const args of [["update"], ["install", "--yes", "--no-install-recommends", "chromium", "fonts-open-sans"]]) {
    execFileSync("apt-get", ["--quiet", ...args], {
      stdio: ["ignore", "ignore", "inherit"],
      env: { ...process.env, DEBIAN_FRONTEND: "noninteractive" },
    });
  }
}
