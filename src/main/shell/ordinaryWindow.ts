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

/** Nobody rests for so long within a word or a number. In milliseconds. */
export const MOMENT = 1_500;

export interface WindowSurroundings {
  readonly desktop: Desktop;
  readonly app: AppModel;
  readonly push: StatePush;
  /** What a window shows until its page has drawn, as it is now. */
  readonly background: () => string;
}

/** Is called when a window is ready to be seen, and shows it if that is still wanted. */
export type Comes = (show: () => void) => void;

interface PanelBeside {
  readonly bounds: Rectangle;
  readonly isVisible: boolean;
  readonly isFocused: boolean;
  show(): void;
}

interface OrdinaryWindowOptions<Kind extends WindowKind> {
  readonly kind: Kind;
  readonly width: number;
  readonly height: number;
  readonly minimumWidth: number;
  readonly minimumHeight: number;
  readonly state: () => Windows[Kind]["state"];
  readonly intents: IntentTable<Windows[Kind]["intents"]>;
  /** A `RequestTable`. */
  readonly requests?: object;
  readonly keys: WindowKeys;
}

/** A window with a title bar: made before or when it is first opened, then only shown and hidden. */
export class OrdinaryWindow<Kind extends WindowKind> {
  private window: DesktopWindow | null = null;
  private page: Page | null = null;
  /** A panel that stays, if this was opened from it. */
  private opener: PanelBeside | null = null;
  /** Since the last key in it. */
  private sinceKey = () => Number.POSITIVE_INFINITY;

  constructor(
    private readonly surroundings: WindowSurroundings,
    private readonly options: OrdinaryWindowOptions<Kind>,
  ) {}

  /** Before it is opened, or asked for again, under a panel that stays. Nobody sees what they type in a covered field. */
  moveBeside(panel: PanelBeside): void {
    if (!this.isFocused) this.opener = panel.isFocused ? panel : null;
    this.window ??= this.made();
    this.comeToScreen(this.window);
    if (this.window.isMaximized) this.window.restore();
    const { normalBounds } = this.window;
    this.window.setBounds(besidePanel(normalBounds, panel.bounds, this.surroundings.desktop.workAreaAtPointer()));
  }

  /** Has it drawn before anybody opens it. */
  prepare(): void {
    if (this.window) return;
    const window = this.made();
    this.window = window;
    this.page?.whenDrawn(() => window.hide()); // Electron would go on drawing what moves in a window that was never shown.
  }

  /** It comes once its page has drawn what it has to show now: neither a blank window is seen nor what it showed before. */
  open(comes: Comes = show => show()): void {
    this.window ??= this.made();
    const { window, page } = this;
    this.comeToScreen(window);
    const appear = () => comes(() => window.show());
    page?.whenDrawn(window.isVisible ? null : appear);
    if (window.isVisible) appear();
    else this.surroundings.push.send(window);
    window.appeared();
  }

  hide(): void {
    this.page?.whenDrawn(null);
    if (this.isFocused && this.opener?.isVisible) this.opener.show(); // Otherwise what lies under this gets the keyboard.
    this.opener = null;
    this.window?.hide();
  }

  /** The person closes it. */
  close(): void {
    this.hide();
  }

  get isFocused(): boolean {
    return this.window?.isFocused ?? false;
  }

  get isVisible(): boolean {
    return this.window?.isVisible ?? false;
  }

  /** Somebody is typing in it. */
  get isUnderHands(): boolean {
    return this.isFocused && this.sinceKey() < MOMENT;
  }

  setBackground(colour: string): void {
    this.window?.setBackground(colour);
  }

  /** Whose the dialogs are that it opens. */
  protected get owner(): DesktopWindow | undefined {
    return this.window ?? undefined;
  }

  /** To the one that the person looks at. It may have been left on one that is gone. */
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
    const screen = desktop.workAreaAtPointer(); // A laptop's can be too low for the window.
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
          push.send(window); // While it was minimized it was sent nothing.
          app.appearanceSync.check();
        },
        blurred: () => {},
        closing: () => this.finish(),
        loaded: () => {},
        stoodStill: () => app.pageRescue.pageStoodStill(),
        message: message => page.receive(message),
        request: (name, args) => page.answer(name, args),
      },
    );
    push.add<Kind>(window, () => page.answering(state()));
    return window;
  }

  /** The field that somebody types in isn't left before the window has gone. */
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
