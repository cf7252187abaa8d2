import { imageDataURL } from "../../core/catalog/photoBytes";
import type { Steps } from "../../core/http/steps";
import {
  type PicturePaper,
  type SalesRep,
  STALE_PICTURE_NUMBER,
  STALE_PICTURE_REP,
} from "../../core/quotePicture/picture";
import { type PictureData, pictureData } from "../../core/quotePicture/pictureData";
import type { PictureQuote } from "../../core/quotePicture/pictureQuote";
import type { PictureSource } from "../../core/quotePicture/pictureSource";
import { PICTURE_CHANGED, type PictureRefusal, type PictureStatus } from "../../core/quotePicture/pictureView";
import { deepEqual } from "../../core/values/equal";
import { trim } from "../../core/values/text";
import type { AppModel } from "../appModel";
import { inTurns } from "../http/inTurns";
import { clock } from "../http/runtime";
import { pause } from "../http/waits";
import { NO_NAME } from "../quote/out/pictureBlocker";
import { isIncomplete } from "../quote/out/waysOut";

/** Ms to wait for Books to confirm the quote number before the picture is made. */
const BOOKS_TIMEOUT = 2_500;

/** Contents of a quote when its picture was requested. */
export interface PictureSnapshot {
  readonly data: PictureData;
  readonly time: number;
  /** Quote data embedded in the picture files, so that Import can restore the quote. */
  readonly quote: PictureQuote;
  readonly paper: PicturePaper;
}

type PictureSurroundings = Pick<
  AppModel,
  | "connection"
  | "copy"
  | "covers"
  | "notify"
  | "payments"
  | "pictures"
  | "preferences"
  | "quote"
  | "quoteActions"
  | "quoteCheck"
  | "toast"
>;

/**
 * Makes pictures of the quote in the quote composer. The page draws them, and this class decides whether they may be
 * copied or saved.
 */
export class QuotePictures {
  /** Incremented for each new picture. The page starts drawing when the number changes. */
  pictureRequest = 0;
  /** True from the request for a picture until its sheet is closed or another quote opens. */
  isOpen = false;
  /** Snapshot of the picture that is being drawn, or was drawn last. */
  snapshot: PictureSnapshot | null = null;
  onClosed = (): void => {};
  /** Identifies the quote in the picture. The picture closes when another quote opens. */
  private quoteIdentity = 0;
  private isCopyAwaited = false;

  /** Snapshot of the picture on the screen. Null until it has been drawn. */
  private shown: PictureSnapshot | null = null;

  constructor(private readonly app: PictureSurroundings) {}

  /** Warning if the displayed picture has an outdated sales rep or quote number. Null if there is nothing to warn about. */
  get whyStale(): string | null {
    if (!this.shown) return null;
    const { rep, number } = this.shown.data;
    if (!deepEqual(rep, this.salesRep)) return STALE_PICTURE_REP;
    return number === "" || number === trim(this.app.quote.picture.pictureSheet.number) ? null : STALE_PICTURE_NUMBER;
  }

  makeQuotePicture(): void {
    const { quote, covers, toast } = this.app;
    quote.leave("picture", isThere => {
      const { pictureBlocker: blocker } = quote.picture;
      if (this.isOpen) return;
      const isCovered = covers.hasOpenSheet || covers.blocksPanelShortcuts;
      if (isCovered || !isThere()) toast.tell("You had gone on, so no quote picture was opened.");
      else if (quote.mayLeave("picture", blocker, true)) this.open();
      else if (blocker === NO_NAME) quote.picture.askForName();
    });
    if (!this.isOpen) this.app.copy.empty(); // Clears text that the app copied earlier, because the user may paste before the picture is ready.
  }

  async quotePictureSource(): Promise<Omit<PictureSource, "logo"> | PictureRefusal> {
    const { quote, pictures } = this.app;
    if (isIncomplete(quote, "picture")) return PICTURE_CHANGED;
    const error = quote.picture.pictureBlocker;
    if (error) return { error };
    const snapshot = this.snapshotAt(clock.now());
    this.snapshot = snapshot;
    const { data, paper } = snapshot;
    const loading = pictures.images(data.lines.map(({ sku }) => sku));
    const [images, problem] = await Promise.all([loading, this.problemWithNumber(snapshot)]);
    if (problem !== null) return { error: `${problem} A picture that you make now has no number.` };
    return { data, paper, photos: await inTurns(asDataURLs(images)) };
  }

