/*
 * Implements the Desktop interface with a local server and a browser page. The state of windows,
 * tray, shortcuts and theme lives in this class. After a change, screen.changed is called and the
 * page is given the view, while the page's events come back through receive. Work that needs the
 * browser, such as menus, printing and pictures, goes through screen.run and is awaited. The begin
 * method must succeed first, since it starts the server, sets the app's folder and stores the
 * event handlers.
 */
import { randomUUID } from "node:crypto";
import { readFileSync } from "node:fs";
import { access } from "node:fs/promises";
import type { Server } from "node:net";
import { basename, dirname, join } from "node:path";
import type { KeyPress } from "../../../core/bridge/keys";
import type {
  AppDescription,
  AppEvents,
  Desktop,
  DesktopWindow,
  MenuItem,
  Pictures,
  Rectangle,
  ThemeSource,
  Tray,
  TrayOptions,
  WindowEvents,
  WindowOptions,
} from "../desktop";
import { contentPolicy, readPageFile } from "../pageFiles";
import { rememberedLoginItem } from "../rememberedLoginItem";
import { secretBox } from "../secretBox";
import { browserClipboard } from "./browserClipboard";
import { browserDialogs } from "./browserDialogs";
import { BrowserWindow, type WindowPlace } from "./browserWindow";
import { type Answer, LocalServer } from "./localServer";
import { nodeFetch } from "./nodeFetch";
import type { Colours, DesktopEvent, DesktopView, PointInWindow } from "./page/protocol";
import { isShortcut } from "./page/shortcut";
import { Screen } from "./screen";
import { claimInstance } from "./singleInstance";
import { userFolder } from "./userFolder";
import { WindowOrder } from "./windowOrder";

export interface BrowserDesktopOptions {
  readonly appFolder: string;
  readonly args: readonly string[];
  /** Key that encrypts the app's secrets. Null if they can't be stored. */
  readonly secretKey: string | null;
  /** Called with the address at which a browser on this computer can open the simulated desktop. */
  onAddress(address: string): void;
  exit(): void;
}

/**
 * Simulates the desktop system in a browser page, for development and tests. The page only draws the windows, and their
 * state is kept here.
 */
export class BrowserDesktop implements Desktop {
  readonly appFolder: string;
  readonly isPackaged = false;
  readonly args: readonly string[];
  readonly folder = userFolder;
  readonly secrets;
  readonly dialogs;
  readonly clipboard;
  readonly pictures: Pictures;
  /**
   * The path is passed as a function because the app's folder is still empty here and is set only
   * in begin.
   */
  readonly login = rememberedLoginItem(() => join(this.folderOfItsOwn, "login.json"));
  readonly fetch = nodeFetch;

  /**
   * The callbacks reach the screen only when a browser connects, so it doesn't matter that the
   * screen is created after the server.
   */
  private readonly server = new LocalServer({
    answer: path => this.answer(path),
    connected: socket => this.screen.connected(socket),
  });
  private readonly screen = new Screen(
    () => this.view,
    event => this.receive(event),
  );
  private readonly order = new WindowOrder(() => this.screen.changed());
  private readonly shortcuts = new Map<string, () => void>();
  /** Paths of the files that the browser may read, by the secret address of each file. */
  private readonly sharedFiles = new Map<string, string>();
  private readonly desktopFolder: string;
  private instance: Server | null = null;
  private events: AppEvents | null = null;
  private appName = "";
  private folderOfItsOwn = "";
  private theme: ThemeSource = "system";
  private colours: Colours = { isDark: false, wantsMoreContrast: false };
  /** Size of a small screen, until a page reports its real size. */
  private workArea: Rectangle = { x: 0, y: 0, width: 1280, height: 720 };
  private tray: DesktopView["tray"] = null;
  private trayMenu: readonly MenuItem[] = [];
  /**
   * Files offered to the user in the page, each with the secret address at which it can be read.
   */
  private offeredFiles: DesktopView["files"] = [];
  /**
   * Number of the latest window. It is increased before use, so the first window has ID 1, and
   * numbers aren't reused.
   */
  private lastWindow = 0;

  constructor(private readonly options: BrowserDesktopOptions) {
    this.appFolder = options.appFolder;
    this.args = options.args;
    this.desktopFolder = join(options.appFolder, "dist", "desktop");
    this.secrets = secretBox(options.secretKey);
    this.dialogs = browserDialogs(this.screen, this.order);
    this.clipboard = browserClipboard(this.screen);
    this.pictures = {
      size: png => this.screen.run("pictureSize", png),
      jpeg: (png, quality) => this.screen.run("jpeg", png, quality),
      scaled: (png, width) => this.screen.run("scaled", png, width),
    };
  }

