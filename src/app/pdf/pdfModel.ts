import { demoPdf } from "../../core/documents/demoPdf";
import type { DocumentRecord } from "../../core/documents/document";
import { hasDocumentPdf } from "../../core/documents/documentKind";
import { documentPdf } from "../../core/documents/documentPdf";
import { sleep } from "../../core/http/http";
import type { MessageChannel } from "../../core/messages/messageChannel";
import { PDF_CHANGED, type PdfAnswer } from "../../core/pdf/pdfView";
import { deepEqual } from "../../core/values/equal";
import { describe } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import { clock, Task } from "../http/runtime";

/**
 * Ms to wait for Zoho to report changes of a document before printing. If there is no answer by then, the displayed PDF
 * is printed.
 */
const PRINT_CHECK_TIMEOUT = 5_000;

/** Sheet with the PDF of a document. Keeps showing this document when another is selected in the panel. */
export class PdfModel {
  shown: DocumentRecord | null = null;
  /** Incremented when the document changes in Zoho, so that the page reloads the PDF. */
  edition = 0;
  private reading: AbortController | null = null;

  constructor(
    private readonly app: Pick<AppModel, "activeDocument" | "connection" | "documents" | "messages" | "notify">,
  ) {}

  get isOpen(): boolean {
    return this.shown !== null;
  }

  /** Reason why the PDF can't be sent now. Null if it can. */
  get sendUnavailable(): string | null {
    const { activeDocument, messages } = this.app;
    const selected = activeDocument?.selected;
    const isSelected = selected?.id === this.shown?.id && selected?.kind === this.shown?.kind;
    return isSelected ? messages.unavailableReason : "Select this document to send it.";
  }

  /** Opens the PDF of the document selected in the panel. */
  open(): void {
    const record = this.app.activeDocument?.selected;
    if (this.isOpen || !record || !hasDocumentPdf(record.kind)) return;
    this.shown = record;
    this.app.notify();
  }

  close(): void {
    this.reading?.abort();
    if (!this.shown) return;
    this.shown = null;
    this.app.notify();
  }

  reset(): void {
    this.close();
  }

  /** Reloads the displayed PDF if its document has changed. Called after every change of any model. */
  follow(): void {
    const { shown, app } = this;
    const now = shown && app.documents[shown.kind].latest(shown.id);
    if (!shown || !now?.isDetail || printsSame(shown, now)) return;
    this.shown = now;
    if (!shown.isDetail) return; // Loading the full record is no change of the document.
    this.edition += 1;
    app.notify();
  }

  /**
   * Asks Zoho before printing whether the displayed PDF is outdated. Null if it can be printed, or if Zoho doesn't
   * answer in time.
   */
  async whyNotPrint(): Promise<string | null> {
    const { shown, edition, app } = this;
    if (!shown) return null;
    const asking = new Task(signal => app.documents[shown.kind].ask(shown.id, signal).catch(() => {}));
    await Promise.race([asking.done, sleep(PRINT_CHECK_TIMEOUT, asking.signal)]);
    asking.cancel();
    const isInSight = edition === this.edition && this.shown?.id === shown.id;
    return isInSight ? null : PDF_CHANGED; // If the sheet was closed, this message isn't displayed.
  }

  /** Loads the PDF of the displayed document. Cancelled when the sheet closes. */
  async read(): Promise<PdfAnswer> {
    const { shown: record, app } = this;
    const { zoho, isDemo, whyNoZoho } = app.connection;
    if (!record || !(zoho || isDemo)) return { error: whyNoZoho };
    if (!zoho) return { data: demoPdf(record) };
    this.reading?.abort();
    this.reading = new AbortController();
    const { signal } = this.reading;
    try {
      return { data: await documentPdf({ ...zoho, signal, now: clock.now }, record.kind, record.id) };
    } catch (error) {
      return { error: `Could not open the PDF. ${describe(error)}` };
    }
  }

  /** Closes the PDF and opens a message to the customer. */
  send(channel: MessageChannel): void {
    if (!this.shown || this.sendUnavailable !== null) return;
    this.close();
    this.app.messages.messageDocument(channel);
  }
}

/**
 * True if both versions of a document look the same in print. Ignores `status` and `emailed`, which the PDF doesn't
 * contain.
 */
function printsSame(
  before: DocumentRecord,
  { fetchedAt: _, status: __, emailed: ___, ...printed }: DocumentRecord,
): boolean {
  return deepEqual({ ...before, ...printed }, before);
}
