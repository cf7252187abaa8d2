import type { AppModel } from "../../app/appModel";
import { DESIGN_NOT_OPENED } from "../../app/quote/plandrel/designHandoff";
import { PlandrelQuoteHandoff } from "../../core/quote/plandrel/quoteHandoff";
import { TessanSearchLink } from "../../core/shell/searchLink";
import { describe } from "../../core/values/errors";
import type { AppWindows } from "./appWindows";

type Windows = Pick<AppWindows, "showSearch" | "warn" | "confirm" | "isPanelModal">;

/** Scheme of the links that open the app. Windows passes such a link as a command-line argument. */
export const LINK_SCHEME = TessanSearchLink.scheme;

export function isAppLink(arg: string): boolean {
  return (
    arg.startsWith(`${LINK_SCHEME}://`) || PlandrelQuoteHandoff.isHandoff(arg) || TessanSearchLink.isSearchLink(arg)
  );
}

interface Refusal {
  readonly title: string;
  readonly message: string;
}

/** Opens links to the app, such as from a web page. If several arrive while a dialog is open, only the latest is opened. */
export class AppLinks {
  private isBusy = true; // Also true until the panel has loaded, because the panel would open over a link's dialog.
  private current: string | null = null;
  private next: string | null = null;

  constructor(
    private readonly app: AppModel,
    private readonly windows: Windows,
  ) {}

  panelLoaded(): void {
    void this.followNext();
  }

  /** Opens the link to the app that the command-line arguments contain. Does nothing if there is none. */
  handleArguments(args: readonly string[]): void {
    if (this.app.options.isPreview) return;
    const link = args.find(PlandrelQuoteHandoff.isHandoff) ?? args.findLast(TessanSearchLink.isSearchLink);
    const other = args.find(isAppLink);
    if (link) {
      this.next = link === this.current ? null : link;
      if (!this.isBusy) void this.followNext();
    } else if (other) this.app.deliverSignInCallback(other);
  }

  /**
   * Opens the waiting link, and any that arrive meanwhile. Shows only one warning, even if several links can't be
   * opened.
   */
  private async followNext(): Promise<void> {
    this.isBusy = true;
    let isWarned = false;
    try {
      while (this.next) {
        const link = this.next;
        this.current = link;
        this.next = null;
        const isDesign = PlandrelQuoteHandoff.isHandoff(link);
        const refusal = isDesign ? await this.followDesignLink(link) : this.followSearchLink(link);
        if (refusal && !isWarned) await this.windows.warn(refusal.title, refusal.message);
        isWarned ||= refusal !== null;
      }
    } finally {
      this.current = null;
      this.isBusy = false;
    }
  }

  private async followDesignLink(url: string): Promise<Refusal | null> {
    const { catalogSync, designHandoff } = this.app;
    try {
      await catalogSync.loaded; // The link may have started the app, so the items may still be loading.
      const prompt = designHandoff.designHandoffPrompt(url);
      if (prompt.kind === "refused") return prompt;
      if (!(await this.windows.confirm(prompt.title, prompt.message, prompt.confirm))) return null;
      const refusal = designHandoff.refusal(prompt.handoff); // The quote may have changed while the question was open.
      if (refusal) return refusal;
      // Ignores a search link clicked while the question was open. The user's answer is newer, and a search would hide
      // the quote.
      if (this.next && TessanSearchLink.isSearchLink(this.next)) this.next = null;
      designHandoff.openDesignHandoff(prompt.handoff); // Before the panel is shown, so that the previous quote isn't visible.
      this.windows.showSearch();
      return null;
    } catch (error) {
      return { title: DESIGN_NOT_OPENED, message: describe(error) };
    }
  }

  private followSearchLink(url: string): Refusal | null {
    const { app, windows } = this;
    let link: TessanSearchLink;
    try {
      link = TessanSearchLink.parse(url);
    } catch (error) {
      return { title: "Couldn't open the search", message: describe(error) };
    }
    const isFree = !windows.isPanelModal;
    if (isFree) app.search.openSearch(link); // Before the panel is shown, so that the previous search isn't visible.
    windows.showSearch();
    if (isFree) return null;
    return {
      title: `Tessan didn't search for “${link.query}”`,
      message: "Finish or close what's open in Tessan, then open the link again.",
    };
  }
}
