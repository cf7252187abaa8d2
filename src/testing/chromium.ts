import { fileURLToPath } from "node:url";
import { type Browser, chromium } from "playwright-core";
import { headlessProgram } from "../../scripts/chromium.mjs";

const FONTS = fileURLToPath(new URL("fonts.conf", import.meta.url));

let running: Promise<Browser> | null = null;

/** The browser of tests and pictures. A process has one, which ends with it: what has to be apart gets a context. */
export async function chromiumBrowser(): Promise<Browser> {
  running ??= launchChromium();
  const browser = await running;
  if (browser.isConnected()) return browser;
  running = null; // It has died.
  return chromiumBrowser();
}

export function launchChromium(...args: readonly string[]): Promise<Browser> {
  const executablePath = headlessProgram();
  if (!executablePath) throw new Error("No Chromium browser was found. Set TESSAN_BROWSER to the path of its program.");
  return chromium.launch({ executablePath, args: [...args], env: { ...process.env, FONTCONFIG_FILE: FONTS } });
}
