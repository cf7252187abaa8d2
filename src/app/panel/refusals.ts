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
  /**
   * Returns the message with the name of its record: "Refund of INV-501: The card expired." Null once the problem is
   * solved.
   */
  readonly text: () => string | null;
  /** Reads the record again, to find out whether the problem still exists. */
  readonly lookAgain?: () => void;
  /** Usual place of the message, such as a section of the record. Null if the message appears only above the panes. */
  readonly place: RefusalPlace | null;
}

interface RefusalPlace {
  /** Returns true if the user can see the place that shows the message. Null if the message is no longer shown there. */
  readonly isInSight: (() => boolean) | null;
  /**
   * True if the message is visible whenever its section is open. If not set, the page reports whether the text is
   * scrolled into view.
   */
  readonly isWhole?: true;
  /** Takes the user to the place that shows the message. Null if it can't be opened again. */
  readonly open: (() => void) | null;
}

/**
 * Messages that the user can read now, as reported by the page. Their types aren't checked, because the values are only
 * compared.
 */
interface ReadableTexts {
  readonly inPlace: readonly unknown[];
  readonly overPanes: unknown;
}

interface Unread extends Refusal {
  /** True while the message is shown above the panes. */
  readonly isAbovePanes: boolean;
  /** Ms for which the message was visible in the past. If it is visible now, `look` returns the ms since it appeared. */
  readonly readFor: number;
  /** Returns the ms since the message became visible. Null while it isn't visible. */
  readonly look: (() => number) | null;
}

/** Ms that a slow reader needs for each letter, and at least for a whole message. */
const READING_TIME = { ofLetter: 40, atLeast: 1_000 };

/**
 * Makes sure that the user reads each message about a failed action. If its section closes too early, the message moves
 * above the panes.
 */
export class Refusals {
  private readonly unread = new Map<string, Unread>();
  /** Keys of the unread messages that `putAside` has stored. */
  private aside: readonly string[] = [];
  /** Messages that are visible on the screen, as last reported by the panel's page. Null before the first report. */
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

  /** Unread messages about failed actions, newest first. The panel shows them above the search results. */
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

  /** Texts of unread messages. The page searches for them in its sections, and reports which are visible. */
  get texts(): readonly string[] {
    return [...this.unread.values()].flatMap(({ text, place }) => (place && !place.isWhole && text()) || []);
  }

  add(refusal: Refusal): void {
    this.unread.delete(refusal.key);
    this.unread.set(refusal.key, { ...refusal, isAbovePanes: refusal.place === null, readFor: 0, look: null });
    this.app.notify();
  }

  /** Stores the page's report of which messages the user can read now. */
  see(sight: ReadableTexts): void {
    this.sight = sight;
    this.app.notify();
  }

  /**
   * Adds an unread message about a document: "Refund of INV-501: The card expired." In this example, `subject` is
   * "Refund".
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

  /** Adds an unread message that is also shown in the quote pane. */
  addOfQuote(key: string, text: () => string | null = () => key): void {
    const isInSight = () => this.app.quote.isPresented;
    const open = () => this.app.quoteActions.showQuoteComposer();
    this.add({ key, text, place: { isInSight, isWhole: true, open } });
  }

  /** Adds an unread message that appears only above the panes. */
  addAlone(text: string): void {
    this.add({ key: text, text: () => text, place: null });
  }

  isUnread(key: string): boolean {
    const refusal = this.unread.get(key);
    return refusal ? refusal.isAbovePanes || !isRead(refusal) : this.aside.includes(key);
  }

  /** Checks whether the problems in the notices above the panes still exist, since a colleague may have solved them. */
  lookAgain(): void {
    for (const { isAbovePanes, lookAgain } of this.unread.values()) if (isAbovePanes) lookAgain?.();
  }

  /**
   * Shows an unread message above the search results if its section was closed. Removes messages that were read or are
   * outdated.
   */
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
   * Stores unread messages until the user returns, for example by signing in. Messages that appear only above the panes
   * stay visible.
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

  /** Removes all messages when the user signs out. Messages above the panes appear one last time in a toast. */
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
