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

/** In milliseconds. What Books says later keeps the pages here, once they are in sight. */
const BOOKS_WAITS = 2_500;

/** The quote as it was when its picture was begun. */
export interface PictureSnapshot {
  readonly data: PictureData;
  readonly time: number;
  /** What the pages carry for Import. */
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

/** The composer's quote as a picture. The page paints it; whether that may go out is decided here. */
export class QuotePictures {
  /** Grows with each picture that the page is asked to make. */
  pictureRequest = 0;
  /** From then until the page has closed it, or its quote has gone. */
  isOpen = false;
  /** The one that is being painted, or was last. */
  snapshot: PictureSnapshot | null = null;
  onClosed = (): void => {};
  /** When it was asked for. */
  private quoteIdentity = 0;
  private isCopyAwaited = false;

  /** The one whose pages are in sight. */
  private shown: PictureSnapshot | null = null;

  constructor(private readonly app: PictureSurroundings) {}

  /** The pages in sight print a contact or a number that isn't right any more. Or null. */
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
    if (!this.isOpen) this.app.copy.empty(); // Ctrl+C copies nothing yet, and people paste right after it.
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

  /** Zoho's answers can change the quote while its photos load. */
  isPictureCurrent(snapshot: PictureSnapshot): boolean {
    const { quote } = this.app;
    if (snapshot !== this.snapshot || isIncomplete(quote, "picture") || quote.picture.pictureBlocker) return false;
    return deepEqual(snapshot, this.snapshotAt(snapshot.time));
  }

  pictureAccepted(): void {
    this.shown = this.snapshot;
    this.app.notify();
  }

  /** Somebody has pressed Ctrl+C before it was there. */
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

  /** After every change of any model. */
  follow(): void {
    if (this.isOpen && this.quoteIdentity !== this.app.quote.edits.quoteIdentity) this.pictureClosed();
  }

  reset(): void {
    this.pictureClosed();
  }

  /** Pages count from 1. The footer's toast lies dimmed under the sheet, so the sheet is told too. */
  async copyQuotePicture(png: Uint8Array, page: number, count: number): Promise<PictureStatus> {
    const { whyStale } = this;
    this.isCopyAwaited = false;
    if (whyStale !== null) return this.refuse(whyStale);
    const isCopied = await this.app.copy(png, count === 1 ? "Quote picture" : `Page ${page}`);
    if (!isCopied) return this.refuse("Pictures cannot be copied here.");
    this.goneOut();
    return { text: `${count === 1 ? "Copied" : `Page ${page} copied`}. Paste it into a message.`, isProblem: false };
  }

  /** Its pages may have been in sight for long. What Books has otherwise by now is said then, and keeps them here. */
  goneOut(): void {
    void this.app.quoteCheck.ask(this.app.quote);
  }

  /** Why the quote no longer has the number that Books gave it. Null if it still has, or if Books doesn't answer in time. */
  private async problemWithNumber(snapshot: PictureSnapshot): Promise<string | null> {
    const { quote, quoteCheck } = this.app;
    const { state } = quote;
    const { number } = snapshot.data;
    if (number === "" || number !== state.automaticNumber?.number) return null;
    const change = await Promise.race([quoteCheck.ask(quote), pause(BOOKS_WAITS)]);
    if (snapshot !== this.snapshot || quote.state.automaticNumber) return null;
    return change || null;
  }

  private get salesRep(): SalesRep | null {
    const { connection, payments } = this.app;
    return connection.isDemo ? null : payments.account.salesRep;
  }

  private open(): void {
    const { quote, quoteActions } = this.app;
    // Shown anew it might sync Books' choices, and no picture is made meanwhile.
    if (!quote.isPresented) quoteActions.showQuoteComposer();
    quote.picture.goneOut();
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
