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

/** How long a print waits for Zoho, in milliseconds. */
const PATIENCE = 5_000;

/** The document whose PDF is shown. It stays open while the selection moves on. */
export class PdfModel {
  shown: DocumentRecord | null = null;
  /** Grows when the document has changed since its PDF was read. */
  edition = 0;
  private reading: AbortController | null = null;

  constructor(
    private readonly app: Pick<AppModel, "activeDocument" | "connection" | "documents" | "messages" | "notify">,
  ) {}

  get isOpen(): boolean {
    return this.shown !== null;
  }

  /** Why it can't be sent now. */
  get sendUnavailable(): string | null {
    const { activeDocument, messages } = this.app;
    const selected = activeDocument?.selected;
    const isSelected = selected?.id === this.shown?.id && selected?.kind === this.shown?.kind;
    return isSelected ? messages.unavailableReason : "Select this document to send it.";
  }

  /** Of the document that the panel shows. */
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

  /** After every change of any model. */
  follow(): void {
    const { shown, app } = this;
    const now = shown && app.documents[shown.kind].latest(shown.id);
    if (!shown || !now?.isDetail || looksAs(shown, now)) return;
    this.shown = now;
    if (!shown.isDetail) return; // Only its list had been read.
    this.edition += 1;
    app.notify();
  }

  /** Why the pages in sight aren't to be printed: Zoho has others by now. Null also where Zoho doesn't say. */
  async whyNotPrint(): Promise<string | null> {
    const { shown, edition, app } = this;
    if (!shown) return null;
    const asking = new Task(signal => app.documents[shown.kind].ask(shown.id, signal).catch(() => {}));
    await Promise.race([asking.done, sleep(PATIENCE, asking.signal)]);
    asking.cancel();
    const isInSight = edition === this.edition && this.shown?.id === shown.id;
    return isInSight ? null : PDF_CHANGED; // Nobody hears it where the sheet was closed.
  }

  /** Of the document that is shown. It is cancelled when the sheet closes. */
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

  /** Opens the message in place of the PDF. */
  send(channel: MessageChannel): void {
    if (!this.shown || this.sendUnavailable !== null) return;
    this.close();
    this.app.messages.messageDocument(channel);
  }
}

/** Who has been sent it, or has opened it since, isn't on the pages. */
function looksAs(
  before: DocumentRecord,
  { fetchedAt: _, status: __, emailed: ___, ...printed }: DocumentRecord,
): boolean {
  return deepEqual({ ...before, ...printed }, before);
}
