import { Document } from "../../../core/documents/document";
import { fitsBox, type PastedState } from "../../../core/quote/pastedText";
import { isQuoteText } from "../../../core/quote/textImport/parseQuoteText";
import { ROW_BREAK } from "../../../core/quote/textPieces";
import type { NamedCustomer } from "../../../core/quote/whose";
import { type PictureQuote, pictureQuoteSummary } from "../../../core/quotePicture/pictureQuote";
import { trim } from "../../../core/values/text";
import type { AppModel } from "../../appModel";
import type { Comeback } from "../../feature";
import { SingleTask } from "../../http/singleTask";
import type { Waiting } from "../../panel/leftWork";

const ANOTHER_COPIED =
  "Something else was copied since. To paste that, add this list or cancel it, then press Ctrl+Alt+V again.";

interface Pasted extends Pick<PastedState, "kind" | "text" | "isTooLong"> {
  /** Text that the sheet contained when it opened. Until the user changes it, it doesn't count as unsaved work. */
  readonly given: string;
  readonly picture: { readonly quote: PictureQuote; readonly summary: string } | null;
}

/** Unfinished pasted list that was saved for later, because the user went on with another customer or quote. */
interface LeftList {
  readonly key: string;
  readonly owner: NamedCustomer | null;
  readonly comebacks: readonly Comeback[];
}

/**
 * The sheets "Import" and "Paste a list". They open over the composer with the text from the clipboard. Only one is
 * open at a time.
 */
export class Pasting {
  /** Sheet that opens as soon as the clipboard has been read: "import" or "list". Null if no sheet is about to open. */
  private awaited: Pasted["kind"] | null = null;
  private pasted: Pasted | null = null;
  /**
   * Customer for whom the user is pasting text: the quote's customer when they began, or else the next one chosen. Null
   * if there is none.
   */
  private owner: NamedCustomer | null = null;
  /** Customer named in the last warning that the pasted list is for somebody else. Prevents a second warning. */
  private warned: NamedCustomer | null = null;
  private left: readonly LeftList[] = [];
  /** Original text of the pasted list whose items the user is checking. */
  givenList = "";
  /** Last known value of `list.pictures.count`, which increases when lines were read from a picture. */
  private pictures = 0;
  private lastKey = 0;
  /** Sheet that gave way to the clipboard's text. It returns if that is the same text. */
  private outdated: { readonly given: string; readonly comebacks: readonly Comeback[] } | null = null;
  private readonly reading = new SingleTask();

  constructor(private readonly app: Pick<AppModel, "list" | "notify" | "options" | "quote" | "quoteActions">) {}

  get isOpen(): boolean {
    return this.has("import") || this.has("list");
  }

  /**
   * True while a sheet is about to open, because the clipboard is still being read for it. Keys typed in that time go
   * to the sheet.
   */
  get isComing(): boolean {
    return this.awaited !== null && this.app.quote.isPresented;
  }

  get picture(): PictureQuote | null {
    return this.pasted?.picture?.quote ?? null;
  }

  get state(): PastedState | null {
    if (!this.pasted) return null;
    const { given, picture, ...shown } = this.pasted;
    const isTyped = shown.text !== given && trim(shown.text) !== "";
    const wasSettled = shown.kind === "list" && this.app.list.holdsWork;
    const isRead = shown.kind === "list" && this.app.list.pictures.underWay !== null;
    const holdsWork = isTyped || wasSettled || isRead || picture !== null;
    return { ...shown, picture: picture?.summary ?? null, holdsWork };
  }

  get heldWork(): readonly string[] {
    const left = this.left.map(({ owner }) => `the ${this.inWords(owner)}`);
    if (!this.state?.holdsWork) return left;
    return [this.has("list") ? "the pasted list" : "the quote that you are importing", ...left];
  }

  get leftWork(): readonly Waiting[] {
    return this.left.map(list => ({
      key: list.key,
      text: `The ${this.inWords(list.owner)} waits.`,
      open: () => this.bringBack(list),
      drop: () => this.drop(list),
    }));
  }

