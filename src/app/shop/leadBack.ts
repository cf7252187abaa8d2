import type { AppModel } from "../appModel";

/**
 * For what went wrong in a sheet that was closed meanwhile: a sentence that leads back there. It waits until the panel is on
 * the screen, with nothing over its footer.
 */
export class LeadBack {
  private readonly waiting = new Set<string>();

  constructor(
    private readonly app: Pick<AppModel, "covers" | "search" | "toast">,
    /** The sheet is open, and says it all itself. */
    private readonly isThere: () => boolean,
  ) {}

  say(text: string): void {
    this.waiting.add(text);
    this.follow();
  }

  /** After every change of any model. */
  follow(): void {
    const { covers, search, toast } = this.app;
    if (this.isThere()) this.waiting.clear();
    const [text] = this.waiting;
    const isShowing = toast.text !== null && toast.isFailure;
    if (text === undefined || isShowing || !search.panelVisible || covers.hasSheetInSight) return;
    this.waiting.delete(text);
    toast.show(text, true);
  }

  /** The person works elsewhere. */
  reset(): void {
    this.waiting.clear();
  }
}
