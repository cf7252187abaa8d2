import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { type Browser, chromium, type Page } from "playwright-core";
import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { buildDesktopPage } from "../../../scripts/build.mjs";
import { BrowserDesktop } from "../../main/desktop/browser/browserDesktop";
import { chromiumProgram } from "../chromium";
import { desktopBehaviours, type Stage, TEST_PAGE } from "./behaviours";
import { startTestApp, type TestApp } from "./testApp";

const appFolder = mkdtempSync(join(tmpdir(), "tessan-desktop-"));
let browser: Browser;

beforeAll(async () => {
  const pages = join(appFolder, "dist", "pages");
  mkdirSync(pages, { recursive: true });
  writeFileSync(join(pages, "index.html"), TEST_PAGE);
  [browser] = await Promise.all([
    chromium.launch({ executablePath: chromiumProgram() }),
    buildDesktopPage(join(appFolder, "dist", "desktop")),
  ]);
});

afterAll(async () => {
  await browser.close();
  rmSync(appFolder, { recursive: true });
});

interface BrowserStage extends Stage {
  readonly app: TestApp;
  readonly screen: Page;
  readonly address: string;
}

async function start(): Promise<BrowserStage> {
  const folder = mkdtempSync(join(appFolder, "stage-"));
  let address = "";
  const desktopFor = (args: readonly string[]): BrowserDesktop =>
    new BrowserDesktop({
      appFolder,
      args,
      secretKey: "test",
      onAddress: given => {
        address = given;
      },
      exit: () => {},
    });
  const app = await startTestApp(desktopFor([]), folder);
  const context = await browser.newContext({ colorScheme: null, permissions: ["clipboard-read", "clipboard-write"] });
  const screen = await context.newPage();
  await screen.goto(address);

  const box = screen.getByRole("dialog");
  return {
    app,
    screen,
    address,
    folder,
    run: async <Reply, Argument>(work: (app: TestApp, argument: Argument) => Reply, argument?: Argument) =>
      work(app, argument as Argument),
    page: async kind => {
      const frame = await (await screen.waitForSelector(`[data-window=${kind}] iframe`, { state: "attached" })).contentFrame();
      if (!frame) throw new Error(`The window ${kind} has no page.`);
      return frame;
    },
    keyboard: screen.keyboard,
    async chooseInTray(item) {
      await screen.locator(".tray").click();
      await screen.getByRole("menuitem", { name: item }).click();
    },
    pressInBox: button => box.getByRole("button", { name: button, exact: true }).click(),
    pressKeyInBox: key => box.locator(":focus").press(key),
    typePathInBox: path => box.getByRole("textbox").fill(path),
    chooseFileInBox: path => box.locator("input").setInputFiles(path),
    startAgain: args =>
      desktopFor(args).begin({ name: "", id: "", folder }, { ...never, secondStart: () => {} }),
    async stop() {
      app.work.splice(0);
      app.desktop.quit();
      await context.close();
    },
  };
}

const never = { quitting: () => false, ended: () => {}, sessionEnding: () => {}, coloursChanged: () => {} };

describe("a desktop in a browser", () => desktopBehaviours(start));
test("x", () => expect(1).toBe(1));
