import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { onTestFinished } from "vitest";
import { PlandrelCredentialStore } from "../../app/plandrel/plandrelCredentialStore";
import { FileStorage } from "../../app/storage/persistence";
import type { KeyPress } from "../../core/bridge/keys";
import { type Answered, DRAWN } from "../../core/bridge/pageBridge";
import type { WindowKind, Windows } from "../../core/bridge/windows";
import type { SafeStorageBox } from "../../core/storage/secrets";
import { nodeFetch } from "../../main/desktop/browser/nodeFetch";
import type { Desktop, DesktopWindow, MenuItem, Question, Rectangle, WindowEvents } from "../../main/desktop/desktop";
import type { AppIdentity } from "../../main/shell/identity";
import { Shell } from "../../main/shell/shell";
import { nodeFiles } from "../../main/storage/nodeFiles";
import { connectionWith } from "../service/plandrel";
import { MemoryLoginItem } from "./loginItem";

const AREA = { x: 0, y: 0, width: 1920, height: 1040 };
/** Unreachable address for the company's service. */
const SERVICE = "https://127.0.0.1:1";
const SECRETS: SafeStorageBox = {
  isAvailable: true,
  encrypt: text => new TextEncoder().encode(text),
  decrypt: bytes => new TextDecoder().decode(bytes),
};

interface StageOptions {
  readonly dataFolder?: string;
  readonly args?: readonly string[];
  /** Arguments of a second start that arrives before the first has finished starting. */
  readonly earlyArgs?: readonly string[];
  /** False if the app is run from its source code. */
  readonly isPackaged?: boolean;
  readonly isSignedIn?: boolean;
  /** True leaves the tour unseen in a new data folder. */
  readonly needsTour?: boolean;
  readonly preview?: string | null;
  /** Null, the default, if the build doesn't update itself. */
  readonly updates?: AppIdentity["updates"];
  /** True if the test itself reports that the panel's page has loaded. */
  readonly isLoading?: boolean;
  /** Shortcut that another program has registered already. */
  readonly takenKeys?: string;
  /** Replacements for parts of the simulated desktop. */
  readonly desktop?: Partial<Desktop>;
}

interface Box extends Question {
  readonly owner: DesktopWindow | undefined;
  /** Presses a button of the box by index, by default the first. */
  close(button?: number): Promise<void>;
}

/** Started shell on a simulated desktop. The test plays the user and the pages. */
export class Stage {
  readonly shell: Shell;
  readonly dataFolder: string;
  readonly shortcuts = new Map<string, () => void>();
  readonly login = new MemoryLoginItem();
  /** All question boxes opened so far, including closed ones. */
  readonly boxes: Box[] = [];
  private readonly windows = new Map<string, unknown>();
  private trayMenu: readonly MenuItem[] = [];
  private focused: StageWindow<WindowKind> | null = null;

  constructor(options: StageOptions = {}) {
    const { dataFolder, args = [], isPackaged = true, isSignedIn, needsTour, preview = null, takenKeys } = options;
    this.dataFolder = dataFolder ?? temporaryFolder();
    const storage = new FileStorage(this.dataFolder, nodeFiles);
    if (!dataFolder && !needsTour) storage.write("preferences-v1.json", { tourCompleted: true });
    if (isSignedIn) signIn(storage);
    const dialogs: Pick<Desktop["dialogs"], "ask"> = { ask: (question, owner) => this.ask(question, owner) };
    const desktop = {
      appFolder: "",
      isPackaged,
      args,
      isDark: false,
      secrets: SECRETS,
      login: this.login,
      fetch: nodeFetch,
      dialogs: dialogs as Desktop["dialogs"],
      createWindow: ({ kind }, events) => {
        const window = new StageWindow(this, events);
        this.windows.set(kind, window);
        return window;
      },
      folder: () => null,
      registerScheme: () => {},
      idleTime: () => 0,
      workAreaAtPointer: () => AREA,
      createTray: () => ({
        setMenu: items => {
          this.trayMenu = items;
        },
      }),
      registerShortcut: (keys, action) => keys !== takenKeys && this.shortcuts.set(keys, action).has(keys),
      unregisterShortcut: keys => void this.shortcuts.delete(keys),
      ...options.desktop,
    } satisfies Partial<Desktop> as unknown as Desktop;
    const build = { bundleID: "", version: "1.2.0", build: "1674.1", revision: null, productName: "Tessan" };
    const identity = { ...build, preview, updates: options.updates ?? null };
    this.shell = new Shell(desktop, identity, this.dataFolder, SERVICE);
    onTestFinished(() => this.shell.ended());
    if (options.earlyArgs) this.shell.secondStart(options.earlyArgs);
    this.shell.start();
    if (!options.isLoading) this.panel.events.loaded();
  }

