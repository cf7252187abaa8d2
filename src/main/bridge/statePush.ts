import type { ThemeStyle, WornTheme } from "../../core/appearance/themeStyle";
import type { WindowKind, Windows } from "../../core/bridge/windows";
import type { DesktopWindow } from "../desktop/desktop";

interface Target {
  readonly window: DesktopWindow;
  readonly state: () => object;
  readonly whenHidden: boolean;
  /** The style that its page has. */
  style: ThemeStyle | null;
}

/** Sends the windows their states: each gets all that it draws, once for any number of changes in a turn. */
export class StatePush {
  private readonly targets: Target[] = [];
  private next: NodeJS.Immediate | null = null;

  /** `worn` gives what the pages wear. It is asked once for each push. */
  constructor(private readonly worn: () => Required<WornTheme>) {}

  /** A hidden window is sent only its first state, unless it has to open without a wait. */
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

  /** Sends at once what was scheduled, if anything was. */
  sendDue(): void {
    if (this.next) this.send();
  }

  /** Sends now, and so what was scheduled. A window that is about to be shown gets its state too. */
  send(appearing?: DesktopWindow): void {
    if (this.next) clearImmediate(this.next);
    this.next = null;
    const { theme, themeID } = this.worn();
    for (const target of this.targets) {
      const { window, state, whenHidden, style } = target;
      if (!whenHidden && style !== null && !window.isVisible && window !== appearing) continue;
      // A style may hold a large picture, and the page keeps it.
      const worn: WornTheme = theme === style ? { themeID } : { themeID, theme };
      try {
        window.push({ ...state(), ...worn });
        target.style = theme;
      } catch (error) {
        console.error(error); // The window keeps what it shows, and the others go on.
      }
    }
  }

  /** For a page that has just begun, and so has nothing yet. */
  sendAll(): void {
    for (const target of this.targets) target.style = null;
    this.send();
  }
}