  /** False if the quote has changed since its picture was requested. Responses from Zoho can change a quote too. */
  isPictureCurrent(snapshot: PictureSnapshot): boolean {
    const { quote } = this.app;
    if (snapshot !== this.snapshot || isIncomplete(quote, "picture") || quote.picture.pictureBlocker) return false;
    return deepEqual(snapshot, this.snapshotAt(snapshot.time));
  }

  pictureAccepted(): void {
    this.shown = this.snapshot;
    this.app.notify();
  }

  /** Removes text that the app copied earlier, so that the user can't paste it while the picture isn't ready. */
  awaitCopy(): void {
    this.isCopyAwaited = true;
    this.app.copy.empty();
  }

  pictureClosed(): void {
    if (this.isCopyAwaited) this.app.toast.tell("The quote picture wasn't copied.", true);
    this.isCopyAwaited = false;
    this.isOpen = false;
    this.snapshot = null;
    this.shown = null;
    this.onClosed();
  }

  /** Closes the picture if another quote was opened. Called after every change of any model. */
  follow(): void {
    if (this.isOpen && this.quoteIdentity !== this.app.quote.edits.quoteIdentity) this.pictureClosed();
  }

  reset(): void {
    this.pictureClosed();
  }

  /**
   * Copies a page of the picture, counted from 1. Returns a message for the picture sheet, because the sheet dims the
   * toast.
   */
  async copyQuotePicture(png: Uint8Array, page: number, count: number): Promise<PictureStatus> {
    const { whyStale } = this;
    this.isCopyAwaited = false;
    if (whyStale !== null) return this.refuse(whyStale);
    const isCopied = await this.app.copy(png, count === 1 ? "Quote picture" : `Page ${page}`);
    if (!isCopied) return this.refuse("Pictures cannot be copied here.");
    this.recheckQuote();
    return { text: `${count === 1 ? "Copied" : `Page ${page} copied`}. Paste it into a message.`, isProblem: false };
  }

  /**
   * Reads the quote from Books again after its picture was copied or saved. The user is told if the quote was changed
   * there.
   */
  recheckQuote(): void {
    void this.app.quoteCheck.ask(this.app.quote);
  }

  /**
   * Returns a message if the number that Books gave the quote is no longer valid. Null if it is valid, or if Books
   * doesn't answer in time.
   */
  private async problemWithNumber(snapshot: PictureSnapshot): Promise<string | null> {
    const { quote, quoteCheck } = this.app;
    const { state } = quote;
    const { number } = snapshot.data;
    if (number === "" || number !== state.automaticNumber?.number) return null;
    const change = await Promise.race([quoteCheck.ask(quote), pause(BOOKS_TIMEOUT)]);
    if (snapshot !== this.snapshot || quote.state.automaticNumber) return null;
    return change || null;
  }

  private get salesRep(): SalesRep | null {
    const { connection, payments } = this.app;
    return connection.isDemo ? null : payments.account.salesRep;
  }

  private open(): void {
    const { quote, quoteActions } = this.app;
    // Skipped if the composer is open: opening it again might load Books' settings, which blocks pictures.
    if (!quote.isPresented) quoteActions.showQuoteComposer();
    quote.picture.markAsGiven();
    this.isOpen = true;
    this.quoteIdentity = quote.edits.quoteIdentity;
    this.pictureRequest += 1;
    this.app.notify();
  }

  private snapshotAt(time: number): PictureSnapshot {
    const { quote, preferences } = this.app;
    const { quoteCompany, quotePicturePaper: paper } = preferences.current;
    const { pictureSheet, pictureQuote } = quote.picture;
    const data = pictureData(quote.draft, pictureSheet, quoteCompany, quote.currencyCode || "USD", time, this.salesRep);
    return { data, time, quote: pictureQuote, paper };
  }

  private refuse(text: string): PictureStatus {
    this.app.toast.show(text, true);
    return { text, isProblem: true };
  }
}

function* asDataURLs(images: ReadonlyMap<string, Uint8Array | null>): Steps<PictureSource["photos"]> {
  const photos: [sku: string, url: string | null][] = [];
  for (const [sku, bytes] of images) {
    photos.push([sku, bytes && imageDataURL(bytes)]);
    yield;
  }
  return Object.fromEntries(photos);
}
