import type { ThemeStyle, WornTheme } from "../../core/appearance/themeStyle";
import type { WindowKind, Windows } from "../../core/bridge/windows";
import type { DesktopWindow } from "../desktop/desktop";

interface Target {
  readonly window: DesktopWindow;
  readonly state: () => object;
  readonly whenHidden: boolean;
  /** Theme that was last sent to the page. Null before the first state. */
  style: ThemeStyle | null;
}

/**
 * Sends each window its new state after a change in the app. If several things change at once, sends the state only
 * once.
 */
export class StatePush {
  private readonly targets: Target[] = [];
  private next: NodeJS.Immediate | null = null;

  /** `currentTheme` returns the theme for all pages. It is called once each time states are sent. */
  constructor(private readonly currentTheme: () => Required<WornTheme>) {}

  /**
   * Registers a window, so that it receives its state after every change. A hidden window is updated only if
   * `whenHidden` is true.
   */
  add<Kind extends WindowKind>(
    window: DesktopWindow,
    state: () => Windows[Kind]["state"],
    { whenHidden = false } = {},
  ): void {
    this.targets.push({ window, state, whenHidden, style: null });
  }

  schedule(): void {
    this.next ??= setImmediate(() => this.send());
  }

  /** Sends a scheduled state now. Does nothing if none is scheduled. */
  sendDue(): void {
    if (this.next) this.send();
  }

  /**
   * Sends the current states immediately. `appearing` is a hidden window that needs its state because it is about to
   * open.
   */
  send(appearing?: DesktopWindow): void {
    if (this.next) clearImmediate(this.next);
    this.next = null;
    const { theme, themeID } = this.currentTheme();
    for (const target of this.targets) {
      const { window, state, whenHidden, style } = target;
      if (!whenHidden && style !== null && !window.isVisible && window !== appearing) continue;
      // A theme may contain a large picture, so it is sent only after a change.
      const worn: WornTheme = theme === style ? { themeID } : { themeID, theme };
      try {
        window.push({ ...state(), ...worn });
        target.style = theme;
      } catch (error) {
        console.error(error); // An error in one window's state must not keep the other windows from getting theirs.
      }
    }
  }

  /** Sends each window its state and the theme. Called when a page has loaded, because it has no theme yet. */
  sendAll(): void {
    for (const target of this.targets) target.style = null;
    this.send();
  }
}
