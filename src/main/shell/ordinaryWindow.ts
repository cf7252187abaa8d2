import type { AppModel } from "../../app/appModel";
import { stopwatch } from "../../app/http/runtime";
import type { IntentTable } from "../../core/bridge/intents";
import { chord, type KeyPress } from "../../core/bridge/keys";
import { WINDOW_TITLES, type WindowKind, type Windows } from "../../core/bridge/windows";
import { Page } from "../bridge/page";
import type { StatePush } from "../bridge/statePush";
import type { Desktop, DesktopWindow, Rectangle } from "../desktop/desktop";
import { PanelPlacement } from "../panel/panelPlacement";
import { besidePanel } from "./besidePanel";
import type { WindowKeys } from "./windowKeys";

/** Ms without a key press after which the user has stopped typing. Pauses within a word or a number are shorter. */
export const TYPING_PAUSE = 1_500;

export interface WindowSurroundings {
  readonly desktop: Desktop;
  readonly app: AppModel;
  readonly push: StatePush;
  /** Returns the current background color, which a window shows until its page has drawn. */
  readonly background: () => string;
}

/** Callback for a window whose page has been drawn. The callback can call `show` to make the window visible. */
export type WhenReady = (show: () => void) => void;

interface PanelBeside {
  readonly bounds: Rectangle;
  readonly isVisible: boolean;
  readonly isFocused: boolean;
  leave(): void;
  takeKeyboard(): void;
}

interface OrdinaryWindowOptions<Kind extends WindowKind> {
  readonly kind: Kind;
  readonly width: number;
  readonly height: number;
  readonly minimumWidth: number;
  readonly minimumHeight: number;
  readonly state: () => Windows[Kind]["state"];
  readonly intents: IntentTable<Windows[Kind]["intents"]>;
  /** Functions that the page can call, as a `RequestTable`. */
  readonly requests?: object;
  readonly keys: WindowKeys;
}

/** Window with a title bar. Created only once, then shown and hidden. */
export class OrdinaryWindow<Kind extends WindowKind> {
  private window: DesktopWindow | null = null;
  private page: Page | null = null;
  /**
   * Pinned panel from which this window was opened. The panel gets the keyboard back when this window is hidden. Null
   * if there is none.
   */
  private opener: PanelBeside | null = null;
  /** Returns the ms since the last key press in this window. Infinite until the first one. */
  private sinceKey = () => Number.POSITIVE_INFINITY;

  constructor(
    private readonly surroundings: WindowSurroundings,
    private readonly options: OrdinaryWindowOptions<Kind>,
  ) {}

  /** Moves this window to the place where the panel covers least of it. */
  moveBeside(panel: PanelBeside): void {
    if (!this.isFocused) this.opener = panel.isFocused ? panel : null;
    this.opener?.leave();
    this.window ??= this.made();
    this.comeToScreen(this.window);
    if (this.window.isMaximized) this.window.restore();
    const { normalBounds } = this.window;
    this.window.setBounds(besidePanel(normalBounds, panel.bounds, this.surroundings.desktop.workAreaAtPointer()));
  }

  /** Creates the window and draws its page in advance, so that it opens at once. */
  prepare(): void {
    if (this.window) return;
    const window = this.made();
    this.window = window;
    this.page?.whenDrawn(() => window.hide()); // Without this call, Electron would keep drawing animations in a window that was never shown.
  }

  /**
   * Shows the window as soon as its page has drawn the current state, so that the user never sees a blank window or old
   * content.
   */
  open(whenReady: WhenReady = show => show()): void {
    this.window ??= this.made();
    const { window, page } = this;
    this.comeToScreen(window);
    const appear = () => whenReady(() => window.show());
    page?.whenDrawn(window.isVisible ? null : appear);
    if (window.isVisible) appear();
    else this.surroundings.push.send(window);
    window.appeared();
  }

  hide(): void {
    this.page?.whenDrawn(null);
    if (this.isFocused && this.opener?.isVisible) this.opener.takeKeyboard(); // Otherwise the window behind this one would get the keyboard.
    this.opener = null;
    this.window?.hide();
  }

  /** Hides the window, because the user has closed it. Subclasses can ask about unsaved changes first. */
  close(): void {
    this.hide();
  }

  get isFocused(): boolean {
    return this.window?.isFocused ?? false;
  }

  get isVisible(): boolean {
    return this.window?.isVisible ?? false;
  }

  /** True while the user is typing in the window. */
  get isUnderHands(): boolean {
    return this.isFocused && this.sinceKey() < TYPING_PAUSE;
  }

  setBackground(colour: string): void {
    this.window?.setBackground(colour);
  }

  /** Parent window for the dialogs that this window opens. */
  protected get owner(): DesktopWindow | undefined {
    return this.window ?? undefined;
  }

  /** Moves a hidden window to the screen where the mouse pointer is. The window's old screen may be disconnected. */
  private comeToScreen(window: DesktopWindow): void {
    const { normalBounds: left, isMaximized, isVisible } = window;
    const area = this.surroundings.desktop.workAreaAtPointer();
    if (isVisible || isMaximized || PanelPlacement.isOn(left, area)) return;
    const [width, height] = [Math.min(left.width, area.width), Math.min(left.height, area.height)];
    const x = area.x + Math.round((area.width - width) / 2);
    const y = area.y + Math.round((area.height - height) / 2);
    window.setBounds({ x, y, width, height });
  }

  private made(): DesktopWindow {
    const { desktop, app, push, background } = this.surroundings;
    const { kind, width, height, minimumWidth, minimumHeight, state, intents, requests } = this.options;
    const screen = desktop.workAreaAtPointer(); // A laptop's screen can be smaller than the window.
    const page = new Page(push, intents, requests);
    this.page = page;
    const window: DesktopWindow = desktop.createWindow(
      {
        kind,
        title: WINDOW_TITLES[kind],
        width: Math.min(width, screen.width),
        height: Math.min(height, screen.height),
        minimumWidth: Math.min(minimumWidth, screen.width),
        minimumHeight: Math.min(minimumHeight, screen.height),
        background: background(),
        isPanel: false,
      },
      {
        key: key => {
          this.sinceKey = stopwatch();
          return this.takes(key);
        },
        typed: () => {
          this.sinceKey = stopwatch();
        },
        focused: () => {
          push.send(window); // While it was minimized, the window received no states.
          app.appearanceSync.check();
        },
        blurred: () => {},
        closing: () => this.finish(),
        loaded: () => {},
        unresponsive: () => app.pageRescue.pageStoodStill(),
        message: message => page.receive(message),
        request: (name, args) => page.answer(name, args),
      },
    );
    push.add<Kind>(window, () => page.answering(state()));
    return window;
  }

  /** Applies what the user has typed in the current field, then closes the window. */
  private finish(): void {
    this.page?.finishTyped();
    this.close();
  }

  private takes(key: KeyPress): boolean {
    const { keys } = this.options;
    const pressed = chord(key);
    if (pressed === "Ctrl+KeyW") this.finish();
    else if (Object.hasOwn(keys, pressed)) keys[pressed]?.(key);
    else return false;
    return true;
  }
}