  async begin({ name, folder }: AppDescription, events: AppEvents): Promise<boolean> {
    await this.server.listen(); // The server starts first, because a second start of the app is answered with its address.
    // The callback runs in the app that is already running when a second start reaches it. It
    // returns an empty text if a page is open, so the second start then has no address to show.
    const instance = await claimInstance(folder, this.args, args => {
      events.secondStart(args);
      return this.screen.isOpen ? "" : this.server.address;
    });
    // Another instance has answered, so this one closes its server and returns false without
    // storing the events or handling signals.
    if ("answer" in instance) {
      this.server.close();
      // The running app sends its address if its page was closed, so that the user can open the page again.
      if (instance.answer) this.options.onAddress(instance.answer);
      return false;
    }
    this.instance = instance.server;
    this.appName = name;
    this.folderOfItsOwn = folder;
    this.events = events;
    process.on("SIGINT", this.stop).on("SIGTERM", this.stop);
    this.options.onAddress(this.server.address);
    return true;
  }

  quit(): void {
    // The app can refuse to quit by returning true from quitting. Nothing has been closed at that
    // point, so it simply goes on running.
    if (this.events?.quitting()) return;
    this.events?.ended();
    process.off("SIGINT", this.stop).off("SIGTERM", this.stop);
    this.instance?.close();
    for (const window of this.order.windows) window.close();
    this.server.close();
    this.options.exit();
  }

  createWindow(options: WindowOptions, events: WindowEvents): DesktopWindow {
    const { workArea } = this;
    const { width, height } = options;
    // Centres the window: one of 700 by 640 on a screen of 1280 by 720 starts at x 290 and y 40.
    // For one 900 high, y would be -90, which onScreen raises to 0.
    const x = Math.round((workArea.width - width) / 2);
    const y = Math.round((workArea.height - height) / 2);
    const bounds = this.onScreen({ x, y, width, height });
    const window = new BrowserWindow(++this.lastWindow, options, events, bounds, this.place);
    this.order.add(window);
    return window;
  }

  idleTime(): number {
    return 0;
  }

  workAreaAtPointer(): Rectangle {
    return this.workArea;
  }

  createTray({ tooltip, icon, largeIcon }: TrayOptions): Tray {
    this.tray = { tooltip, icon: this.share(icon), largeIcon: this.share(largeIcon) };
    this.screen.changed();
    return {
      setMenu: items => {
        // The page isn't told about the new items, because the menu isn't part of the view. It is
        // read from here when the user clicks the tray.
        this.trayMenu = items;
      },
    };
  }

  showMenu(window: DesktopWindow, items: readonly MenuItem[]): void {
    if (window instanceof BrowserWindow) void this.openMenu(items, window.pointer);
  }

  registerShortcut(keys: string, action: () => void): boolean {
    // Registering the same keys again replaces their earlier action.
    this.shortcuts.set(keys, action);
    this.screen.changed();
    return true;
  }

  unregisterShortcut(keys: string): void {
    this.shortcuts.delete(keys);
    this.screen.changed();
  }

  get themeSource(): ThemeSource {
    return this.theme;
  }

  set themeSource(source: ThemeSource) {
    this.theme = source;
    this.screen.changed();
  }

  get isDark(): boolean {
    // The browser's own setting counts only while the theme follows the system. A chosen light or
    // dark theme overrides it.
    return this.theme === "system" ? this.colours.isDark : this.theme === "dark";
  }

  get wantsMoreContrast(): boolean {
    return this.colours.wantsMoreContrast;
  }

  async openAddress(address: string): Promise<void> {
    await this.screen.run("openAddress", address);
  }

  /** Does nothing. To test a link, start the app again with the link as an argument. */
  registerScheme(): void {}

  /**
   * Returns null after printing, or the error's message. The file's address is removed in either
   * case, so the browser can read it only while the print is running.
   */
  async print(title: string, file: string): Promise<string | null> {
    const address = this.share(file);
    try {
      // Checked before the page is involved, so a missing file is reported as an error of this
      // method.
      await access(file);
      await this.screen.run("print", title, address);
      return null;
    } catch (error) {
      return error instanceof Error ? error.message : String(error);
    } finally {
      this.sharedFiles.delete(address);
    }
  }

  /**
   * Kept as one function bound to this object, because process.off removes a handler only if it is
   * given the same function that was added.
   */
  private readonly stop = (): void => this.quit();

  private get view(): DesktopView {
    return {
      appName: this.appName,
      theme: this.theme,
      windows: this.order.windows.map(({ view }) => view).filter(view => view !== null),
      focused: this.order.focused?.id ?? null,
      handOver: this.order.handOver,
      shortcuts: [...this.shortcuts.keys()],
      tray: this.tray,
      files: this.offeredFiles,
    };
  }

