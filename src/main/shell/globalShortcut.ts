import type { AppModel } from "../../app/appModel";
import { openSearchKeys } from "../../core/panel/openSearchKeys";
import type { Desktop } from "../desktop/desktop";

const TAKEN =
  "That keyboard shortcut could not be registered because another app is using it. Choose another in Settings. The tray icon still opens search.";

/** Keyboard shortcut that opens the panel from any program. */
export class GlobalShortcut {
  private registered: string | null = null;
  private asked: string | null = null;

  constructor(
    private readonly desktop: Desktop,
    private readonly app: AppModel,
    private readonly action: () => void,
  ) {
    // If the preferences were locked at the start, they are read later.
    app.subscribe(() => {
      if (this.asked !== null && this.asked !== this.keys) this.applyShortcut();
    });
  }

  /** Registers the shortcut chosen in the preferences, in place of the previous one. */
  applyShortcut(): void {
    const { desktop, app, keys } = this;
    this.asked = keys;
    this.release();
    if (desktop.registerShortcut(keys, this.action)) this.registered = keys;
    app.shortcutError = this.registered ? null : TAKEN;
    app.notify();
  }

  release(): void {
    if (this.registered) this.desktop.unregisterShortcut(this.registered);
    this.registered = null;
  }

  private get keys(): string {
    return openSearchKeys(this.app.preferences.current.shortcut);
  }
}
