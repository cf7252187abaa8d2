/*
 * Drives a BrowserDesktop from both ends: the test app runs in the test's own process, while a
 * Chromium page shows its windows as frames. `start` joins the two into a stage, which the shared
 * behaviours and the tests of the desktop page use alike. News crosses between page and app
 * asynchronously, so most checks poll the app's log or its bounds instead of reading them once.
 * The tests of the desktop page share one `stage` variable, filled before each test and stopped
 * after it. Stage folders lie in one temporary folder, which is removed at the end.
 */
import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { get } from "node:http";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { Browser, Locator, Page } from "playwright-core";
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, onTestFinished, test, vi } from "vitest";
import { root } from "../../../scripts/folders.mjs";
import { BrowserDesktop } from "../../main/desktop/browser/browserDesktop";
import type { AppEvents } from "../../main/desktop/desktop";
import { chromiumBrowser, launchChromium } from "../computer/chromium";
import { desktopBehaviours, type Stage, TEST_PAGE } from "./behaviours";
import { startTestApp, type TestApp } from "./testApp";

const appFolder = mkdtempSync(join(tmpdir(), "tessan-desktop-"));

// Lays out the folder as the desktop expects an installed app: both pages have the same content,
// and the desktop's own page is copied from the build output. The build must have run before, as
// `cpSync` throws if its source is missing.
beforeAll(() => {
  const pages = join(appFolder, "dist", "pages");
  mkdirSync(pages, { recursive: true });
  for (const file of ["index.html", "ordinary.html"]) writeFileSync(join(pages, file), TEST_PAGE);
  cpSync(join(root, "dist", "desktop"), join(appFolder, "dist", "desktop"), { recursive: true });
});

afterAll(() => rmSync(appFolder, { recursive: true }));

interface BrowserStage extends Stage {
  readonly app: TestApp;
  readonly screen: Page;
  readonly address: string;
}

type Point = readonly [x: number, y: number];

const NO_EVENTS: AppEvents = {
  secondStart: () => {},
  quitting: () => false,
  ended: () => {},
  sessionEnding: () => {},
  coloursChanged: () => {},
};

/**
 * `exit` does nothing, so a desktop that ends can't take the test process with it.
 */
function desktopOf(args: readonly string[], onAddress: (address: string) => void): BrowserDesktop {
  return new BrowserDesktop({ appFolder, args, secretKey: "test", onAddress, exit: () => {} });
}

/**
 * The desktop must report its address before `startTestApp` resolves, because `goto` uses it right
 * afterwards. Without a browser given, the stage gets a context of its own in the one from
 * `chromiumBrowser`.
 */
async function start(browser?: Browser): Promise<BrowserStage> {
  const folder = mkdtempSync(join(appFolder, "stage-"));
  let address = "";
  const app = await startTestApp(
    desktopOf([], given => {
      address = given;
    }),
    folder,
  );
  // With the clipboard permissions granted, no prompt holds up a test. A `colorScheme` of null
  // turns off Playwright's emulation, which would otherwise report a light scheme.
  const permissions = ["clipboard-read", "clipboard-write"];
  const context = await (browser ?? (await chromiumBrowser())).newContext({ colorScheme: null, permissions });
  const screen = await context.newPage();
  await screen.goto(address);

  // A locator is looked up anew at each use, so this one also finds boxes that open later.
  const box = screen.getByRole("dialog");
  return {
    app,
    screen,
    address,
    folder,
    // The app lives in this process, so the work is called directly with it. The cast covers
    // callers that give no argument, whose work then gets undefined.
    run: async <Reply, Argument>(work: (app: TestApp, argument: Argument) => Reply, argument?: Argument) =>
      work(app, argument as Argument),
    page: async kind => {
      // Waits for "attached" because the window may be hidden; the default waits for a visible
      // element and would time out.
      const frame = await (
        await screen.waitForSelector(`[data-window=${kind}] iframe`, { state: "attached" })
      ).contentFrame();
      if (!frame) throw new Error(`The window ${kind} has no page.`);
      return frame;
    },
    keyboard: screen.keyboard,
    // Leaves the text as an unfinished composition with the cursor at its end, as an input method
    // does before the user confirms it.
    async compose(text) {
      const session = await context.newCDPSession(screen);
      await session.send("Input.imeSetComposition", { text, selectionStart: text.length, selectionEnd: text.length });
    },
    async chooseInTray(item) {
      await screen.locator(".tray").click();
      await screen.getByRole("menuitem", { name: item }).click();
    },
    pressInBox: button => box.getByRole("button", { name: button, exact: true }).click(),
    pressKeyInBox: key => box.locator(":focus").press(key),
    typePathInBox: path => box.getByRole("textbox").fill(path),
    chooseFileInBox: path => box.locator("input").setInputFiles(path),
    // Begins a second desktop on the folder that the running app already uses.
    startAgain: args => desktopOf(args, () => {}).begin({ name: "", id: "", folder }, NO_EVENTS),
    async stop() {
      // Unsaved work makes the app's `quitting` answer true and would keep it from ending. The
      // array is emptied in place, since the app reads this same one.
      app.work.splice(0);
      app.desktop.quit();
      await context.close();
    },
  };
}

