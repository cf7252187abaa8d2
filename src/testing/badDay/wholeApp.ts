/*
 * Runs the app's models, windows and links together without a real desktop, network or browser.
 * The constructor builds the model on a disk and platform that can fail, connects its changes to
 * the windows, and then plays the first load of the panel and opens the other windows. While the
 * service is unwell, the disk, the clipboard and the opening of addresses fail now and then. After
 * `kill`, requests stay unanswered and the disk no longer changes.
 */
import { vi } from "vitest";
import type { AppModel } from "../../app/appModel";
import type { Files } from "../../app/storage/files";
import type { WindowKind } from "../../core/bridge/windows";
import { MAKER } from "../../core/maker";
import { StatePush } from "../../main/bridge/statePush";
import type { Desktop, MenuItem } from "../../main/desktop/desktop";
import { PictureFiles } from "../../main/quotePicture/pictureFiles";
import { Appearance } from "../../main/shell/appearance";
import { AppLinks, LINK_SCHEME } from "../../main/shell/appLinks";
import { AppWindows } from "../../main/shell/appWindows";
import { trayMenu } from "../../main/shell/tray";
import { StageWindow } from "../computer/stage";
import { signedInModel } from "../people/signedIn";
import type { Chance } from "./chance";
import type { TroubledService } from "./troubledService";

const AREA = { x: 0, y: 0, width: 1920, height: 1040 };
const TICK = 30_000;
/** Ms until the simulated user answers a dialog. */
const GLANCE = 300;

/** All models and windows of the app, on a simulated desktop that fails while the service does. Needs fake timers. */
export class WholeApp {
  readonly app: AppModel;
  readonly windows: AppWindows;
  readonly links: AppLinks;
  /**
   * Filled by `createWindow`. A new window of the same kind takes the place of the earlier one.
   */
  readonly pages = new Map<WindowKind, StageWindow<WindowKind>>();
  /** Menu that a page opened last. */
  menu: readonly MenuItem[] = [];
  private readonly push: StatePush;
  /**
   * Addresses that were opened without a failure. `comeBack` looks for the sign-in page here.
   */
  private readonly opened: string[] = [];
  private focused: StageWindow<WindowKind> | null = null;
  private isRunning = true;

  constructor(
    private readonly service: TroubledService,
    private readonly chance: Chance,
    disk: Files,
  ) {
    const desktop = this.desktop();
    this.app = signedInModel(this.unsafe(disk), {
      transport: (request, signal) => (this.isRunning ? service.line(request, signal) : new Promise(() => {})),
      requestInterval: 750,
      platform: {
        // Async, so that a failure rejects the promise instead of being thrown at the caller.
        copy: async () => this.mayFail("The clipboard is in use."),
        openURL: async address => {
          // Fails before the address is noted, so a page that didn't open can't be returned from.
          this.mayFail("No program opens that.");
          this.opened.push(address);
        },
      },
    });
    const { app } = this;
    const appearance = new Appearance(desktop, app, () => {});
    this.push = new StatePush(() => appearance.worn);
    // Changes only schedule a push, while `states` sends at once.
    app.subscribe(() => this.push.schedule());
    const identity = { bundleID: "", version: "1.2.0", build: "1", revision: null, preview: null, updates: null };
    this.windows = new AppWindows({
      ...{ desktop, app, push: this.push, storage: app.options.storage },
      identity: { ...identity, productName: "Tessan" },
      pictureFiles: new PictureFiles("", "", desktop.pictures),
      background: () => appearance.background,
      // Reads `windows` when it is called, so the first load must not happen before the assignment
      // is done. That is why the load is played further down.
      onFirstLoad: () => this.windows.showSearch(),
    });
    this.links = new AppLinks(app, this.windows);
    // The page has to exist by now, as the load is played on it. The links are told afterwards
    // that the panel is ready.
    this.panel.events.loaded();
    this.links.panelLoaded();
    this.windows.openSettings();
    this.windows.openHelp();
    this.windows.openAppearance();
    this.windows.openChatGPT();
    this.windows.showSearch();
    // Runs on the fake timers, so time passes only when the test moves it, and `kill` ends it.
    setInterval(() => app.tick(), TICK);
  }

  get panel(): StageWindow<WindowKind> {
    return this.pages.get("panel") as StageWindow<WindowKind>;
  }

  get tray(): readonly MenuItem[] {
    return trayMenu(this.app, this.windows, "Tessan", () => {});
  }