  /** True if this sheet is open or about to open. */
  has(kind: Pasted["kind"]): boolean {
    return (this.pasted?.kind ?? this.awaited) === kind;
  }

  /**
   * True if the sheet that the user has requested is already open for the quote's present customer. The app then only
   * has to show it.
   */
  isWanted(kind: Pasted["kind"]): boolean {
    const isHere = this.has(kind) || (kind === "list" && this.app.list.isOpen);
    return isHere && !this.isForOtherCustomer;
  }

  /** The quote's customer. Includes a new customer, and one who is still being looked up. */
  private get customer(): NamedCustomer | null {
    const { customer, draft, newCustomer } = this.app.quote;
    return customer.wanted ?? (newCustomer.current ? { id: "", name: newCustomer.name } : draft.customer);
  }

  private get isHere(): boolean {
    return this.app.list.isOpen || this.has("list");
  }

  private get isForOtherCustomer(): boolean {
    return this.owner !== null && this.owner.id !== this.customer?.id;
  }

  /**
   * Closes the sheet before the clipboard is read again, because something else may have been copied since. Keeps it if
   * it has work of the user or is being added to the quote.
   */
  giveWay(kind: Pasted["kind"]): void {
    const { list, quote } = this.app;
    const isEdited = list.open !== null && list.open.review.text !== this.givenList;
    const holdsWork = list.holdsWork || isEdited || this.state?.holdsWork || list.adding.isUnderWay;
    const isSameSheet = this.isWanted(kind);
    if (holdsWork || (quote.isPresented && !isSameSheet)) return;
    const given = this.pasted?.given ?? this.givenList;
    const comebacks = [list.putAside(), this.textAside()].flatMap(comeback => comeback ?? []);
    this.end();
    this.outdated = isSameSheet ? { given, comebacks } : null;
    list.cancel();
  }

  /** Says that something else was copied since the open list was pasted, because the user may take that for the new one. */
  mentionCopied(): void {
    const { list, options } = this.app;
    const given = this.pasted?.given ?? this.givenList;
    const done = (text: string) => {
      const isOther = trim(text) !== "" && inLines(text) !== given && !isOwnQuote(text);
      if (isOther && this.isHere && !list.adding.isUnderWay) list.refuse(ANOTHER_COPIED);
    };
    this.reading.start(() => options.platform.readText(), { done, failed: () => {} });
  }

  /**
   * Opens the sheet with the text from the clipboard. "Paste a list" ignores quotes from this app, because they may be
   * another customer's.
   */
  open(kind: Pasted["kind"]): void {
    this.awaited = kind;
    this.owner = this.customer;
    this.reading.start(() => this.app.options.platform.readText(), {
      done: text => this.show(kind, kind === "list" && isOwnQuote(text) ? "" : text),
      failed: () => this.show(kind, ""),
    });
  }

  show(kind: Pasted["kind"], text: string): void {
    const isTooLong = !fitsBox(text);
    const given = isTooLong ? "" : inLines(text);
    const { outdated } = this;
    this.end();
    const isSame = !isTooLong && (trim(given) === "" || given === outdated?.given);
    if (outdated && outdated.comebacks.length > 0 && isSame) for (const { bring } of outdated.comebacks) bring();
    else this.change({ kind, text: given, given, isTooLong, picture: null });
  }

  type(text: string): void {
    if (this.pasted) this.change({ ...this.pasted, text, isTooLong: false });
  }

  /** Shows a quote picture in the Import sheet instead of the text. Null shows the text again. */
  hold(quote: PictureQuote | null): void {
    const picture = quote && { quote, summary: pictureQuoteSummary(quote) };
    if (this.pasted?.kind === "import") this.change({ ...this.pasted, picture });
  }

  /**
   * Closes the sheet "Paste a list" after the items were looked up. Saves the original text, because `editList` can
   * open the sheet again.
   */
  listMatched(): void {
    this.givenList = this.pasted?.given ?? "";
    this.close();
  }

