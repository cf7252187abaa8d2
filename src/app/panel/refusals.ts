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
  /** Finds out whether that is so. */
  readonly lookAgain?: () => void;
  /** Where the same is said, if anywhere. */
  readonly place: RefusalPlace | null;
}

interface RefusalPlace {
  /** Null once it has nothing to say of it any more. */
  readonly isInSight: (() => boolean) | null;
  /** Nobody has to scroll there, and it may be put in other words. */
  readonly isWhole?: true;
  /** Null for one that can't be opened again. */
  readonly open: (() => void) | null;
}

/** Anything that isn't such a text is about nothing. */
interface Sight {
  readonly inPlace: readonly unknown[];
  readonly overPanes: unknown;
}

interface Unread extends Refusal {
  /** It stands over the panes. */
  readonly waits: boolean;
  /** For how long it could be read in its place and over the panes, before the look that lasts. In milliseconds. */
  readonly readFor: number;
  /** For how long it can be read now. Null while it can't. */
  readonly look: (() => number) | null;
}

/** A slow reader's, in milliseconds. */
const READING_TIME = { ofLetter: 40, atLeast: 1_000 };

/**
 * What people haven't read yet of all that was refused. Whoever had gone on when the answer came, or goes on before they can
 * have read it, has it over the panes until they have seen it where it is said.
 */
export class Refusals {
  private readonly unread = new Map<string, Unread>();
  /** Keys of those that were put aside unread. */
  private aside: readonly string[] = [];
  /** Null while no page tells. Then whatever is in its place can be read. */
  private sight: Sight | null = null;

  constructor(
    private readonly app: Pick<
      AppModel,
      "covers" | "documents" | "notify" | "quote" | "quoteActions" | "search" | "shownDocument" | "toast"
    >,
  ) {}

  get heldWork(): readonly string[] {
    return this.leftWork.length > 0 ? ["a notice that you haven't read"] : [];
  }

  /** The newest first. */
  get leftWork(): readonly Waiting[] {
    return [...this.unread.values()].reverse().flatMap(refusal => {
      const { key, place, waits } = refusal;
      const text = refusal.text();
      if (text === null || !waits) return [];
      const open = () => {
        if (place?.isInSight)
          this.unread.set(key, { ...refusal, readFor: Number.POSITIVE_INFINITY }); // A look is enough.
        else this.unread.delete(key);
        place?.open?.();
        this.app.notify();
      };
      return [{ key, text, open: place?.open ? open : null, drop: () => this.drop(key) }];
    });
  }

  /** What its place may have to say. */
  get texts(): readonly string[] {
    return [...this.unread.values()].flatMap(({ text, place }) => (place && !place.isWhole && text()) || []);
  }

  add(refusal: Refusal): void {
    this.unread.delete(refusal.key);
    this.unread.set(refusal.key, { ...refusal, waits: refusal.place === null, readFor: 0, look: null });
    this.app.notify();
  }

  /** The page says what of it can be read. */
  see(sight: Sight): void {
    this.sight = sight;
    this.app.notify();
  }

  /**
   * One that a section of a document tells. The subject is "Refund", as in "Refund of INV-501: The card expired."
   * `lookAgain` reads what that is about, which nobody else does while the document is out of sight. A sheet may show that
   * section too.
   */
  addOf(
    kind: DocumentKind,
    id: string,
    subject: string,
    problem: () => string | null,
    lookAgain: () => void,
    isInSheet = (): boolean => false,
  ): void {
    const { covers, documents } = this.app;
    const text = () => {
      const said = problem();
      return said && `${subject} of ${documents[kind].record(id)?.number || "a customer"}: ${said}`;
    };
    const isInSight = () => {
      const { shownDocument: shown } = this.app;
      return isInSheet() || (shown?.kind === kind && shown.id === id && !covers.hasSheetInSight);
    };
    this.add({ key: `${subject} ${id}`, text, lookAgain, place: { isInSight, open: () => this.goTo(kind, id) } });
  }

  goTo(kind: DocumentKind, id: string): void {
    const { documents, search } = this.app;
    search.switchMode(kind);
    documents[kind].reveal(id);
  }

  /** One that stands in the composer, about its own quote or another. */
  addOfQuote(key: string, text: () => string | null = () => key): void {
    const isInSight = () => this.app.quote.isPresented;
    const open = () => this.app.quoteActions.showQuoteComposer();
    this.add({ key, text, place: { isInSight, isWhole: true, open } });
  }

  /** One that stands nowhere else. */
  addAlone(text: string): void {
    this.add({ key: text, text: () => text, place: null });
  }

  isUnread(key: string): boolean {
    const refusal = this.unread.get(key);
    return refusal ? refusal.waits || !isRead(refusal) : this.aside.includes(key);
  }

  /** Colleagues may have done by now what was refused, or whatever was in its way may be over. */
  lookAgain(): void {
    for (const { waits, lookAgain } of this.unread.values()) if (waits) lookAgain?.();
  }

  /** After every change of any model. */
  follow(): void {
    for (const [key, refusal] of this.unread) {
      const { place, text, look } = refusal;
      const said = text();
      const isThere = this.app.search.panelVisible && place?.isInSight?.() === true;
      if (said === null || (!isThere && !refusal.waits && isRead(refusal))) {
        this.unread.delete(key);
        continue;
      }
      const isSeen = isThere && (place?.isWhole || (this.sight?.inPlace.includes(said) ?? true));
      const waits = !isThere || (refusal.waits && !isSeen);
      const canBeRead = this.app.search.panelVisible && (waits ? (this.sight?.overPanes ?? said) === said : isSeen);
      if (waits === refusal.waits && canBeRead === (look !== null)) continue;
      const readFor = refusal.readFor + (canBeRead || !look ? 0 : look());
      this.unread.set(key, { ...refusal, waits, readFor, look: canBeRead ? (look ?? stopwatch()) : null });
    }
  }

  /**
   * One that stands nowhere else is said wherever they come to. It may be of what ended because they left. What a place has
   * forgotten by the time that they are back is only said here.
   */
  putAside(): Comeback | null {
    const kept = [...this.unread.values()].flatMap(refusal => {
      const text = refusal.text();
      const isKept = refusal.place && text !== null && this.isUnread(refusal.key);
      return isKept ? [{ ...refusal, last: afterSigningIn(text) }] : [];
    });
    for (const [key, { place }] of this.unread) if (place) this.unread.delete(key);
    this.aside = kept.map(({ key }) => key);
    const bring = () => {
      this.aside = [];
      for (const { last, ...refusal } of kept) {
        if (this.isUnread(refusal.key)) continue;
        const place = refusal.place && { ...refusal.place, isInSight: null };
        this.add(refusal.text() === null ? { ...refusal, text: () => last, place } : refusal);
      }
    };
    return kept.length > 0 ? { overPanel: false, bring } : null;
  }

  /** Somebody signs out, and whoever comes next needn't see whom it was about. */
  forget(): void {
    const texts = this.leftWork.map(({ text }) => text);
    this.unread.clear();
    if (texts.length > 0) this.app.toast.show(texts.join(" "), true);
  }

  drop(key: string): void {
    this.unread.delete(key);
    this.app.notify();
  }
}

function isRead({ text, readFor, look }: Unread): boolean {
  const { ofLetter, atLeast } = READING_TIME;
  return readFor + (look?.() ?? 0) >= Math.max(atLeast, (text()?.length ?? 0) * ofLetter);
}
