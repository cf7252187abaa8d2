import type { DocumentKind } from "../../core/documents/documentKind";
import type { AppModel } from "../appModel";

/**
 * For what has become of something in a sheet that was closed meanwhile, or of a record that isn't in sight any more: a
 * sentence that leads back there. It waits until the panel is on the screen, with nothing over its footer.
 */
export class LeadBack {
  /** Each with whether it says what went wrong. */
  private readonly waiting = new Map<string, boolean>();
  private last = "";

  constructor(
    private readonly app: Pick<AppModel, "covers" | "search" | "toast">,
    /** What the sentence leads to is in sight, and says it all itself. */
    private readonly isThere: (text: string) => boolean,
  ) {}

  say(text: string, isProblem = true): void {
    this.waiting.set(text, isProblem);
    this.follow();
  }

  /** After every change of any model. */
  follow(): void {
    const { covers, search, toast } = this.app;
    for (const each of this.waiting.keys()) if (this.isThere(each)) this.waiting.delete(each);
    const [next] = this.waiting;
    const isShowing = toast.text !== null && (toast.isFailure || toast.text === this.last);
    if (next === undefined || isShowing || !search.panelVisible || covers.hasSheetInSight) return;
    [this.last] = next;
    this.waiting.delete(this.last);
    toast.show(...next);
  }

  /** The person works elsewhere. */
  reset(): void {
    this.waiting.clear();
  }
}

/** The same for a section of a document: whoever looks at another one by now is told which it was. */
export class SectionLeadBack {
  private readonly leadBack: LeadBack;

  constructor(
    private readonly app: Pick<AppModel, "covers" | "documents" | "search" | "shownDocument" | "toast">,
    private readonly kind: DocumentKind,
    /** What the section is about, as in "The refund of INV-501 needs a look". */
    private readonly subject: string,
  ) {
    this.leadBack = new LeadBack(app, text => {
      const { search, shownDocument: shown } = app;
      return search.panelVisible && shown?.kind === kind && text === this.sentence(shown.id);
    });
  }

  say(documentID: string): void {
    this.leadBack.say(this.sentence(documentID));
  }

  follow(): void {
    this.leadBack.follow();
  }

  reset(): void {
    this.leadBack.reset();
  }

  private sentence(documentID: string): string {
    const document = this.app.documents[this.kind].record(documentID);
    return `The ${this.subject} of ${document?.number || "a customer"} needs a look`;
  }
}
