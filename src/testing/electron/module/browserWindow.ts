/*
 * Plays Electron's windows without drawing any. Each window joins three parts: contents for its
 * page, a frame for its bounds, and a `Place` in the shared window order, which deals with
 * stacking and the keyboard. Sizes are told to the outside, while focus and blur come back from
 * the order through the place's callback. `openWindows` holds the windows not yet destroyed, and
 * tells the app when a close is prevented or the last window is gone.
 */
import { pathToFileURL } from "node:url";
import type { BrowserWindow, BrowserWindowConstructorOptions, WebPreferences } from "electron";
import type { Named } from "../fit";
import { Emitter, type EventsOf, PreventableEvent } from "./emitter";
import { checkOptions, destroy } from "./known";
import { outside } from "./outside";
import { readiness } from "./readiness";
import { ScaledWindow } from "./scaledWindow";
import { screen, WORK_AREA } from "./screen";
import { WebContentsDouble } from "./webContents";
import { type OrderedWindow, windowOrder } from "./windowOrder";

type WindowEvents = EventsOf<
  BrowserWindow,
  {
    blur: [];
    close: [event: PreventableEvent];
    focus: [];
    "session-end": [];
  }
>;

/**
 * The constructor checks its options against these names, so an option that the app newly uses
 * belongs here.
 */
const OPTIONS: readonly (keyof BrowserWindowConstructorOptions)[] = [
  ...(["width", "height", "minWidth", "minHeight", "center", "frame", "show", "title", "icon"] as const),
  ...(["backgroundColor", "fullscreenable", "minimizable", "parent", "skipTaskbar", "webPreferences"] as const),
];
const PREFERENCES: readonly (keyof WebPreferences)[] = [
  ...(["preload", "sandbox", "contextIsolation", "spellcheck", "javascript"] as const),
];
/** Levels at which an always-on-top window covers the taskbar. */
const HIGH_LEVELS: readonly string[] = ["pop-up-menu", "screen-saver"];

/** Open windows of the app, with callbacks that decide whether it ends. */
export const openWindows = {
  all: new Set<BrowserWindowDouble>(),
  /** Called when the app prevents a window from closing. */
  onKept: (): void => {},
  // The app double replaces both callbacks. `destroy` calls this one once the set has become
  // empty.
  onLastClosed: (): void => {},
};

type WindowCalls =
  | ("blur" | "close" | "destroy" | "focus" | "hide" | "isDestroyed" | "isFocused" | "isMaximized" | "isVisible")
  | ("getNormalBounds" | "loadFile" | "loadURL" | "maximize" | "moveTop" | "removeMenu" | "setAlwaysOnTop")
  | ("setBackgroundColor" | "setBounds" | "show" | "showInactive" | "unmaximize");

