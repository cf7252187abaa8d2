import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { mkdir } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import { type BrowserContextOptions, chromium, type Frame, type Page } from "playwright-core";
import type { WindowKind } from "../../core/bridge/windows";
import { chromiumProgram } from "../chromium";

const APP = fileURLToPath(new URL("../../../dist/browser.js", import.meta.url));
const FONTS = fileURLToPath(new URL("../fonts.conf", import.meta.url));
/** The bar at the bottom of the desktop. */
const BAR = 49;

/** The built app, in a process of its own, on a desktop that a person sees in a browser. */
export interface RunningApp {
  readonly screen: Page;
  page(kind: WindowKind): Promise<Frame>;
  /** Starts the app once more. Gives the exit code of that start. */
  startAgain(...args: readonly string[]): Promise<number>;
  /** The exit code, once the app has ended by itself. */
  readonly ended: Promise<number>;
  stop(): Promise<void>;
}

export interface StartOptions extends BrowserContextOptions {
  /** The screen without the taskbar. */
  readonly workArea?: { readonly width: number; readonly height: number };
  /** Files that are in the data folder before the app starts. */
  readonly files?: { readonly [name: string]: object };
}

export async function startApp({ workArea, files = {}, ...look }: StartOptions = {}): Promise<RunningApp> {
  const userFolder = mkdtempSync(join(tmpdir(), "tessan-app-"));
  const dataFolder = join(userFolder, "QuorvelTessan");
  await mkdir(dataFolder);
  for (const [name, value] of Object.entries(files)) writeFileSync(join(dataFolder, name), JSON.stringify(value));

  const start = (args: readonly string[]) =>
    spawn(process.execPath, [APP, ...args], {
      env: { ...process.env, LOCALAPPDATA: userFolder },
      stdio: ["ignore", "pipe", "inherit"],
    });
  const app = start([]);
  const ended = once(app, "exit").then(([code]) => Number(code));
  const [address] = await once(app.stdout, "data");

  const browser = await chromium.launch({
    executablePath: chromiumProgram(),
    env: { ...process.env, FONTCONFIG_FILE: FONTS },
  });
  const { width, height } = workArea ?? { width: 1920, height: 1040 };
  // Playwright would force its own scheme on every window's page.
  const context = await browser.newContext({ viewport: { width, height: height + BAR }, colorScheme: null, ...look });
  const screen = await context.newPage();
  await screen.goto(String(address).trim());

  return {
    screen,
    ended,
    async page(kind) {
      const frame = await screen.waitForSelector(`[data-window=${kind}] iframe`, { state: "attached" });
      const page = await frame.contentFrame();
      if (!page) throw new Error(`The window ${kind} has no page.`);
      return page;
    },
    async startAgain(...args) {
      const [code] = await once(start(args), "exit");
      return Number(code);
    },
    async stop() {
      app.kill();
      await Promise.all([ended, browser.close()]);
      rmSync(userFolder, { recursive: true });
    },
  };
}
