import type { AppModel } from "../appModel";

/** What is said of pages that stood still and were loaded anew, until the panel is hidden. */
export class PageRescue {
  private hasStoodStill = false;
  /** The theme that was in use. */
  private aside: string | null = null;

  constructor(private readonly app: Pick<AppModel, "notify" | "themes">) {}

  get text(): string | null {
    const aside = this.aside ? ` “${this.aside}” may be why, so it isn't in use any more.` : "";
    return this.hasStoodStill
      ? `Tessan had stopped answering and was loaded again. The quote is as it was.${aside}`
      : null;
  }

  /** Whatever it was that one couldn't draw: a theme in use may have been the cause, and would be again. */
  pageStoodStill(): void {
    this.hasStoodStill = true;
    this.aside = this.app.themes.setAside() ?? this.aside; // Several windows may stand still with it.
    this.app.notify();
  }

  seen(): void {
    this.hasStoodStill = false;
    this.aside = null;
  }
}
