import type { AppModel } from "../appModel";

/** What is said of a page that stood still and was loaded anew, until the panel is hidden. */
export class PageRescue {
  text: string | null = null;

  constructor(private readonly app: Pick<AppModel, "notify" | "themes">) {}

  /** Whatever it was that it couldn't draw: a theme in use may have been the cause, and would be again. */
  pageStoodStill(): void {
    const theme = this.app.themes.setAside();
    const aside = theme && ` “${theme}” may be why, so it isn't in use any more.`;
    this.text = `Tessan had stopped answering and was loaded again. The quote is as it was.${aside ?? ""}`;
    this.app.notify();
  }

  seen(): void {
    this.text = null;
  }
}
