import { sendOffer } from "../../app/messages/messagesState";
import type { Files } from "../../app/storage/files";
import { type DocumentKind, PDF_KINDS } from "../../core/documents/documentKind";
import type { MessageChannel } from "../../core/messages/messageChannel";
import type { MessageSheetState } from "../../core/messages/messageView";
import { dec } from "../../core/values/decimal";
import { nextTurn } from "../computer/timers";
import { MemoryService } from "../service/memoryService";
import { SquareLinks } from "../service/money/squareLinks";
import { Messages } from "../service/records/messages";
import { ZohoRecords } from "../service/zoho/zoho";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { Documents, zohoDocument } from "../service/zoho/zohoDocuments";
import { AtPanel } from "./atPanel";
import { officeModelAt } from "./office";

/** ID of all of Ann Smith's documents. She has one of each kind. */
export const DOCUMENT = "501";

/** Test data: Ann Smith's documents. Her quote over $700.00 has a payment link for $500.00. */
export function annsDocuments(): ZohoRecords {
  const zoho = new ZohoRecords();
  zoho.of(Contacts).all = [
    zohoContact("201", "Ann Smith", { first_name: "Ann", email: "ann@mail.example", mobile: "614.555.0101" }),
    zohoContact("202", "Bob Lee", { first_name: "Bob", email: "bob@mail.example", mobile: "614.555.0102" }),
  ];
  for (const kind of PDF_KINDS) zoho.of(Documents).add(kind, zohoDocument(kind, DOCUMENT, { status: "draft" }));
  zoho.of(Documents).change("quotes", DOCUMENT, { total: 700 });
  const quote = zoho.of(Documents).find("quotes", DOCUMENT);
  if (quote) zoho.of(SquareLinks).make(quote, dec("500"));
  return zoho;
}

export class Messaging extends AtPanel {
  private constructor(
    readonly service: MemoryService,
    files?: Files,
  ) {
    super(officeModelAt(service, files));
  }

  /** Selects the first document of a kind. */
  static async at(kind: DocumentKind, files?: Files, service = new MemoryService(annsDocuments())): Promise<Messaging> {
    const at = new Messaging(service, files);
    at.app.search.search("", kind);
    at.app.search.records.sync();
    while (!at.app.activeDocument?.selected) await nextTurn();
    return at;
  }

  get sheet(): MessageSheetState | null {
    return this.state.message;
  }

  /** Emails and texts that customers received. */
  get went(): Messages {
    return this.service.zoho.of(Messages);
  }

  get documents(): Documents {
    return this.service.zoho.of(Documents);
  }

  /** Texts below the selected document about what was sent. */
  get sent(): readonly string[] {
    const shown = this.app.activeDocument?.selected;
    return (shown && sendOffer(this.app, shown)?.sent) ?? [];
  }

  /** Opens a message about the selected document, or about its payment link. */
  async open(channel: MessageChannel, about: "document" | "link" = "document"): Promise<void> {
    const { paymentLinks, messages } = this.app;
    if (about === "document") this.send.messageDocument(DOCUMENT, channel);
    else {
      while (!paymentLinks.known.latest(DOCUMENT)) await nextTurn();
      this.send.messagePaymentLink(paymentLinks.known.latest(DOCUMENT)?.links[0]?.id, channel);
    }
    while (messages.form?.isLoading) await nextTurn();
  }

  async press(): Promise<void> {
    this.send.sendMessage();
    await this.atRest();
  }

  /** Waits until nothing is loading or being sent. */
  async atRest(): Promise<void> {
    const { messages } = this.app;
    do await nextTurn();
    while (messages.settled || messages.form?.isLoading);
  }

  /** Waits until the service has received `count` requests of a route. */
  async until(route: string, count = 1): Promise<void> {
    while (this.service.askedOf(route).length < count) await nextTurn();
  }
}
