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
/** The bar at the bottom of the desktop. */
const BAR = 49;

/** The built app, in a process of its own, on a desktop that a person sees in a browser. */
export interface RunningApp {
  readonly screen: Page;
  readonly dataFolder: string;
  page(kind: WindowKind): Promise<Frame>;
  /** Waits until a window is shown, has drawn and has the keyboard. No person types in it before. */
  inFront(kind: WindowKind): Promise<Frame>;
  /** Starts the app once more. Gives the exit code of that start. */
  startAgain(...args: readonly string[]): Promise<number>;
  /** The exit code, once the app has ended by itself. */
  readonly ended: Promise<number>;
  /** Ends the app, by force or not, and starts it with the data that it left. On Windows any signal but SIGINT is force. */
  restart(signal?: "SIGINT" | "SIGKILL"): Promise<void>;
  stop(): Promise<void>;
}

export interface StartOptions extends BrowserContextOptions {
  /** The screen without the taskbar. */
  readonly workArea?: { readonly width: number; readonly height: number };
  /** Files that are in the data folder before the app starts. */
  readonly files?: { readonly [name: string]: object };
  /** Otherwise the person has seen the tour. */
  readonly needsTour?: boolean;
  /** The address of a stand-in for the company's service. */
  readonly service?: string;
  /** Such a stand-in, to which the person has signed in before. The app starts at work, with its items read. */
  readonly signedIn?: Service;
}

/** Those that no app is in, by how they look. */
const free = new Map<string, BrowserContext[]>();

/** An app comes to where one was before it: another context takes another process, which costs more than the app's own page. */
async function contextWith(look: BrowserContextOptions) {
  const key = JSON.stringify(look);
  const others = free.get(key) ?? [];
  free.set(key, others);
  const browser = await chromiumBrowser();
  const context =
    others.pop() ??
    (await browser.newContext({
      colorScheme: null, // Playwright would force its own scheme on every window's page.
      reducedMotion: "reduce", // Each movement is a frame to draw, sixty times a second.
      ...look,
    }));
  const leave = async () => {
    const pages = context.pages();
    await Promise.all([context.unrouteAll(), context.clearCookies(), context.newPage()]);
    await Promise.all(pages.map(page => page.close())); // The empty one keeps their process alive.
    others.push(context);
  };
  return { context, leave };
}

export async function startApp(options: StartOptions = {}): Promise<RunningApp> {
  const { workArea, files = {}, needsTour, signedIn, service = signedIn?.address, ...look } = options;
  const userFolder = mkdtempSync(join(tmpdir(), "tessan-app-"));
  const dataFolder = join(userFolder, service ? "QuorvelTessan-Service" : "QuorvelTessan");
  await mkdir(join(dataFolder, "Photos"), { recursive: true });
  // Without a stand-in the app would ask the real shop for its list of photos, unless it has a fresh one.
  if (!service)
    writeFileSync(join(dataFolder, PHOTO_INDEX_FILE), JSON.stringify({ fetchedAt: Date.now(), photos: {} }));
  const { organizationID, company } = MAKER; // Tests that only start the built app needn't load its models.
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
      ...{ TMPDIR: userFolder, TEMP: userFolder }, // Apps of one name sweep each other's temporary files.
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
  /** Until the panel is ready to be typed in. What is done before, no person could do. */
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
