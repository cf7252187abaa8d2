import { fileURLToPath } from "node:url";
import { type Browser, chromium } from "playwright-core";
import { headlessProgram } from "../../../scripts/chromium.mjs";
import { drawSmall } from "./drawSmall";

/** For what a page is to show, in milliseconds. A busy machine is slow, not wrong. */
const PATIENCE = 120_000;
const FONTS = fileURLToPath(new URL("fonts.conf", import.meta.url));

/** A test's page is new to its browser and soon gone: no script of it is worth a thread, a cache or an optimization. */
const SCRIPTS = "--single-threaded --no-script-streaming --no-opt --no-maglev";
/** All pages have one process, since a new one costs more than most pages. */
const TOGETHER = ["--disable-site-isolation-trials", "--renderer-process-limit=1", `--js-flags=${SCRIPTS}`];

let running: Promise<Browser> | null = null;

/** The browser of tests and pictures. A process has one, which ends with it: what has to be apart gets a context, or a browser of its own. */
export async function chromiumBrowser(): Promise<Browser> {
  running ??= launchShared().catch(error => {
    running = null; // The next test starts another.
    throw error;
  });
  const browser = await running;
  if (browser.isConnected()) return browser;
  running = null; // It has died.
  return chromiumBrowser();
}

async function launchShared(): Promise<Browser> {
  const browser = await launchChromium(...TOGETHER);
  if (process.env.VITEST) drawSmall(browser); // Not for `npm run shots`, which keeps its pictures.
  return browser;
}

export async function launchChromium(...args: readonly string[]): Promise<Browser> {
  const executablePath = headlessProgram();
  if (!executablePath) throw new Error("No Chromium browser was found. Set TESSAN_BROWSER to the path of its program.");
  const env = { ...process.env, FONTCONFIG_FILE: FONTS };
  const browser = await chromium.launch({ executablePath, args: [...args], env });
  return browser.on("context", context => context.setDefaultTimeout(PATIENCE));
}
