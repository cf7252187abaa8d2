import type { WindowKind, Windows } from "../../core/bridge/windows";
import type { DesktopWindow } from "../desktop/desktop";

interface Target {
  readonly window: DesktopWindow;
  readonly state: () => unknown;
  readonly whenHidden: boolean;
}

/** Sends the windows their states: each gets all that it draws, once for any number of changes in a turn. */
export class StatePush {
  private readonly targets: Target[] = [];
  private next: NodeJS.Immediate | null = null;

  /** A hidden window isn't sent to, unless it has to open without a wait. */
  add<Kind extends WindowKind>(
    window: DesktopWindow,
    state: () => Windows[Kind]["state"],
    { whenHidden = false } = {},
  ): void {
    this.targets.push({ window, state, whenHidden });
  }

  schedule(): void {
    this.next ??= setImmediate(() => this.send());
  }

  /** Sends now, and so what was scheduled. */
  send(): void {
    if (this.next) clearImmediate(this.next);
    this.next = null;
    for (const { window, state, whenHidden } of this.targets) {
      if (whenHidden || window.isVisible) window.push(state());
    }
  }
}