  get panel(): StageWindow<"panel"> {
    return this.windows.get("panel") as StageWindow<"panel">;
  }

  /** Undefined until Settings has been opened. */
  get settings(): StageWindow<"settings"> {
    return this.windows.get("settings") as StageWindow<"settings">;
  }

  /** Undefined until Help has been opened. */
  get help(): StageWindow<"help"> {
    return this.windows.get("help") as StageWindow<"help">;
  }

  /** Undefined until the Appearance window has been opened. */
  get appearance(): StageWindow<"appearance"> {
    return this.windows.get("appearance") as StageWindow<"appearance">;
  }

  /** Undefined until the ChatGPT window has been opened. */
  get chatGPT(): StageWindow<"chatgpt"> {
    return this.windows.get("chatgpt") as StageWindow<"chatgpt">;
  }

  chooseInTray(title: string): void {
    const item = this.trayMenu.find(each => each !== "separator" && each.title === title);
    if (!item || item === "separator") throw new Error(`The tray has no "${title}".`);
    this.focus(null); // A click in the tray takes the focus from the app.
    item.run();
  }

  hasFocus(window: StageWindow<WindowKind>): boolean {
    return this.focused === window;
  }

  /** Null gives the focus to another program. */
  focus(window: StageWindow<WindowKind> | null): void {
    const before = this.focused;
    this.focused = window;
    if (before === window) return;
    before?.events.blurred();
    window?.events.focused();
  }

  private ask(question: Question, owner: DesktopWindow | undefined): Promise<number> {
    this.focus(null);
    return new Promise(answer => {
      const close = async (button = 0) => {
        answer(button);
        await new Promise(setImmediate);
      };
      this.boxes.push({ ...question, owner, close });
    });
  }
}

export class StageWindow<Kind extends WindowKind> implements DesktopWindow {
  isVisible = false;
  isMaximized = false;
  normalBounds: Rectangle = AREA;
  readonly dragged: string[] = [];
  pushed: unknown = null;
  /** True if the test itself reports that the page has drawn. */
  isSlow = false;

  constructor(
    private readonly stage: Pick<Stage, "focus" | "hasFocus">,
    readonly events: WindowEvents,
  ) {}

  /** Latest state of the page, after any pending push. */
  async state(): Promise<Windows[Kind]["state"]> {
    await new Promise(setImmediate);
    return this.pushed as Windows[Kind]["state"];
  }

  /** Returns true if the app handled the key, so that the page doesn't get it. */
  press(code: KeyPress["code"], held: Partial<KeyPress> = {}): boolean {
    return this.events.key({
      code,
      key: "",
      ctrl: false,
      alt: false,
      shift: false,
      meta: false,
      repeat: false,
      ...held,
    });
  }

  pressWithCtrl(code: KeyPress["code"]): boolean {
    return this.press(code, { ctrl: true });
  }

  send(name: keyof Windows[Kind]["intents"], ...args: readonly unknown[]): void {
    this.events.message({ kind: "intent", name, args });
  }

  get isFocused(): boolean {
    return this.stage.hasFocus(this);
  }

  setBounds(bounds: Rectangle): void {
    this.normalBounds = bounds;
  }

  maximize(): void {
    this.isMaximized = true;
    this.show();
  }

  restore(): void {
    this.isMaximized = false;
    this.show();
  }

  show(): void {
    this.isVisible = true;
    this.stage.focus(this);
  }

  showWithoutFocus(): void {
    this.isVisible = true;
  }

  hide(): void {
    this.isVisible = false;
    if (this.isFocused) this.stage.focus(null);
  }

  push(state: unknown): void {
    this.pushed = state;
    if ((state as Answered).isAwaited && !this.isSlow) this.draw();
  }

  draw(): void {
    this.events.message({ kind: "intent", name: DRAWN, args: [] });
  }

  setBackground(): void {}
  appeared(): void {}
  onceTypedIn(next: () => void): void {
    next();
  }

  dragFile(file: string): void {
    this.dragged.push(file);
  }
}

export function signedInFolder(): string {
  const folder = temporaryFolder();
  signIn(new FileStorage(folder, nodeFiles));
  return folder;
}

function signIn(storage: FileStorage): void {
  new PlandrelCredentialStore(storage, SECRETS).save(connectionWith({ baseURL: SERVICE }));
}

export function temporaryFolder(): string {
  const folder = mkdtempSync(join(tmpdir(), "shell-"));
  onTestFinished(() => rmSync(folder, { recursive: true, maxRetries: 10 })); // The app may still be writing to the folder.
  return folder;
}