  /** Current state of each window, as its page gets it. */
  states(): ReadonlyMap<WindowKind, unknown> {
    // Sends without waiting for the scheduled push, so that the pages hold the latest state when
    // they are read.
    this.push.send();
    return new Map([...this.pages].map(([kind, { pushed }]) => [kind, pushed]));
  }

  /** Returns from the browser after a sign-in. */
  comeBack(): void {
    // Takes the latest sign-in page, because the `state` in the callback must be that of the
    // current attempt.
    const address = this.opened.findLast(each => each.includes("/oauth/authorize"));
    const state = address && new URL(address).searchParams.get("state");
    const issuer = encodeURIComponent(MAKER.service);
    this.app.deliverSignInCallback(`${LINK_SCHEME}://plandrel/callback?code=1&state=${state}&iss=${issuer}`);
  }

  /** Ends the app as Windows ends a process: nothing pending continues. */
  kill(): void {
    // Clearing timers doesn't stop promises that are under way, so the flag also blocks their
    // later requests and writes. The call clears all fake timers, including any that the test has
    // set itself.
    this.isRunning = false;
    vi.clearAllTimers();
  }

  hasFocus(window: StageWindow<WindowKind>): boolean {
    return this.focused === window;
  }

  /**
   * Notes the new window before sending events, so a handler that asks `hasFocus` gets the new
   * answer. The old window is blurred before the new one is focused, and focusing the same window
   * again sends nothing. Null means that no window of the app has the focus.
   */
  focus(window: StageWindow<WindowKind> | null): void {
    const before = this.focused;
    this.focused = window;
    if (before === window) return;
    before?.events.blurred();
    window?.events.focused();
  }

  /**
   * Draws from `chance` only while the service is unwell, so calls in good times don't use up
   * draws. About 3 in 100 calls fail then.
   */
  private mayFail(message: string): void {
    if (!this.service.isWell && this.chance.happens(0.03)) throw new Error(message);
  }

  /**
   * Wraps the functions that change the disk. Those that read are passed on as they are and don't
   * fail here.
   */
  private unsafe(disk: Files): Files {
    const full = "ENOSPC: no space left on device";
    const change =
      <Args extends readonly unknown[]>(work: (...args: Args) => void) =>
      (...args: Args) => {
        // An ended process changes nothing, so this returns silently and before a failure could be
        // thrown.
        if (!this.isRunning) return;
        this.mayFail(full);
        work(...args);
      };
    return {
      ...disk,
      replace: change(disk.replace),
      rename: change(disk.rename),
      remove: change(disk.remove),
      writeLarge: async (...args) => {
        this.mayFail(full);
        if (this.isRunning) await disk.writeLarge(...args);
      },
    };
  }

  private desktop(): Desktop {
    const { chance } = this;
    // The answer is settled when the dialog opens and delivered 300 ms later on the fake timers. A
    // dialog still open at `kill` is never answered, since its timer is gone.
    const later = <Answer>(answer: Answer) => new Promise<Answer>(done => setTimeout(() => done(answer), GLANCE));
    const file = { name: "quote.png", bytes: new Uint8Array([137, 80, 78, 71]) };
    // Covers only part of the desktop. The listed members are checked against the type, but the
    // cast hides the others, which are undefined if the app comes to use them.
    return {
      ...{ appFolder: "", isPackaged: true, args: [], isDark: false, wantsMoreContrast: false, themeSource: "system" },
      // Registers the window under its kind, which is how `panel` and `states` find it.
      createWindow: ({ kind }, events) => {
        const window = new StageWindow(this, events);
        this.pages.set(kind as WindowKind, window);
        return window;
      },
      folder: () => null,
      showMenu: (_, items) => {
        // Kept instead of shown, so that the test can choose from its items.
        this.menu = items;
      },
      clipboard: { readText: async () => "2 B30_WS", writeText: async () => {}, writePicture: async () => {} },
      dialogs: {
        ask: ({ buttons }) => later(chance.below(buttons.length)),
        // Either no file, as when the user cancels, or the same small picture.
        openFile: () => later(chance.one([null, file])),
        saveFile: () => later(null),
        chooseFolder: () => later(null),
      },
      pictures: { size: async () => null, jpeg: async png => png, scaled: async png => png },
      workAreaAtPointer: () => AREA,
      registerShortcut: () => true,
      unregisterShortcut: () => {},
      print: () => later(null),
    } satisfies Partial<Desktop> as unknown as Desktop;
  }
}
