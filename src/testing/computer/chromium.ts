import { fileURLToPath } from "node:url";
import { type Browser, chromium } from "playwright-core";
import { headlessProgram } from "../../../scripts/chromium.mjs";
import { drawSmall } from "./drawSmall";

/** Timeout of a page in ms. Long, because a slow machine must not fail a test. */
const PATIENCE = 120_000;
const FONTS = fileURLToPath(new URL("fonts.conf", import.meta.url));

/** Script options. Test pages are short-lived, so threads, caches and optimizations don't pay. */
const SCRIPTS = "--single-threaded --no-script-streaming --no-opt --no-maglev";
/** Runs all pages in one process, because a new process costs more than most pages. */
const TOGETHER = ["--disable-site-isolation-trials", "--renderer-process-limit=1", `--js-flags=${SCRIPTS}`];

let running: Promise<Browser> | null = null;

/** Browser shared by all tests and pictures of this process. For isolation, use a new context or `launchChromium`. */
export async function chromiumBrowser(): Promise<Browser> {
  running ??= launchShared().catch(error => {
    running = null; // Lets the next test try again.
    throw error;
  });
  const browser = await running;
  if (browser.isConnected()) return browser;
  running = null; // The browser has crashed.
  return chromiumBrowser();
}

async function launchShared(): Promise<Browser> {
  const browser = await launchChromium(...TOGETHER);
  if (process.env.VITEST) drawSmall(browser); // `npm run shots` needs its pages at full size.
  return browser;
}

export async function launchChromium(...args: readonly string[]): Promise<Browser> {
  const executablePath = headlessProgram();
  if (!executablePath) throw new Error("No Chromium browser was found. Set TESSAN_BROWSER to the path of its program.");
  const env = { ...process.env, FONTCONFIG_FILE: FONTS };
  const browser = await chromium.launch({ executablePath, args: [...args], env });
  return browser.on("context", context => context.setDefaultTimeout(PATIENCE));
}
