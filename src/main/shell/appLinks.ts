import type { AppModel } from "../../app/appModel";
import { DESIGN_NOT_OPENED } from "../../app/quote/plandrel/designHandoff";
import { PlandrelQuoteHandoff } from "../../core/quote/plandrel/quoteHandoff";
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

interface Refusal {
  readonly title: string;
  readonly message: string;
}

/**
 * Follows the links that the app is started with, one after the other. A web page can send any number of them: of those
 * that come while a box waits for its answer, the last counts. A preview build follows none.
 */
export class AppLinks {
  private isBusy = true; // Until the panel has loaded, which would come up over a link's box.
  private current: string | null = null;
  private next: string | null = null;

  constructor(
    private readonly app: AppModel,
    private readonly windows: Windows,
  ) {}

  panelLoaded(): void {
    void this.followNext();
  }

  /** Follows one of the links among a start's arguments. */
  handleArguments(args: readonly string[]): void {
    if (this.app.options.isPreview) return;
    const link = args.find(PlandrelQuoteHandoff.isHandoff) ?? args.findLast(TessanSearchLink.isSearchLink);
    const other = args.find(isAppLink);
    if (link) {
      this.next = link === this.current ? null : link;
      if (!this.isBusy) void this.followNext();
    } else if (other) this.app.deliverSignInCallback(other);
  }

  /** What is refused after a warning isn't worth another: somebody has just read that links weren't followed. */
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
      await catalogSync.loaded; // The link may be what started the app.
      const prompt = designHandoff.designHandoffPrompt(url);
      if (prompt.kind === "refused") return prompt;
      if (!(await this.windows.confirm(prompt.title, prompt.message, prompt.confirm))) return null;
      const refusal = designHandoff.refusal(prompt.handoff); // The app has gone on under the question.
      if (refusal) return refusal;
      // The answer is newer than a search that was clicked under the question, and would hide the quote.
      if (this.next && TessanSearchLink.isSearchLink(this.next)) this.next = null;
      designHandoff.openDesignHandoff(prompt.handoff); // First, so that the quote before isn't seen.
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
    if (isFree) app.search.openSearch(link); // First, so that the search before isn't seen.
    windows.showSearch();
    if (isFree) return null;
    return {
      title: `Tessan didn't search for “${link.query}”`,
      message: "Finish or close what's open in Tessan, then open the link again.",
    };
  }
}
