import { mkdirSync } from "node:fs";
import { join } from "node:path";
import {
  app,
  BrowserWindow,
  ClipboardItem,
  clipboard,
  globalShortcut,
  Menu,
  type MenuItemConstructorOptions,
  nativeImage,
  nativeTheme,
  net,
  powerMonitor,
  protocol,
  safeStorage,
  screen,
  session,
  shell,
  Tray as TrayIcon,
} from "electron";
import { MAKER } from "../../../core/maker";
import type { LoginItem } from "../../../core/shell/loginItem";
import type { SafeStorageBox } from "../../../core/storage/secrets";
import type {
  AppDescription,
  AppEvents,
  Clipboard,
  Desktop,
  DesktopWindow,
  MenuItem,
  Pictures,
  Rectangle,
  SystemFolder,
  ThemeSource,
  Tray,
  TrayOptions,
  WindowEvents,
  WindowOptions,
} from "../desktop";
import { contentPolicy, readPageFile } from "../pageFiles";
import { secretBox } from "../secretBox";
import { electronDialogs } from "./electronDialogs";
import { electronFetch, lookForProxy } from "./electronFetch";
import { type Keyring, openSecrets } from "./electronSecrets";
import { ElectronWindow } from "./electronWindow";
import { oncePerPress } from "./oncePerPress";
import { isSameText, pictureSurelyCopied, surelyCopied } from "./surelyCopied";

const PAGES = "tessan-pages";

/** Command-line argument that starts the app from its source code: the app's folder. The installed app needs none. */
const OWN_ARGS = app.isPackaged ? [] : process.argv.slice(1, 2);

const FOLDERS = {
  applicationData: "appData",
  pictures: "pictures",
  documents: "documents",
  temporary: "temp",
} as const;

/** Implements the desktop system with Electron. Contains no logic of the app. */
export class ElectronDesktop implements Desktop {
  readonly appFolder = app.getAppPath();
  readonly isPackaged = app.isPackaged;
  readonly args = process.argv.slice(OWN_ARGS.length + 1);
  readonly clipboard = electronClipboard;
  readonly dialogs = electronDialogs;
  readonly pictures = electronPictures;
  readonly login = electronLogin;
  readonly fetch = electronFetch({ net, session });
  secrets: SafeStorageBox = secretBox(null);

  /** True after a request to quit. Quitting may be delayed, but is never cancelled. */
  private isQuitting = false;
  /** True when windows may really close. Before that, closing only hides them. */
  private isEnding = false;
  /** Keeps a reference to each tray icon. Without one, JavaScript would delete the icon as unused. */
  private readonly trays: TrayIcon[] = [];
  /** Keeps a reference to the tray's open menu. Without one, JavaScript would delete the menu as unused. */
  private openMenu: Menu | null = null;
  private sessionEnding = (): void => {};

  constructor() {
    // Must be called before the app is ready.
    protocol.registerSchemesAsPrivileged([
      { scheme: PAGES, privileges: { standard: true, secure: true, supportFetchAPI: true, codeCache: true } },
    ]);
    // Over HTTP/2 and QUIC, Chromium may repeat a write without being asked.
    for (const name of ["disable-http2", "disable-quic"]) app.commandLine.appendSwitch(name);
  }

  folder(name: SystemFolder): string | null {
    try {
      return app.getPath(FOLDERS[name]);
    } catch {
      return null;
    }
  }

  async begin({ name, id, folder }: AppDescription, events: AppEvents): Promise<boolean> {
    app.setName(name);
    app.setAppUserModelId(id);
    mkdirSync(folder, { recursive: true, mode: 0o700 });
    app.setPath("userData", folder); // Each data folder has its own single-instance lock.

    // Arguments are passed separately, because Electron reorders the `argv` of a second start and adds to it.
    if (!app.requestSingleInstanceLock({ args: this.args })) {
      app.quit();
      return false;
    }
    app.on("second-instance", (_event, _argv, _folder, data) => {
      const { args } = data as { args: string[] };
      // The app is quitting, so it has to be started again for the user.
      if (this.isQuitting) app.relaunch({ args: [...OWN_ARGS, ...args] });
      else events.secondStart(args);
    });
    app.on("window-all-closed", () => {});
    app.on("before-quit", event => {
      this.isQuitting = true;
      if (events.quitting()) event.preventDefault();
      else this.isEnding = true;
    });
    app.on("will-quit", () => events.ended());
    this.sessionEnding = () => events.sessionEnding();

    await app.whenReady();
    Menu.setApplicationMenu(null);
    // By default, Electron grants every permission that a page requests.
    session.defaultSession.setPermissionRequestHandler((_page, _permission, answer) => answer(false));
    session.defaultSession.setPermissionCheckHandler(() => false);
    lookForProxy(session, MAKER.service).catch(error => console.error(error));
    nativeTheme.on("updated", () => events.coloursChanged());
    protocol.handle(PAGES, ({ url }) => this.page(new URL(url).pathname));
    this.secrets = await openSecrets(folder, keyring);
    return true;
  }

  quit(): void {
    app.quit();
  }

  createWindow(options: WindowOptions, events: WindowEvents): DesktopWindow {
    return new ElectronWindow(options, events, {
      appFolder: this.appFolder,
      pageAddress: `${PAGES}://app/`,
      isEnding: () => this.isEnding,
      sessionEnding: () => this.sessionEnding(),
    });
  }

  idleTime(): number {
    return powerMonitor.getSystemIdleTime() * 1_000;
  }

  workAreaAtPointer(): Rectangle {
    return screen.getDisplayNearestPoint(screen.getCursorScreenPoint()).workArea;
  }