export class BrowserWindowDouble
  extends Emitter<WindowEvents>
  implements Pick<BrowserWindow, WindowCalls>, Named<BrowserWindow, "webContents">
{
  private readonly contents: WebContentsDouble;
  private readonly place: Place;
  private readonly frame = new ScaledWindow(() => screen.getPrimaryDisplay().scaleFactor);
  private isLarge = false;
  private isGone = false;

  constructor(options: Omit<BrowserWindowConstructorOptions, "parent"> & { readonly parent?: BrowserWindowDouble }) {
    super(["blur", "close", "focus", "session-end"]);
    readiness.needed("BrowserWindow");
    const { title = "Electron", width = 800, height = 600, parent, webPreferences = {} } = options;
    checkOptions(options, OPTIONS);
    checkOptions(webPreferences, PREFERENCES);
    this.frame.setBounds({ width, height });
    this.contents = new WebContentsDouble(webPreferences.preload ?? null, parent?.place ?? null);
    // The order calls this back when the keyboard comes or goes, and the window passes it on as
    // focus or blur.
    this.place = new Place(title, hasKeyboard => (hasKeyboard ? this.emit("focus") : this.emit("blur")));
    windowOrder.add(this.place);
    openWindows.all.add(this);
    // Comes last, since showing needs the place in the window order. A window without the option
    // `show` is shown.
    if (options.show !== false) this.show();
  }

  get webContents(): WebContentsDouble {
    return this.contents;
  }

  loadURL(address: string): Promise<void> {
    const opened = this.contents.open(address);
    // Reports the current size on each load, so that the page doesn't depend on a later resize.
    this.resized(this.isLarge ? WORK_AREA : this.getNormalBounds());
    return opened;
  }

  loadFile(file: string): Promise<void> {
    return this.loadURL(pathToFileURL(file).href);
  }

  isDestroyed(): boolean {
    return this.isGone;
  }

  isVisible(): boolean {
    return this.place.isShown;
  }

  isFocused(): boolean {
    return windowOrder.hasKeyboard(this.place);
  }

  isMaximized(): boolean {
    return this.isLarge;
  }

  getNormalBounds(): Electron.Rectangle {
    return this.frame.getNormalBounds();
  }

  setBounds(bounds: Partial<Electron.Rectangle>): void {
    // Rejects fractions, NaN and keys set to undefined, while an empty object passes.
    if (!Object.values(bounds).every(Number.isInteger)) throw new TypeError("Error processing argument at index 0");
    const before = this.getNormalBounds();
    this.frame.setBounds(bounds);
    const now = this.getNormalBounds();
    // Compares what the frame reports before and after, so a mere move isn't reported as a new
    // size.
    if (now.width !== before.width || now.height !== before.height) this.resized(now);
  }

  maximize(): void {
    this.isLarge = true;
    this.resized(WORK_AREA);
    this.show();
  }

  unmaximize(): void {
    if (!this.isLarge) return;
    this.isLarge = false;
    this.resized(this.getNormalBounds());
    this.show();
  }

  show(): void {
    this.place.isShown = true;
    windowOrder.activate(this.place);
    windowOrder.raise(this.place); // Electron activates a window twice. The second time lifts the panel back above the taskbar.
  }

  /**
   * Unlike `show`, this doesn't activate the window, so it asks for no keyboard.
   */
  showInactive(): void {
    this.place.isShown = true;
    windowOrder.changed();
  }

  moveTop(): void {
    windowOrder.raise(this.place);
  }

  focus(): void {
    if (this.place.isShown) windowOrder.activate(this.place);
  }

  blur(): void {
    if (this.place.isShown) windowOrder.leave(this.place);
  }

  /** Hiding a window gives the keyboard to no other window, as on Windows. */
  hide(): void {
    this.place.isShown = false;
    windowOrder.changed();
  }

  removeMenu(): void {}

  setBackgroundColor(_colour: string): void {}

  setAlwaysOnTop(isOnTop: boolean, level = "floating"): void {
    // Read before `isOnTop` is overwritten. Turning the option off for a window that isn't on top
    // doesn't raise it, but the other cases do.
    const hasMoved = isOnTop || this.place.isOnTop;
    this.place.isOnTop = isOnTop;
    // The default level "floating" gives true, "screen-saver" gives false, and so does a window
    // that isn't on top.
    this.place.isUnderTaskbar = isOnTop && !HIGH_LEVELS.includes(level);
    if (hasMoved) windowOrder.raise(this.place);
    windowOrder.lower(this.place);
  }

  close(): void {
    const event = new PreventableEvent();
    this.emit("close", event);
    if (event.defaultPrevented) openWindows.onKept();
    else setTimeout(() => this.destroy()); // Delayed, because Electron asks the page first.
  }

  destroy(): void {
    // A timer from `close` may fire after `exit` has destroyed the window, so a second call must
    // do nothing.
    if (this.isGone) return;
    windowOrder.remove(this.place);
    this.contents.close();
    this.isGone = true;
    openWindows.all.delete(this);
    destroy(this);
    // Comes after the window has left the set, so the last one finds it empty and the app can end
    // or go on.
    if (openWindows.all.size === 0) openWindows.onLastClosed();
  }

  sessionEnds(): void {
    this.emit("session-end");
  }

  whileDialog<Answer>(answer: Promise<Answer>): Promise<Answer> {
    return windowOrder.whileDialog(answer, this.place);
  }

  private resized({ width, height }: Electron.Rectangle): void {
    outside.tell({ kind: "sized", page: this.contents.number, width, height });
  }
}

/**
 * What the window order knows of a window. The window changes the flags and then calls the order,
 * which can't notice a changed flag by itself.
 */
class Place implements OrderedWindow {
  isShown = false;
  isOnTop = false;
  isUnderTaskbar = false;

  constructor(
    readonly title: string,
    readonly keyboardMoved: (isHere: boolean) => void,
  ) {}
}
