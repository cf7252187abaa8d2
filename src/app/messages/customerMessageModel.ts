import { Document, type DocumentRecord } from "../../core/documents/document";
import { hasDocumentPdf } from "../../core/documents/documentKind";
import { MessageChannel } from "../../core/messages/messageChannel";
import type { MessageTarget } from "../../core/messages/messageTarget";
import { recipientKey } from "../../core/messages/recipients";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import { NO_ORGANIZATION } from "../plandrel/serviceAccess";
import { MessageForm } from "./messageForm";
import { MessageLogStore, type SentMessage } from "./messageLogStore";
import { recipientText } from "./sentMessageText";

/** E-mails and texts to customers: the one that is being written, and those that went out. */
export class CustomerMessageModel {
  form: MessageForm | null = null;
  readonly log: MessageLogStore;
  /** Also those whose form is closed already. */
  private readonly underWay = new Set<MessageForm>();

  constructor(private readonly app: AppModel) {
    this.log = new MessageLogStore(app.options.storage);
  }

  /** Why nothing can be sent now, or null. */
  get unavailableReason(): string | null {
    const { connection } = this.app;
    if (connection.isDemo) return "Emails and texts can't be sent with demo data.";
    return connection.zoho ? null : NO_ORGANIZATION;
  }

  /** For a quit: done when every message has its outcome. Null when none is on its way. */
  get settled(): Promise<unknown> | null {
    const goingOut = [...this.underWay].filter(form => form.isGoingOut);
    return goingOut.length > 0 ? Promise.all(goingOut.map(form => form.settled)) : null;
  }

  /** Newest first. */
  history(key: string): readonly SentMessage[] {
    return this.app.connection.isDemo ? [] : this.log.history(key);
  }

  /** About the document that the panel shows. */
  messageDocument(channel: MessageChannel): void {
    const record = this.app.activeDocument?.selected;
    if (record && hasDocumentPdf(record.kind)) this.open(documentTarget(record), channel);
    else this.app.toast.show("Select a document with a PDF to send.");
  }

  /** About a link of the quote that the panel shows. */
  messagePaymentLink(linkID: string, channel: MessageChannel): void {
    const link = this.app.paymentLinks.ofShownQuote(linkID);
    if (!link) return;
    const { id, estimateID, estimateNumber } = link;
    this.open({ kind: "paymentLink", id, estimateID, number: estimateNumber || estimateID }, channel);
  }

  open(target: MessageTarget, channel: MessageChannel): void {
    if (this.form || this.unavailableReason !== null) return;
    const { app } = this;
    const surroundings = {
      log: this.log,
      source: (signal: AbortSignal) => {
        const { zoho } = app.connection;
        const payableLink = (id: string) => app.paymentLinks.payableLink(id, signal);
        return zoho && { ...zoho, signal, now: clock.now, payableLink };
      },
      sender: () => ({ company: app.preferences.current.quoteCompany, rep: app.payments.account.salesRep }),
    };
    const form = new MessageForm(target, channel, surroundings, {
      notify: () => app.notify(),
      sent: form => this.sent(form),
      failed: form => this.failed(form),
    });
    this.form = form;
    this.underWay.add(form);
    app.notify();
  }

  /** A message that is going out already isn't called back. */
  close(): void {
    const { form } = this;
    if (!form) return;
    form.cancel();
    if (!form.isGoingOut) this.underWay.delete(form);
    this.form = null;
    this.app.notify();
  }

  reset(): void {
    for (const form of this.underWay) form.abandon();
    this.underWay.clear();
    this.form = null;
  }

  private sent(form: MessageForm): void {
    const { channel, target, to } = form;
    this.underWay.delete(form);
    if (this.form === form) this.form = null;
    const recipient = recipientText({ channel, recipient: recipientKey(channel, to) ?? to });
    this.app.toast.show(`${MessageChannel.title(channel)} sent to ${recipient}`);
    // Books may have marked it sent.
    if (target.kind !== "document") return;
    const documents = this.app.documents[target.documentKind];
    if (documents.selectedID === target.id) documents.refreshSelected();
  }

  /** The person has to know, also when they have closed it meanwhile. */
  private failed(form: MessageForm): void {
    if (this.form && this.form !== form) {
      this.underWay.delete(form);
      this.app.toast.show(`The ${form.channel} to ${form.to} may not have been sent.`, true);
    } else this.form = form;
    this.app.notify();
  }
}

function documentTarget(record: DocumentRecord): MessageTarget {
  return { kind: "document", documentKind: record.kind, id: record.id, number: Document.displayNumber(record) };
}