describe("the browser's desktop", () => desktopBehaviours(() => start()));

describe("the desktop page", () => {
  let stage: BrowserStage;
  const open = async (browser?: Browser) => {
    stage = await start(browser);
    // The pages may finish loading in either order. The log is emptied last, after `show`, so that
    // tests can compare it without the events of loading and of the panel's first focus.
    await expect.poll(() => stage.app.log).toEqual(expect.arrayContaining(["panel loaded", "notes loaded"]));
    stage.app.panel.setBounds({ x: 20, y: 20, width: 400, height: 300 });
    stage.app.notes.setBounds({ x: 500, y: 20, width: 400, height: 300 });
    stage.app.panel.show();
    stage.app.log.splice(0);
  };
  beforeEach(() => open());
  afterEach(() => stage.stop());

  /** Opens the desktop in a browser that gives each page its own process, as a user's browser does. */
  async function openApart(): Promise<void> {
    // The stage from `beforeEach` has to be stopped here: `open` overwrites the variable, and
    // `afterEach` then stops just the new one. The browser closes after that, as `onTestFinished`
    // runs later than `afterEach`.
    await stage.stop();
    const browser = await launchChromium();
    onTestFinished(() => browser.close());
    await open(browser);
  }

  /** Drags a part of a window, once the window is drawn in its place and reacts to the pointer. */
  async function drag(kind: "panel" | "notes", part: Locator, from: Point, to: Point): Promise<void> {
    const { screen } = stage;
    const { mouse } = screen;
    await expect
      .poll(() => screen.locator(`[data-window=${kind}]`).boundingBox())
      .toEqual(stage.app[kind].normalBounds);
    // The browser updates `:hover` a frame or two after the move.
    const isPointedAt = async () => {
      // Moves the pointer again at each poll, so a move made before the part could react is
      // repeated.
      await mouse.move(...from);
      return part.evaluate(element => element.matches(":hover"));
    };
    await expect.poll(isPointedAt).toBe(true);
    await mouse.down();
    // A first step of one pixel starts the drag, and the long move waits until the page shows it
    // as started. The shift still counts from `from`, not from this step.
    await mouse.move(from[0] + 1, from[1]);
    await screen.waitForSelector(".dragging");
    await mouse.move(...to, { steps: 3 });
    await mouse.up();
    await screen.waitForSelector("body:not(.dragging)");
  }

  test("a click beside all windows plays another program coming forward", async () => {
    // The panel reaches from 20 to 320 in height, and so would the hidden notes, so a click at 500
    // hits neither.
    await stage.screen.mouse.click(600, 500);
    await expect.poll(() => stage.app.log).toEqual(["panel blurred"]);
  });

  test("a page keeps its focused element while a menu has the keyboard", async () => {
    const { screen, app } = stage;
    const page = await stage.page("panel");
    await page.locator("#last").click();
    app.desktop.showMenu(app.panel, [{ title: "Look", run: () => {} }]);
    await screen.getByRole("menuitem", { name: "Look" }).waitFor();
    await expect.poll(() => page.evaluate(() => document.hasFocus())).toBe(false);
    expect(await page.evaluate(() => document.activeElement?.id)).toBe("last");
  });

  test("a panel is moved by its own header, and a window by its title", async () => {
    await openApart();
    const header = (await stage.page("panel")).locator("html");
    // Makes the whole test page a drag region, so any point in the panel serves as its header.
    await header.evaluate(({ style }) => style.setProperty("app-region", "drag"));
    stage.app.notes.showWithoutFocus();
    await drag("panel", header, [200, 30], [230, 500]);
    // The pointer went 30 right and 470 down, so 20, 20 becomes 50, 490 while the size stays.
    await expect.poll(() => stage.app.panel.normalBounds).toEqual({ x: 50, y: 490, width: 400, height: 300 });
    await drag("notes", stage.screen.locator("[data-window=notes] header"), [600, 30], [650, 130]);
    await expect.poll(() => stage.app.notes.normalBounds).toEqual({ x: 550, y: 120, width: 400, height: 300 });
  });

  test("a window is made larger and smaller at its edges, down to its least size", async () => {
    const edge = (name: string) => stage.screen.locator(`[data-window=panel] [data-edge=${name}]`);
    // The handle lies just outside the corner at 420, 320. Moving it by 50 and 20 turns 400 × 300
    // into 450 × 320.
    await drag("panel", edge("se"), [421, 321], [471, 341]);
    await expect.poll(() => stage.app.panel.normalBounds).toEqual({ x: 20, y: 20, width: 450, height: 320 });
    // Moving the left edge by 381 would leave a width of 69. It stops at the minimum of 200 that
    // the test app sets, and as the right edge stays at 470, x becomes 270.
    await drag("panel", edge("w"), [19, 100], [400, 100]);
    await expect.poll(() => stage.app.panel.normalBounds).toEqual({ x: 270, y: 20, width: 200, height: 320 });
  });

  test("closing a window only tells the app", async () => {
    stage.app.notes.show();
    await stage.screen.getByRole("button", { name: "Close notes" }).click();
    await expect.poll(() => stage.app.log).toContain("notes closing");
    // The window stays until the app itself hides it; the button merely raises the event.
    expect(stage.app.notes.isVisible).toBe(true);
  });

  test("another tab takes the desktop over with all that is open on it", async () => {
    const { app, screen, address } = stage;
    // Not awaited yet, because the answer comes from the second tab. The box has to move there
    // while it is still open.
    const answer = app.desktop.dialogs.saveFile({
      title: "Save",
      suggestion: "quote.pdf",
      type: { name: "PDF", extensions: ["pdf"] },
    });
    const other = await screen.context().newPage();
    await other.goto(address);
    await other.getByRole("button", { name: "Cancel" }).click();
    expect(await answer).toBeNull();
    await expect.poll(() => other.locator("[data-window=panel]").isVisible()).toBe(true);

    await screen.getByRole("button", { name: "Show it here" }).click();
    await expect.poll(() => screen.locator("[data-window=panel]").isVisible()).toBe(true);
    await expect.poll(() => other.textContent("h1")).toBe("Test app is shown in another tab");
    app.desktop.quit();
    await expect.poll(() => screen.textContent("h1")).toBe("Test app has ended");
  });

  test("a page whose process ended is loaded again", async () => {
    await openApart();
    const page = await stage.page("notes");
    const session = await stage.screen.context().newCDPSession(page);
    // The crash may leave this command unanswered or make it fail, so it is neither awaited nor
    // allowed to reject. `open` emptied the log, so "notes loaded" can only come from a second
    // load.
    void session.send("Page.crash").catch(() => {});
    await expect.poll(() => stage.app.log).toContain("notes loaded");
  });

  test("a file dragged out of a window waits on the bar", async () => {
    const file = join(stage.folder, "page 1.png");
    writeFileSync(file, "123");
    stage.app.panel.dragFile(file, new Uint8Array());
    // Waiting starts before the click, so the download can't slip by unnoticed.
    const download = stage.screen.waitForEvent("download");
    await stage.screen.getByRole("link", { name: "Save page 1.png" }).click();
    expect(readFileSync(await (await download).path(), "utf8")).toBe("123");
  });

  test("an address opens in a tab of its own", async () => {
    await stage.screen.mouse.click(600, 500);
    const opened = stage.screen.context().waitForEvent("page");
    void stage.app.desktop.openAddress(`${stage.address}index.html`);
    await (await opened).waitForURL("**/index.html");
  });

  test("a file is printed once the browser has loaded it", async () => {
    const { app, folder, screen } = stage;
    const file = join(folder, "print.html");
    writeFileSync(file, "<p>3 × B24");
    const loaded = screen.waitForResponse("**/file/*");
    expect(await app.desktop.print("Quote", file, app.panel)).toBeNull();
    expect(await (await loaded).text()).toContain("3 × B24");
  });

  test("pages reach nothing but the app", async () => {
    const page = await stage.page("panel");
    // Runs inside the panel's page and tries three ways to the desktop's address: fetching it,
    // going there and opening it in a new window. After 100 ms the element `first` shows whether
    // the test page is still in place.
    const reached = await page.evaluate(async desktop => {
      const foreign = await fetch(desktop).then(
        () => true,
        () => false,
      );
      location.href = desktop;
      await new Promise(done => setTimeout(done, 100));
      return { foreign, opened: window.open(desktop) !== null, moved: !document.getElementById("first") };
    }, stage.address);
    expect(reached).toEqual({ foreign: false, opened: false, moved: false });
  });

  test.each(["desktop", "window"])("nonsense on the socket of the %s's page is dropped", async whose => {
    const logged = vi.spyOn(console, "error").mockReturnValue();
    onTestFinished(() => logged.mockRestore());
    const page = whose === "desktop" ? stage.screen : await stage.page("notes");
    // Shown without focus, so the panel keeps it and can still lose it through the pointer event
    // below.
    await stage.run(({ notes }) => notes.showWithoutFocus());
    await page.evaluate(() => {
      const { send } = WebSocket.prototype;
      WebSocket.prototype.send = function (data) {
        // Puts the real `send` back before the loop, which would otherwise call this replacement
        // without end. The three bad messages go ahead of the genuine one, which must still arrive
        // and blur the panel; each bad one logs one error.
        WebSocket.prototype.send = send;
        for (const sent of ["null", "hello", new Uint8Array(2), data]) this.send(sent);
      };
      document.body.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
    });
    await expect.poll(() => stage.app.log).toContain("panel blurred");
    expect(logged).toHaveBeenCalledTimes(3);
  });

  test("only who knows the secret gets an answer, and only under the right name", async () => {
    const { origin, port, pathname } = new URL(stage.address);
    const status = (path: string, headers = {}): Promise<number | undefined> =>
      new Promise(done => get(origin + path, { headers }, response => done(response.statusCode)));
    expect(await status(pathname)).toBe(200);
    expect(await status("/")).toBe(404);
    // The path is right here, but the request names another host, so it is refused like an unknown
    // path.
    expect(await status(pathname, { Host: `rebound.example:${port}` })).toBe(404);
  });
});

test("an app works while no browser shows it", async () => {
  const folder = mkdtempSync(join(appFolder, "stage-"));
  const app = await startTestApp(
    desktopOf([], () => {}),
    folder,
  );
  app.panel.show();
  app.panel.push({ total: "1.50" });
  await app.desktop.clipboard.writeText("3 × B24");
  expect([app.panel.isFocused, await app.desktop.clipboard.readText()]).toEqual([true, "3 × B24"]);
  app.desktop.quit();
  // No page was loaded, so the log holds no "loaded" events. Focus, pushed data and the clipboard
  // all had to work within the app alone.
  expect(app.log).toEqual(["panel focused", "ended"]);
});
