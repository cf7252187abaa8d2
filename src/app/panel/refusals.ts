import type { DocumentKind } from "../../core/documents/documentKind";
import { afterSigningIn } from "../../core/plandrel/sentences";
import type { AppModel } from "../appModel";
import type { Comeback } from "../feature";
import { stopwatch } from "../http/runtime";
import type { Waiting } from "./leftWork";

/** Message that an action failed or may have failed. Kept until the user has read it. */
export interface Refusal {
  /** Identifies what the message is about. A newer message with this key replaces the older one. */
  readonly key: string;
  /** Message with the name of its record. Null once the problem is solved. */
  readonly text: () => string | null;
  /** Checks whether the problem still exists. */
  readonly lookAgain?: () => void;
  /** Where else the message is shown, such as a section of the record. Null if nowhere. */
  readonly place: RefusalPlace | null;
}

interface RefusalPlace {
  /** Whether the user can see the place that shows the message. Null if the message is no longer shown there. */
  readonly isInSight: (() => boolean) | null;
  /** True if the message needs no scrolling to be seen. Its wording may differ. */
  readonly isWhole?: true;
  /** Takes the user to the place that shows the message. Null if it can't be opened again. */
  readonly open: (() => void) | null;
}

/** Messages that the page reports as readable. Unchecked, but only compared with the app's own texts. */
interface ReadableTexts {
  readonly inPlace: readonly unknown[];
  readonly overPanes: unknown;
}

interface Unread extends Refusal {
  /** True while the message is shown above the panes. */
  readonly isAbovePanes: boolean;
  /** Total ms for which the message was readable, without the time that `look` is measuring. */
  readonly readFor: number;
  /** Stopwatch in ms, started when the message became readable. Null while it can't be read. */
  readonly look: (() => number) | null;
}

/** Ms that a slow reader needs. */
const READING_TIME = { ofLetter: 40, atLeast: 1_000 };

/**
 * Makes sure that the user reads each message about a failed action. If the place that shows the message is closed too
 * early, the message moves above the panes.
 */
export class Refusals {
  private readonly unread = new Map<string, Unread>();
  /** Keys of unread messages that are stored while the user is signed out. */
  private aside: readonly string[] = [];
  /**
   * Null until the page has reported which messages are readable. Every message in a visible place counts as readable
   * then.
   */
  private sight: ReadableTexts | null = null;

  constructor(
    private readonly app: Pick<
      AppModel,
      "covers" | "documents" | "notify" | "quote" | "quoteActions" | "search" | "shownDocument" | "toast"
    >,
  ) {}

  get heldWork(): readonly string[] {
    return this.leftWork.length > 0 ? ["a notice that you haven't read"] : [];
  }

  /** Unread messages for the notices above the panes, newest first. */
  get leftWork(): readonly Waiting[] {
    return [...this.unread.values()].reverse().flatMap(refusal => {
      const { key, place, isAbovePanes } = refusal;
      const text = refusal.text();
      if (text === null || !isAbovePanes) return [];
      const open = () => {
        if (place?.isInSight)
          this.unread.set(key, { ...refusal, readFor: Number.POSITIVE_INFINITY }); // Opening the place counts as reading.
        else this.unread.delete(key);
        place?.open?.();
        this.app.notify();
      };
      return [{ key, text, open: place?.open ? open : null, drop: () => this.drop(key) }];
    });
  }

  /** Unread messages that the page looks for, to report which are visible. */
  get texts(): readonly string[] {
    return [...this.unread.values()].flatMap(({ text, place }) => (place && !place.isWhole && text()) || []);
  }

  add(refusal: Refusal): void {
    this.unread.delete(refusal.key);
    this.unread.set(refusal.key, { ...refusal, isAbovePanes: refusal.place === null, readFor: 0, look: null });
    this.app.notify();
  }

  /** Called when the page reports which messages the user can read now. */
  see(sight: ReadableTexts): void {
    this.sight = sight;
    this.app.notify();
  }

  /**
   * Adds a message that a section of a document shows. The subject "Refund" gives "Refund of INV-501: The card
   * expired." `lookAgain` checks the problem while the document isn't open.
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

  /** Adds a message that the composer shows. It may be about another quote. */
  addOfQuote(key: string, text: () => string | null = () => key): void {
    const isInSight = () => this.app.quote.isPresented;
    const open = () => this.app.quoteActions.showQuoteComposer();
    this.add({ key, text, place: { isInSight, isWhole: true, open } });
  }

  /** Adds a message that is shown nowhere else. */
  addAlone(text: string): void {
    this.add({ key: text, text: () => text, place: null });
  }

  isUnread(key: string): boolean {
    const refusal = this.unread.get(key);
    return refusal ? refusal.isAbovePanes || !isRead(refusal) : this.aside.includes(key);
  }

  /** Checks the problems again, since a colleague may have solved them. */
  lookAgain(): void {
    for (const { isAbovePanes, lookAgain } of this.unread.values()) if (isAbovePanes) lookAgain?.();
  }

  /** Called after every change of any model. */
  follow(): void {
    for (const [key, refusal] of this.unread) {
      const { place, text, look } = refusal;
      const said = text();
      const isThere = this.app.search.panelVisible && place?.isInSight?.() === true;
      if (said === null || (!isThere && !refusal.isAbovePanes && isRead(refusal))) {
        this.unread.delete(key);
        continue;
      }
      const isSeen = isThere && (place?.isWhole || (this.sight?.inPlace.includes(said) ?? true));
      const isAbovePanes = !isThere || (refusal.isAbovePanes && !isSeen);
      const canBeRead =
        this.app.search.panelVisible && (isAbovePanes ? (this.sight?.overPanes ?? said) === said : isSeen);
      if (isAbovePanes === refusal.isAbovePanes && canBeRead === (look !== null)) continue;
      const readFor = refusal.readFor + (canBeRead || !look ? 0 : look());
      this.unread.set(key, { ...refusal, isAbovePanes, readFor, look: canBeRead ? (look ?? stopwatch()) : null });
    }
  }

  /**
   * Stores unread messages until the user has signed in again. Messages without a place of their own stay on the screen
   * instead.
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

  /** Called on Sign out. Shows unread messages one last time, and hides them from the next user. */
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
