import type { AppModel } from "../../app/appModel";
import { DESIGN_NOT_OPENED } from "../../app/quote/designHandoff";
import { PlandrelQuoteHandoff } from "../../core/quote/quoteHandoff";
import { TessanSearchLink } from "../../core/shell/searchLink";
import { describe } from "../../core/values/errors";
import type { AppWindows } from "./appWindows";

type Windows = Pick<AppWindows, "showSearch" | "warn" | "confirm" | "isPanelModal">;

/** Windows hands a link of this scheme to the app as an argument of its start. */
export const LINK_SCHEME = TessanSearchLink.scheme;

export function isAppLink(arg: string): boolean {
  return (
    arg.startsWith(`${LINK_SCHEME}://`) || PlandrelQuoteHandoff.isHandoff(arg) || TessanSearchLink.isSearchLink(arg)
  );
}

/** Follows the links that the app is started with. A preview build follows none. */
export class AppLinks {
  /** Kept until the panel has loaded, or that would come up over a link's box. */
  private waiting: string[] | null = [];
  private isAskingDesign = false;

  constructor(
    private readonly app: AppModel,
    private readonly windows: Windows,
  ) {}

  panelLoaded(): void {
    const args = this.waiting ?? [];
    this.waiting = null;
    this.handleArguments(args);
  }

  /** Follows one of the links among a start's arguments. */
  handleArguments(args: readonly string[]): void {
    if (this.app.options.isPreview) return;
    const design = args.find(PlandrelQuoteHandoff.isHandoff);
    const search = args.findLast(TessanSearchLink.isSearchLink);
    const other = args.find(isAppLink);
    if (this.waiting) this.waiting.push(...args);
    else if (design) void this.followDesignLink(design);
    else if (search) this.followSearchLink(search);
    else if (other) this.app.deliverSignInCallback(other);
  }

  /** One at a time: a web page can send any number of them. */
  private async followDesignLink(url: string): Promise<void> {
    if (this.isAskingDesign) return;
    this.isAskingDesign = true;
    try {
      await this.askAboutDesign(url);
    } catch (error) {
      await this.windows.warn(DESIGN_NOT_OPENED, describe(error));
    } finally {
      this.isAskingDesign = false;
    }
  }

  private async askAboutDesign(url: string): Promise<void> {
    const { windows } = this;
    const { catalogSync, designHandoff } = this.app;
    await catalogSync.loaded; // The link may be what started the app.
    const prompt = designHandoff.designHandoffPrompt(url);
    if (prompt.kind === "refused") return windows.warn(prompt.title, prompt.message);
    if (!(await windows.confirm(prompt.title, prompt.message, prompt.confirm))) return;
    const refusal = designHandoff.refusal(prompt.handoff); // The app has gone on under the question.
    if (refusal) return windows.warn(refusal.title, refusal.message);
    designHandoff.openDesignHandoff(prompt.handoff); // First, so that the quote before isn't seen.
    windows.showSearch();
  }

  private followSearchLink(url: string): void {
    const { app, windows } = this;
    let link: TessanSearchLink;
    try {
      link = TessanSearchLink.parse(url);
    } catch (error) {
      void windows.warn("Couldn't open the search", describe(error));
      return;
    }
    if (windows.isPanelModal) {
      windows.showSearch();
      void windows.warn(
        `Tessan didn't search for “${link.query}”`,
        "Finish or close what's open in Tessan, then open the link again.",
      );
    } else {
      app.search.openSearch(link); // First, so that the search before isn't seen.
      windows.showSearch();
    }
  }
}
