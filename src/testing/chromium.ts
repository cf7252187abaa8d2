import { fileURLToPath } from "node:url";
import { type Browser, chromium } from "playwright-core";
import { headlessProgram } from "../../scripts/chromium.mjs";

const FONTS = fileURLToPath(new URL("fonts.conf", import.meta.url));

/** The browser of every test and picture. */
export function launchChromium(): Promise<Browser> {
  const executablePath = headlessProgram();
  if (!executablePath) throw new Error("No Chromium browser was found. Set TESSAN_BROWSER to the path of its program.");
  return chromium.launch({ executablePath, env: { ...process.env, FONTCONFIG_FILE: FONTS } });
}
