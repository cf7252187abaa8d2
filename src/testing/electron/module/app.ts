/*
 * Plays Electron's `app` object and runs the life of the process from `begin` to its exit. A quit
 * asks the listeners of before-quit, closes the open windows and, through the callback for the
 * last closed window, reaches `end`, which asks will-quit and then ends the process. `isQuitting`
 * ties these steps together, and a prevented event leaves it false, so the app goes on.
 */
import { mkdirSync } from "node:fs";
import { isAbsolute, join } from "node:path";
import type {
  App,
  CommandLine,
  LoginItemSettings,
  LoginItemSettingsOptions,
  RelaunchOptions,
  Settings,
} from "electron";
import type { Named } from "../fit";
import type { Start } from "../wire";
import { openWindows } from "./browserWindow";
import { Emitter, type EventsOf, PreventableEvent } from "./emitter";
import { Known } from "./known";
import { readLoginItems, writeLoginItem } from "./loginItems";
import { outside } from "./outside";
import { readiness } from "./readiness";
import { claimPlace, type SecondStart } from "./singleInstance";

type AppEvents = EventsOf<
  App,
  {
    "before-quit": [event: PreventableEvent];
    "second-instance": [event: PreventableEvent, argv: string[], folder: string, data: unknown];
    "will-quit": [event: PreventableEvent];
    "window-all-closed": [];
  }
>;

type AppCalls =
  | ("exit" | "getAppPath" | "getLoginItemSettings" | "getPath" | "isPackaged" | "quit" | "relaunch" | "whenReady")
  | ("requestSingleInstanceLock" | "setAppUserModelId" | "setAsDefaultProtocolClient")
  | ("setLoginItemSettings" | "setName" | "setPath");

/**
 * A switch outside this list makes `appendSwitch` throw, so a new one must be added here first.
 */
const SWITCHES: readonly string[] = ["disable-http2", "disable-quic"];

class CommandLineDouble extends Known implements Pick<CommandLine, "appendSwitch"> {
  appendSwitch(name: string): void {
    readiness.tooLate("commandLine.appendSwitch");
    if (!SWITCHES.includes(name)) throw new Error(`The double of Electron doesn't know the switch ${name}.`);
  }
}

/**
 * Taken when the module loads, so a later replacement of `process.exit` doesn't reach the double's
 * own exits.
 */
const endProcess = process.exit.bind(process);

class AppDouble extends Emitter<AppEvents> implements Pick<App, AppCalls>, Named<App, "commandLine"> {
  isPackaged = true;
  readonly commandLine = new CommandLineDouble();
  private readonly paths = new Map<string, string>();
  private appFolder = "";
  private id = "";
  private isQuitting = false;
  /** Delays the exit until this settles, for example a message to the first process. */
  private farewell: Promise<unknown> = Promise.resolve();
  /** Simulates a second start of the app with the arguments of this process. */
  startedAgain = (): void => {};

  constructor() {
    super(["before-quit", "second-instance", "will-quit", "window-all-closed"]);
    // A window that refuses to close cancels the whole quit, so a later `quit` can start afresh.
    openWindows.onKept = () => {
      this.isQuitting = false;
    };
    // Three cases: a running quit goes on to its end, an app that listens for window-all-closed
    // decides for itself, and otherwise the last window takes the app with it.
    openWindows.onLastClosed = () => {
      if (this.isQuitting) this.end();
      else if (this.isHeard("window-all-closed")) this.emit("window-all-closed");
      else this.quit();
    };
  }

  begin({ appFolder, userFolder, isInstalled }: Start): void {
    this.isPackaged = isInstalled;
    this.appFolder = appFolder;
    for (const name of ["appData", "temp"]) this.paths.set(name, userFolder);
    for (const name of ["pictures", "documents", "downloads"]) {
      this.paths.set(name, join(userFolder, name));
      mkdirSync(join(userFolder, name), { recursive: true });
    }
  }

  getAppPath(): string {
    return this.appFolder;
  }

  setName(_name: string): void {}

  setAppUserModelId(id: string): void {
    this.id = id;
  }

  getPath(name: string): string {
    const path = this.paths.get(name);
    if (path === undefined) throw new Error(`Failed to get '${name}' path`);
    return path;
  }

  setPath(name: string, path: string): void {
    if (!isAbsolute(path)) throw new Error("Path must be absolute");
    if (name === "userData") readiness.tooLate("setPath of userData");
    this.paths.set(name, path);
  }

  requestSingleInstanceLock(data: object = {}): boolean {
    // Throws if `setPath` hasn't set userData before, because `begin` gives it no path.
    const folder = this.getPath("userData");
    mkdirSync(folder, { recursive: true });
    const own: SecondStart = { argv: process.argv, folder: process.cwd(), data: structuredClone(data) };
    const isToldOf = ({ argv, folder, data }: SecondStart) => {
      // Waits until the app is ready, so a second start that comes early isn't announced before
      // that.
      void readiness.whenReady.then(() => this.emit("second-instance", new PreventableEvent(), argv, folder, data));
    };
    this.startedAgain = () => isToldOf(own);
    const others = claimPlace(folder, own, isToldOf);
    // If another process has the place, `others` holds up this one's exit until it settles.
    if (others) this.endsAfter(others);
    return !others;
  }

  endsAfter(farewell: Promise<unknown>): void {
    this.farewell = farewell;
  }

  /** Only reports the relaunch. The test starts the next process. */
  relaunch({ args = [] }: RelaunchOptions = {}): void {
    outside.tell({ kind: "relaunched", args });
  }

  whenReady(): Promise<void> {
    return readiness.whenReady;
  }

  setAsDefaultProtocolClient(_scheme: string): boolean {
    return true;
  }

  getLoginItemSettings(options: LoginItemSettingsOptions = {}): LoginItemSettings {
    return readLoginItems(this.id, options);
  }

  setLoginItemSettings(settings: Settings): void {
    writeLoginItem(this.id, settings);
  }

  quit(): void {
    if (this.isQuitting) return;
    const event = new PreventableEvent();
    this.emit("before-quit", event);
    if (event.defaultPrevented) return;
    // Set before any window closes, because `onLastClosed` reads it, and a second `quit` meanwhile
    // returns at once.
    this.isQuitting = true;
    // Without windows nothing would call `onLastClosed`, so the end starts here.
    if (openWindows.all.size === 0) this.end();
    for (const window of openWindows.all) window.close();
  }

  /** Ends the app without asking its windows. */
  exit(code = 0): void {
    this.isQuitting = true;
    // Switched off first. Otherwise destroying the last window would lead to `end` and its
    // will-quit event.
    openWindows.onLastClosed = () => {};
    for (const window of openWindows.all) window.destroy();
    void this.farewell.finally(() => endProcess(code));
  }

  /** Simulates signing out of Windows, which ends the process as soon as one window was notified. */
  sessionEnds(): void {
    // Notifies the open window that was created last, then ends without waiting for `farewell` or
    // other promises, so a listener must save synchronously.
    [...openWindows.all].at(-1)?.sessionEnds();
    endProcess();
  }

  private end(): void {
    const event = new PreventableEvent();
    this.emit("will-quit", event);
    // A prevented will-quit leaves the app running, possibly without windows, and ready for
    // another quit.
    if (event.defaultPrevented) this.isQuitting = false;
    else void this.farewell.finally(() => endProcess(0));
  }
}

export const app = new AppDouble();
