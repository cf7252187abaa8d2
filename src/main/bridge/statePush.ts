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
  private isScheduled = false;

  /** A hidden window isn't sent to, unless it has to open without a wait. */
  add<Kind extends WindowKind>(
    window: DesktopWindow,
    state: () => Windows[Kind]["state"],
    { whenHidden = false } = {},
  ): void {
    this.targets.push({ window, state, whenHidden });
  }

  schedule(): void {
    if (this.isScheduled) return;
    this.isScheduled = true;
    setImmediate(() => {
      this.isScheduled = false;
      this.send();
    });
  }

  send(): void {
    for (const { window, state, whenHidden } of this.targets) {
      if (whenHidden || window.isVisible) window.push(state());
    }
  }
}