  createTray({ tooltip, icon, largeIcon }: TrayOptions): Tray {
    // Windows uses a single picture at every screen scale.
    const tray = new TrayIcon(screen.getPrimaryDisplay().scaleFactor > 1 ? largeIcon : icon);
    this.trays.push(tray);
    tray.setToolTip(tooltip);
    let items: readonly MenuItem[] = [];
    const open = () => {
      this.openMenu = menu(items);
      tray.popUpContextMenu(this.openMenu);
    };
    tray.on("click", open);
    tray.on("right-click", open);
    return {
      setMenu: changed => {
        items = changed;
      },
    };
  }

  showMenu(window: DesktopWindow, items: readonly MenuItem[]): void {
    if (window instanceof ElectronWindow) menu(items).popup({ window: window.native });
  }

  registerShortcut(keys: string, action: () => void): boolean {
    try {
      return globalShortcut.register(keys, oncePerPress(action));
    } catch {
      return false;
    }
  }

  unregisterShortcut(keys: string): void {
    globalShortcut.unregister(keys);
  }

  get themeSource(): ThemeSource {
    return nativeTheme.themeSource;
  }

  set themeSource(source: ThemeSource) {
    nativeTheme.themeSource = source;
  }

  get isDark(): boolean {
    return nativeTheme.shouldUseDarkColors;
  }

  get wantsMoreContrast(): boolean {
    return nativeTheme.shouldUseHighContrastColors;
  }

  openAddress(address: string): Promise<void> {
    return shell.openExternal(address);
  }

  registerScheme(scheme: string): void {
    app.setAsDefaultProtocolClient(scheme);
  }

  async print(title: string, file: string, panel: ElectronWindow): Promise<string | null> {
    const window = new BrowserWindow({
      title,
      show: false,
      parent: panel.native, // Otherwise the panel would cover the dialog after a click on the panel.
      webPreferences: { sandbox: true, contextIsolation: true, javascript: false, spellcheck: false },
    });
    window.on("session-end", () => this.sessionEnding()); // The process may end as soon as any window has handled this event.
    const page = window.webContents;
    page.on("will-navigate", event => event.preventDefault());
    page.setWindowOpenHandler(() => ({ action: "deny" }));
    try {
      await window.loadFile(file);
      panel.native.setAlwaysOnTop(false); // The print dialog doesn't belong to the panel, and would open behind it.
      const printed = () =>
        new Promise<string | null>(done => {
          // Without a page size, Electron prints on A4.
          page.print({ printBackground: true, usePrinterDefaultPageSize: true }, (isPrinted, reason) => {
            done(isPrinted || /cancel/i.test(reason) ? null : reason || "Windows didn't say why.");
          });
        });
      return await panel.withDialog(printed);
    } finally {
      if (!panel.native.isDestroyed()) panel.keepOnTop();
      window.destroy();
    }
  }

  private async page(path: string): Promise<Response> {
    const file = readPageFile(join(this.appFolder, "dist", "pages"), path);
    if (!file) return new Response(null, { status: 404 });
    return new Response(file.bytes, {
      headers: { "Content-Type": file.type, "Content-Security-Policy": contentPolicy("'self'") },
    });
  }
}

function menu(items: readonly MenuItem[]): Menu {
  return Menu.buildFromTemplate(
    items.map(
      (item): MenuItemConstructorOptions =>
        item === "separator"
          ? { type: "separator" }
          : { label: item.title, enabled: item.isEnabled ?? true, click: item.run },
    ),
  );
}

const electronClipboard: Clipboard = {
  readText: () => clipboard.readText(),
  writeText: text =>
    surelyCopied(
      () => clipboard.writeText(text),
      async () => isSameText(await clipboard.readText(), text),
    ),
  writePicture: png =>
    pictureSurelyCopied(
      { hasText: () => clipboard.has("text/plain"), writeText: text => clipboard.writeText(text) },
      () => clipboard.write([new ClipboardItem({ "image/png": new Blob([Buffer.from(png)], { type: "image/png" }) })]),
    ),
};

const picture = (bytes: Uint8Array): Electron.NativeImage => nativeImage.createFromBuffer(Buffer.from(bytes));

const electronPictures: Pictures = {
  async size(png) {
    const image = picture(png);
    return image.isEmpty() ? null : image.getSize();
  },
  jpeg: async (png, quality) => picture(png).toJPEG(quality),
  scaled: async (png, width) => picture(png).resize({ width }).toPNG(),
};

const keyring: Keyring = {
  async isAvailable() {
    // Without a keyring, Linux encrypts with a key that everyone knows.
    const isOpen = process.platform === "linux" && safeStorage.getSelectedStorageBackend() === "basic_text";
    return !isOpen && (await safeStorage.isAsyncEncryptionAvailable());
  },
  encrypt: text => safeStorage.encryptStringAsync(text),
  decrypt: async bytes => (await safeStorage.decryptStringAsync(Buffer.from(bytes))).result,
};

/**
 * Path of the app's program, for its startup entry. Without the quotes, Electron doesn't find the entry if the path
 * contains a space.
 */
const PROGRAM = `"${process.execPath}"`;

const electronLogin: LoginItem = {
  read(args) {
    // Only Windows lists the entries.
    const { openAtLogin, launchItems = [] } = app.getLoginItemSettings({ path: PROGRAM, args: [...args] });
    const entries = launchItems.map(item => ({ args: item.args, scope: item.scope, isEnabled: item.enabled }));
    return { opensAtLogin: openAtLogin, entries };
  },
  write(args, opensAtLogin, isAllowed) {
    app.setLoginItemSettings({
      openAtLogin: opensAtLogin,
      path: PROGRAM,
      args: [...args],
      ...(isAllowed !== undefined && { enabled: isAllowed }),
    });
  },
};
