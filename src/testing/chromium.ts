import { existsSync } from "node:fs";
import { delimiter, join } from "node:path";

const NAMES = ["chromium", "chromium-browser", "google-chrome", "google-chrome-stable", "microsoft-edge"];

const MAC_PLACES = ["Google Chrome", "Chromium", "Microsoft Edge"].map(
  name => `/Applications/${name}.app/Contents/MacOS/${name}`,
);

const WINDOWS_PLACES = ["Google\\Chrome\\Application\\chrome.exe", "Microsoft\\Edge\\Application\\msedge.exe"];

/** The program of a Chromium browser on this computer. The setting TESSAN_BROWSER names another. */
export function chromiumProgram(): string {
  const { env } = process;
  const onPath = (env.PATH ?? "").split(delimiter).flatMap(folder => NAMES.map(name => join(folder, name)));
  const programs = [env.ProgramFiles, env["ProgramFiles(x86)"], env.LOCALAPPDATA].filter(
    folder => folder !== undefined,
  );
  const onWindows = programs.flatMap(folder => WINDOWS_PLACES.map(place => join(folder, place)));
  const found = env.TESSAN_BROWSER || [...onPath, ...MAC_PLACES, ...onWindows].find(existsSync);
  if (!found) throw new Error("No Chromium browser was found. Set TESSAN_BROWSER to the path of one.");
  return found;
}
