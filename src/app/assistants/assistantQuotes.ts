import type { HandOffState, ReviewSerial } from "../../core/assistants/assistantsView";
import { figuresRefusal, listRefusal } from "../../core/assistants/handOffList";
import {
  type HandOffReview,
  handOffReviewCurrent,
  handOffTitle,
  type PendingHandOff,
} from "../../core/assistants/handOffReview";
import { type HandOffDelivery, QuoteHandOffRequest } from "../../core/assistants/quoteHandOff";
import type { PictureQuote } from "../../core/quotePicture/pictureQuote";
import { TessanError } from "../../core/values/errors";
import { Format } from "../../core/values/format";
import { joinPresent } from "../../core/values/text";
import type { AppModel } from "../appModel";
import type { Comeback } from "../feature";
import { clock } from "../http/runtime";
import { QuoteHandOffInbox } from "./quoteHandOffInbox";

type AssistantSurroundings = Pick<
  AppModel,
  "catalog" | "connection" | "list" | "notify" | "pasting" | "quote" | "quoteActions" | "quoteCheck" | "toast"
>;

/**
 * Handles quotes that AI assistants send to the app. The quote in the composer changes only after the user has reviewed
 * the assistant's quote.
 */
export class AssistantQuotes {
  /** Assistant's quote that the user is reviewing in the "Import" or "Paste a list" sheet. Null if there is none. */
  review: HandOffReview | null = null;
  private readonly inbox = new QuoteHandOffInbox();
  private latestSerial = 0;

  constructor(private readonly app: AssistantSurroundings) {}

  get state(): HandOffState | null {
    const { pending, note } = this.inbox;
    if (!pending) return null;
    const { quote, list, pasting } = this.app;
    const refusal = this.refusal(pending);
    const { length } = quote.draft.lines;
    const addingTo = length > 0 ? `, to add to the ${Format.counted(length, "line")} on the quote` : "";
    const adding = refusal === null ? `; Add to this quote opens its lines in Paste a list${addingTo}` : "";
    return {
      id: pending.id,
      title: handOffTitle(pending),
      detail: `Nothing changes until you review it. Review as a new quote opens it in Import, which replaces the estimate when you import it${adding}.`,
      note: joinPresent([note ?? "", refusal ?? ""], " ") || null,
      canAdd: quote.canEditNow && !list.isOpen && !pasting.isOpen && refusal === null,
    };
  }

  receive(request: QuoteHandOffRequest): HandOffDelivery {
    const delivery = this.inbox.receive(request, clock.now());
    this.app.notify();
    return delivery;
  }

  dismiss(): void {
    this.inbox.dismiss();
    this.app.notify();
  }

  /** Opens the waiting quote for review. False if a newer quote has replaced it, or if it can't be opened now. */
  open(id: number, kind: HandOffReview["kind"]): boolean {
    const { list, pasting, quoteActions, connection, toast } = this.app;
    if (!connection.canSearch) toast.show("Sign in or try the demo first. The quote waits here.", true);
    if (!connection.canSearch || (kind === "list" && this.state?.canAdd !== true)) return false;
    const pending = this.inbox.take(id);
    if (!pending) return false;
    quoteActions.showQuoteComposer();
    if (kind === "list") list.reset(); // Opening Import instead keeps a reviewed list open, which then belongs to the user.
    this.latestSerial += 1;
    const { request } = pending;
    const text = kind === "import" ? request.quoteText : QuoteHandOffRequest.listText(request);
    this.review = { serial: this.latestSerial, kind, text };
    if (kind === "list") pasting.show("list", text);
    this.app.notify();
    return true;
  }

  /**
   * False if a "Paste a list" sheet is outdated. `serial` identifies the AI assistant's quote that it shows. Null if
   * the user opened the sheet by hand.
   */
  isCurrentListSheet(serial: ReviewSerial): boolean {
    return serial === (this.review?.kind === "list" ? this.review.serial : null);
  }

  end(serial: ReviewSerial): void {
    if (serial === null || serial !== this.review?.serial) return;
    if (this.review.kind === "list") this.app.pasting.reset();
    this.review = null;
    this.app.notify();
  }

  get heldWork(): readonly string[] {
    return this.state !== null || this.review?.kind === "import" ? ["the quote that an assistant sent"] : [];
  }

  /**
   * Saves the quote under review in the "Import" sheet, to reopen it after the next sign-in. The "Paste a list" sheet
   * saves its own text.
   */
  putAside(): Comeback | null {
    const { review, app } = this;
    if (review?.kind !== "import") return null;
    const isInSight = app.quote.isPresented;
    const bring = () => {
      if (isInSight) app.quoteActions.showQuoteComposer();
      this.review = review;
      app.notify();
    };
    return { overPanel: true, bring };
  }

  reset(): void {
    this.review = null;
  }

  /**
   * Imports the assistant's text if the sheet was opened to review it, or else `typed`. Throws if the text can't be
   * imported.
   */
  importText(typed: string, serial: ReviewSerial): void {
    this.app.quote.importing.importQuoteText(this.reviewed(serial) ?? typed);
    this.end(serial);
  }

  importPicture(picture: PictureQuote, serial: ReviewSerial): void {
    if (this.reviewed(serial) !== null) {
      throw TessanError.message("An assistant's quote is imported as the text it sent, so the quote didn't change.");
    }
    this.app.quote.importing.importQuotePicture(picture);
    void this.app.quoteCheck.recognize(this.app.quote);
  }

  /**
   * Reason why the lines can't be added to the quote in the composer, such as a discount that would be lost. Null if
   * they can.
   */
  private refusal({ request, quote }: PendingHandOff): string | null {
    const { catalog } = this.app;
    return listRefusal(request) ?? figuresRefusal(quote, sku => catalog.lineItemFor("", sku));
  }

  /**
   * Text of the assistant's quote that the user is reviewing. Null if the user opened the "Import" sheet by hand.
   * Throws if the review has ended.
   */
  private reviewed(serial: ReviewSerial): string | null {
    if (serial === null) return null;
    const { review } = this;
    if (handOffReviewCurrent(serial, review) && review?.kind === "import") return review.text;
    this.app.notify();
    throw TessanError.message(
      "This Import is for an assistant's quote that's no longer under review, so the quote didn't change.",
    );
  }
}
