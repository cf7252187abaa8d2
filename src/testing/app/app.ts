import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { mkdir } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import type { BrowserContext, BrowserContextOptions, Frame, Page } from "playwright-core";
import { PHOTO_INDEX_FILE } from "../../app/catalog/photoLibrary";
import { PlandrelCredentialStore } from "../../app/plandrel/plandrelCredentialStore";
import { FileStorage } from "../../app/storage/persistence";
import type { WindowKind } from "../../core/bridge/windows";
import { MAKER } from "../../core/maker";
import { makeOrganization } from "../../core/zoho/organization";
import { secretBox } from "../../main/desktop/secretBox";
import { nodeFiles } from "../../main/storage/nodeFiles";
import { chromiumBrowser } from "../computer/chromium";
import type { Service } from "../service/service";
import { startNode } from "./programs";

const APP = fileURLToPath(new URL("../../../dist/browser.js", import.meta.url));
const PREFERENCES = "preferences-v1.json";
/** Height of the desktop's taskbar in px. */
const BAR = 49;

/** Built app in its own process, on a simulated desktop in a browser. */
export interface RunningApp {
  readonly screen: Page;
  readonly dataFolder: string;
  page(kind: WindowKind): Promise<Frame>;
  /** Waits until a window is visible, drawn and focused, as a user would before typing. */
  inFront(kind: WindowKind): Promise<Frame>;
  /** Starts a second process of the app, and returns its exit code. */
  startAgain(...args: readonly string[]): Promise<number>;
  /** Exit code of the app's first process. */
  readonly ended: Promise<number>;
  /**
   * Ends the app and starts it again with the same data. SIGKILL simulates a crash. On Windows, every signal except
   * SIGINT kills.
   */
  restart(signal?: "SIGINT" | "SIGKILL"): Promise<void>;
  stop(): Promise<void>;
}

export interface StartOptions extends BrowserContextOptions {
  /** Screen area without the taskbar, in px. */
  readonly workArea?: { readonly width: number; readonly height: number };
  /** Files to put into the data folder before the app starts, by name. */
  readonly files?: { readonly [name: string]: object };
  /** True shows the tour. By default, it is marked as seen. */
  readonly needsTour?: boolean;
  /** Address of a local copy of the company's service. */
  readonly service?: string;
  /** Local copy of the service. The app starts signed in to it, with its items loaded. */
  readonly signedIn?: Service;
}

/** Unused browser contexts by their options, kept for the next app. */
const free = new Map<string, BrowserContext[]>();

/** Reuses browser contexts, because a new context starts a process, which costs more than the app's own page. */
async function contextWith(look: BrowserContextOptions) {
  const key = JSON.stringify(look);
  const others = free.get(key) ?? [];
  free.set(key, others);
  const browser = await chromiumBrowser();
  const context =
    others.pop() ??
    (await browser.newContext({
      colorScheme: null, // Playwright would otherwise force its own colour scheme on each page.
      reducedMotion: "reduce", // Animations would cost 60 drawn frames a second.
      ...look,
    }));
  const leave = async () => {
    const pages = context.pages();
    await Promise.all([context.unrouteAll(), context.clearCookies(), context.newPage()]);
    await Promise.all(pages.map(page => page.close())); // The new empty page keeps the context's process alive.
    others.push(context);
  };
  return { context, leave };
}

export async function startApp(options: StartOptions = {}): Promise<RunningApp> {
  const { workArea, files = {}, needsTour, signedIn, service = signedIn?.address, ...look } = options;
  const userFolder = mkdtempSync(join(tmpdir(), "tessan-app-"));
  const dataFolder = join(userFolder, service ? "QuorvelTessan-Service" : "QuorvelTessan");
  await mkdir(join(dataFolder, "Photos"), { recursive: true });
  // Stores a fresh photo list, because the app would otherwise request it from the real shop.
  if (!service)
    writeFileSync(join(dataFolder, PHOTO_INDEX_FILE), JSON.stringify({ fetchedAt: Date.now(), photos: {} }));
  const { organizationID, company } = MAKER; // Constants instead of test records, so that tests of the built app needn't import its models.
  const organization = signedIn && { organization: makeOrganization(organizationID, company.name, "USD") };
  const saved = { ...files, [PREFERENCES]: { tourCompleted: !needsTour, ...organization, ...files[PREFERENCES] } };
  for (const [name, value] of Object.entries(saved)) writeFileSync(join(dataFolder, name), JSON.stringify(value));
  if (signedIn) {
    const storage = new FileStorage(dataFolder, nodeFiles);
    new PlandrelCredentialStore(storage, secretBox(userFolder)).save(await signedIn.connection());
  }

  const start = (args: readonly string[]) =>
    startNode([APP, ...(service ? ["--service", service] : []), ...args], {
      ...process.env,
      LOCALAPPDATA: userFolder,
      ...{ TMPDIR: userFolder, TEMP: userFolder }, // Apps with the same name delete each other's temporary files.
      TESSAN_SECRET_KEY: userFolder,
    });
  let app = start([]);
  const { ended } = app;

  const { width, height } = workArea ?? { width: 1920, height: 1040 };
  const { context, leave } = await contextWith(look);
  const screen = await context.newPage();
  await screen.setViewportSize({ width, height: height + BAR });
  const page = async (kind: WindowKind) => {
    const isOf = (frame: Frame) => frame.url().endsWith(`?window=${kind}`);
    return screen.frames().find(isOf) ?? screen.waitForEvent("framenavigated", isOf);
  };
  const inFront = async (kind: WindowKind) => {
    await screen.waitForSelector(`[data-window=${kind}]`);
    const content = await page(kind);
    await content.waitForFunction(() => document.hasFocus() && document.querySelector("#app > *"));
    return content;
  };
  const show = async (desktop: string) => {
    await screen.goto(desktop);
    await (await inFront("panel")).waitForFunction(() => document.activeElement !== document.body);
  };
  await show(await app.said);
  if (signedIn?.zoho.items.length) {
    await (await page("panel")).getByRole("listbox").getByRole("option").first().waitFor();
  }

  return {
    screen,
    dataFolder,
    ended,
    page,
    inFront,
    async restart(signal = "SIGINT") {
      app.kill(signal);
      await app.ended;
      app = start([]);
      await show(await app.said);
    },
    async startAgain(...args) {
      return start(args).ended;
    },
    async stop() {
      app.kill();
      await Promise.all([app.ended, leave()]);
      rmSync(userFolder, { recursive: true });
    },
  };
}