  /** Opens the text of a pasted list again while the user is checking its items. */
  editList(): void {
    const { list } = this.app;
    const { text } = list.open?.review ?? {};
    list.close();
    if (text === undefined || list.isOpen) return;
    this.change({ kind: "list", text, given: this.givenList, isTooLong: false, picture: null });
  }

  close(): void {
    this.end();
    this.app.notify();
  }

  /**
   * Closes an unfinished list and saves it for later. Does nothing if the composer is open, lines are being added or a
   * picture is being read.
   */
  stepAside(): void {
    const { list, quote } = this.app;
    const { owner } = this;
    if (!this.isHere || quote.isPresented || list.adding.isUnderWay || list.pictures.underWay) return;
    const comebacks = [list.putAside(), this.textAside()].flatMap(comeback => comeback ?? []);
    this.owner = null; // Reset first, because the next calls notify listeners.
    this.end();
    list.cancel();
    this.lastKey += 1;
    if (comebacks.length > 0) {
      this.left = [...this.left, { key: `list ${this.lastKey}`, owner, comebacks }];
    }
    this.app.notify();
  }

  private bringBack(list: LeftList): void {
    const { quoteActions } = this.app;
    if (!quoteActions.isComposerFree()) return;
    this.drop(list);
    this.owner = list.owner;
    quoteActions.showQuoteComposer();
    for (const { bring } of list.comebacks) bring();
    this.warned = null;
    this.follow();
  }

  /** Names the list in messages: "pasted list for Ann Plain". */
  private inWords(owner: NamedCustomer | null): string {
    return `pasted list${owner?.name ? ` for ${this.app.quote.nameOf(owner)}` : ""}`;
  }

  private drop(list: LeftList): void {
    this.left = this.left.filter(each => each !== list);
    this.app.notify();
  }

  /**
   * Updates the list when the quote's customer changes. Also adds lines that were read from a picture to the list's
   * text.
   */
  follow(): void {
    this.followCustomer();
    const { count, text } = this.app.list.pictures;
    if (count === this.pictures) return;
    this.pictures = count;
    if (this.pasted?.kind === "list") this.type(`${this.pasted.text.trimEnd()}\n${text}\n`.trimStart());
  }

  /**
   * Saves the pasted list for later if the quote's customer has changed. While the quote pane is open, only shows a
   * warning.
   */
  private followCustomer(): void {
    const { customer, owner } = this;
    const { list, quote } = this.app;
    if (!this.isHere) return;
    if (!owner || owner.id === customer?.id) this.owner = customer;
    else this.stepAside();
    const isOver = quote.isPresented && this.isForOtherCustomer && this.owner !== null;
    if (!isOver || this.warned === this.owner) return;
    this.warned = this.owner;
    if (this.owner)
      list.refuse(`This list is for ${quote.nameOf(this.owner)}. Add it only if this quote is to have it too.`);
  }

  putAside(): Comeback | null {
    const { left } = this;
    const text = this.textAside();
    if (left.length === 0) return text;
    const bring = () => {
      this.left = left;
      text?.bring();
    };
    return { overPanel: text !== null, bring };
  }

  private textAside(): Comeback | null {
    const { pasted, app } = this;
    if (!pasted || (trim(pasted.text) === "" && !pasted.picture)) return null;
    const isInSight = app.quote.isPresented;
    const bring = () => {
      if (isInSight) app.quoteActions.showQuoteComposer();
      this.change(pasted);
    };
    return { overPanel: true, bring };
  }

  reset(): void {
    this.left = [];
    this.end();
  }

  private end(): void {
    this.reading.cancel();
    this.awaited = null;
    this.pasted = null;
    this.outdated = null;
  }

  private change(pasted: Pasted): void {
    this.awaited = null;
    this.pasted = pasted;
    this.app.notify();
  }
}

/** Text boxes change all line breaks to \n. */
function inLines(text: string): string {
  return text.split(ROW_BREAK).join("\n");
}

function isOwnQuote(text: string): boolean {
  return isQuoteText(text) || Document.isCopySummary(text);
}
