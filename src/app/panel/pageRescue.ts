import type { AppModel } from "../appModel";

/** Notice that a frozen page was reloaded. Shown until the panel is hidden. */
export class PageRescue {
  private hasStoodStill = false;
  /** Name of the theme that was switched off, because it may have caused the freeze. Null if there was none. */
  private disabledTheme: string | null = null;

  constructor(private readonly app: Pick<AppModel, "notify" | "themes">) {}

  get text(): string | null {
    const aside = this.disabledTheme ? ` “${this.disabledTheme}” may be why, so it isn't in use any more.` : "";
    return this.hasStoodStill
      ? `Tessan had stopped answering and was loaded again. The quote is as it was.${aside}`
      : null;
  }

  /**
   * Tells the user that a frozen page was reloaded. Also switches off the user's own theme, which may have caused the
   * freeze.
   */
  pageStoodStill(): void {
    this.hasStoodStill = true;
    this.disabledTheme = this.app.themes.abandonShownTheme() ?? this.disabledTheme; // If several windows freeze, only the first call returns the theme's name.
    this.app.notify();
  }

  seen(): void {
    this.hasStoodStill = false;
    this.disabledTheme = null;
  }
}