  /**
   * Built anew for each window, so the bridge script is read from disk each time and the origin is
   * that of the server at that moment.
   */
  private get place(): WindowPlace {
    return {
      screen: this.screen,
      order: this.order,
      page: {
        pagesFolder: join(this.appFolder, "dist", "pages"),
        bridge: readFileSync(join(this.desktopFolder, "bridge.js"), "utf8"),
        desktopOrigin: this.server.origin,
      },
      takesShortcut: press => this.takesShortcut(press),
      offerFile: file => {
        // A newly offered file replaces the previous offer, so the page shows one at a time.
        this.offeredFiles = [{ name: basename(file), address: this.share(file) }];
        this.screen.changed();
      },
    };
  }

  private receive(event: DesktopEvent): void {
    // Events can name a window that no longer exists. It is then undefined, and the cases below
    // skip it or, for a press, treat it as a click outside the windows.
    const window = "window" in event ? this.order.windows.find(({ id }) => id === event.window) : undefined;
    switch (event.kind) {
      case "screen":
        this.resize(event.width, event.height);
        this.setColours(event.colours);
        break;
      case "pressed":
        if (window) this.order.focus(window);
        else this.order.clicked(null);
        break;
      case "placed":
        window?.setBounds(event.bounds);
        break;
      case "maximized":
        window?.toggleMaximized();
        break;
      case "closing":
        // The page only asks for the window to be closed. What happens next is left to the
        // window's own event handler.
        window?.events.closing();
        break;
      case "tray":
        void this.openMenu(this.trayMenu, null);
        break;
      case "shortcut":
        this.shortcuts.get(event.keys)?.();
    }
  }

  private resize(width: number, height: number): void {
    this.workArea = { x: 0, y: 0, width, height };
    // Uses the normal bounds, so that a maximized window also has a visible place to return to.
    for (const window of this.order.windows) window.setBounds(this.onScreen(window.normalBounds));
  }

  /** Moves a window to the nearest place where all of it is visible. If it is too large, its upper left part is visible. */
  private onScreen({ x, y, width, height }: Rectangle): Rectangle {
    // With x 290 and width 700, a screen 800 wide gives 100. A screen 600 wide gives -100, which
    // is raised to 0, so the excess is cut off at the right.
    const { workArea } = this;
    return {
      x: Math.max(0, Math.min(x, workArea.width - width)),
      y: Math.max(0, Math.min(y, workArea.height - height)),
      width,
      height,
    };
  }

  private setColours(colours: Colours): void {
    const before = this.colours;
    // Stored before the app is notified, so that handlers reading isDark get the new value. A
    // screen event also reports sizes, so the comparison keeps a mere resize from counting as a
    // colour change.
    this.colours = colours;
    const { isDark, wantsMoreContrast } = colours;
    if (isDark !== before.isDark || wantsMoreContrast !== before.wantsMoreContrast) this.events?.coloursChanged();
  }

  private takesShortcut(press: KeyPress): boolean {
    const found = [...this.shortcuts].find(([keys]) => isShortcut(keys, press));
    // A held key runs the action once, but its repeats still count as taken.
    if (!press.repeat) found?.[1]();
    return found !== undefined;
  }

  private async openMenu(items: readonly MenuItem[], at: PointInWindow | null): Promise<void> {
    // Separators stay in the entries, so the index that the page returns also fits the original
    // items. An item without isEnabled is enabled.
    const entries = items.map(item =>
      item === "separator" ? item : { title: item.title, isEnabled: item.isEnabled ?? true },
    );
    // Null means that nothing was chosen. It becomes -1, an index that finds no item, so nothing
    // runs.
    const chosen = items[(await this.screen.run("menu", entries, at)) ?? -1];
    if (chosen && chosen !== "separator") chosen.run();
  }

  /** Returns a secret address at which the browser can read the file. */
  private share(file: string): string {
    // Each call makes a new address, even for a file shared before, so removing one address leaves
    // the others valid.
    const address = `file/${randomUUID()}`;
    this.sharedFiles.set(address, file);
    return address;
  }

  private async answer(path: string): Promise<Answer | null> {
    // Only an exact address from share leads to a shared file. Other paths are looked up in the
    // desktop folder, where an empty path means index.html.
    const shared = this.sharedFiles.get(path);
    const file = shared
      ? readPageFile(dirname(shared), basename(shared))
      : readPageFile(this.desktopFolder, path || "index.html");
    if (!file) return null;
    const { address, socketAddress } = this.server;
    // Shared files may not run scripts and can be framed only by this server's own pages. The
    // desktop page may connect to the server's socket and frame pages from other ports of this
    // computer.
    const policy = shared
      ? contentPolicy("'none'", {
          "script-src": "'none'",
          "style-src": "'unsafe-inline'",
          "img-src": "data:",
          "frame-ancestors": "'self'",
        })
      : contentPolicy(address, { "connect-src": socketAddress, "frame-src": "http://127.0.0.1:*" });
    return { type: file.type, body: file.bytes, policy };
  }
}
