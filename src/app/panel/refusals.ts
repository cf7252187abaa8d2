import type { DocumentKind } from "../../core/documents/documentKind";
import { afterSigningIn } from "../../core/plandrel/sentences";
import type { AppModel } from "../appModel";
import type { Comeback } from "../feature";
import { stopwatch } from "../http/runtime";
import type { Waiting } from "./leftWork";

/** Something that was pressed and didn't happen, or may not have. */
export interface Refusal {
  /** What it was about. The next one of the same takes its place. */
  readonly key: string;
  /** With the name of its record. Null once that is over. */
  readonly text: () => string | null;
  /** Where the same is said, if anywhere. */
  readonly place: RefusalPlace | null;
}

interface RefusalPlace {
  readonly isInSight: () => boolean;
  readonly open: () => void;
}

interface Unread extends Refusal {
  /** For how long its place has been in sight, in milliseconds. Null while it isn't. */
  readonly seenFor: (() => number) | null;
}

/** A slow reader's, in milliseconds. */
const READING_TIME = { ofLetter: 40, atLeast: 1_000 };

/**
 * What people haven't read yet of all that was refused. Whoever had gone on when the answer came, or goes on before they can
 * have read it, has it over the panes until they have been where it is said.
 */
export class Refusals {
  private readonly unread = new Map<string, Unread>();

  constructor(
    private readonly app: Pick<
      AppModel,
      "covers" | "documents" | "notify" | "quote" | "quoteActions" | "search" | "shownDocument" | "toast"
    >,
  ) {}

  /** A restart would lose them. */
  get holdsWork(): boolean {
    return this.leftWork.length > 0;
  }

  get leftWork(): readonly Waiting[] {
    return [...this.unread.values()].flatMap(({ key, text: latest, place, seenFor }) => {
      const text = latest();
      if (text === null || seenFor) return [];
      const drop = () => this.drop(key);
      const open = () => {
        drop();
        place?.open();
      };
      return [{ key, text, open: place && open, drop }];
    });
  }

  add(refusal: Refusal): void {
    this.unread.set(refusal.key, { ...refusal, seenFor: null });
    this.app.notify();
  }

  /**
   * One that a section of a document tells. The subject is "Refund", as in "Refund of INV-501: The card expired." A sheet may
   * show that section too.
   */
  addOf(
    kind: DocumentKind,
    id: string,
    subject: string,
    problem: () => string | null,
    isInSheet = (): boolean => false,
  ): void {
    const { covers, documents, search } = this.app;
    const text = () => {
      const said = problem();
      return said && `${subject} of ${documents[kind].record(id)?.number || "a customer"}: ${said}`;
    };
    const isInSight = () => {
      const { shownDocument: shown } = this.app;
      return isInSheet() || (shown?.kind === kind && shown.id === id && !covers.hasSheetInSight);
    };
    const open = () => {
      search.switchMode(kind);
      documents[kind].reveal(id);
    };
    this.add({ key: `${subject} ${id}`, text, place: { isInSight, open } });
  }

  /** One that stands in the composer, about its own quote or another. */
  addOfQuote(text: string): void {
    const isInSight = () => this.app.quote.isPresented;
    const open = () => this.app.quoteActions.showQuoteComposer();
    this.add({ key: text, text: () => text, place: { isInSight, open } });
  }

  /** One that stands nowhere else. */
  addAlone(text: string): void {
    this.add({ key: text, text: () => text, place: null });
  }

  isUnread(key: string): boolean {
    return this.unread.has(key);
  }

  /** After every change of any model. */
  follow(): void {
    for (const [key, refusal] of this.unread) {
      const { text, place, seenFor } = refusal;
      const said = text();
      const isInSight = this.app.search.panelVisible && place?.isInSight() === true;
      const isRead = !isInSight && seenFor !== null && seenFor() >= readingTime(said ?? "");
      if (said === null || isRead) this.unread.delete(key);
      else if (isInSight !== (seenFor !== null)) {
        this.unread.set(key, { ...refusal, seenFor: isInSight ? stopwatch() : null });
      }
    }
  }

  /** One that stands nowhere else is said wherever they come to. It may be of what ended because they left. */
  putAside(): Comeback | null {
    const kept = this.leftWork.flatMap(({ key, text }) => {
      const refusal = this.unread.get(key);
      return refusal?.place ? [{ ...refusal, text: () => afterSigningIn(text) }] : [];
    });
    for (const [key, { place }] of this.unread) if (place) this.unread.delete(key);
    const bring = () => {
      for (const refusal of kept) if (!this.isUnread(refusal.key)) this.add(refusal);
    };
    return kept.length > 0 ? { overPanel: false, bring } : null;
  }

  /** Somebody signs out, and whoever comes next needn't see whom it was about. */
  forget(): void {
    const texts = this.leftWork.map(({ text }) => text);
    this.unread.clear();
    if (texts.length > 0) this.app.toast.show(texts.join(" "), true);
  }

  private drop(key: string): void {
    this.unread.delete(key);
    this.app.notify();
  }
}

function readingTime(text: string): number {
  return Math.max(READING_TIME.atLeast, text.length * READING_TIME.ofLetter);
}
