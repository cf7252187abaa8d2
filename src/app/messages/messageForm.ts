import { checkCancellation } from "../../core/http/http";
import { documentPerson } from "../../core/messages/documentMessageSource";
import type { MessageChannel } from "../../core/messages/messageChannel";
import { messageProblem, type WrittenMessage } from "../../core/messages/messageProblem";
import { MessageTarget } from "../../core/messages/messageTarget";
import { MESSAGE_FIELDS, type MessageField } from "../../core/messages/messageView";
import { recipientKey } from "../../core/messages/recipients";
import { repProblem, type Sender } from "../../core/messages/sender";
import { emailDocument, sendText } from "../../core/messages/sendMessages";
import { describe, TessanError } from "../../core/values/errors";
import { CRMRequestError } from "../../core/zoho/crmRequestError";
import { Errand } from "../http/errand";
import type { MessageLogStore } from "./messageLogStore";
import { type MessageSubject, readMessageSubject, type SubjectSource } from "./messageSubject";
import { repeatWarning } from "./repeatWarning";

interface FormSurroundings {
  readonly log: MessageLogStore;
  /** Null while Zoho can't be reached. */
  source(signal: AbortSignal): SubjectSource | null;
  /** As of now. */
  sender(): Sender;
}

interface FormEvents {
  notify(): void;
  sent(form: MessageForm): void;
  /** It didn't go out, or nobody knows whether it did. */
  failed(form: MessageForm): void;
}

/** What the form was filled in with. */
interface Filling {
  readonly subject: MessageSubject;
  readonly sender: Sender;
  readonly message: WrittenMessage;
}

/** One message to a customer, from the moment that it is opened until it has gone out. */
export class MessageForm implements WrittenMessage {
  to = "";
  subject = "";
  body = "";
  /** Why it has not been sent. */
  error: string | null = null;
  /** What to know before it is sent once more. The next press sends it. */
  confirm: string | null = null;
  /** Zoho may have it by now. */
  isGoingOut = false;
  private filling: Filling | null = null;
  private readonly filler = new Errand();
  private readonly sender = new Errand();

  constructor(
    readonly target: MessageTarget,
    readonly channel: MessageChannel,
    private readonly surroundings: FormSurroundings,
    private readonly events: FormEvents,
  ) {
    this.fillIn();
  }

  get isLoading(): boolean {
    return this.filler.isUnderWay;
  }

  get isSending(): boolean {
    return this.sender.isUnderWay;
  }

  /** Without it there is nothing that the message could be held to. */
  get isFilledIn(): boolean {
    return this.filling !== null;
  }

  /** Whether it leads to a page with the document's PDF. */
  get hasPdfLink(): boolean {
    return this.target.kind === "document" && typeof this.filling?.subject.url === "string";
  }

  /** Why a text comes without one. */
  get note(): string | null {
    return this.filling?.subject.note ?? null;
  }

  /** Done when nothing of it is under way. */
  get settled(): Promise<unknown> {
    return Promise.all([this.filler.settled, this.sender.settled]);
  }

  update(field: MessageField, text: string): void {
    if (this.isLoading || this.isSending) return;
    this[field] = text;
    if (field === "to") this.confirm = null;
    this.events.notify();
  }

  /** Sends it, unless there is something to mend or to know first. */
  send(): void {
    if (this.isLoading || this.isSending) return;
    if (this.filling) this.sendFilledIn(this.filling);
    else this.fillIn();
  }

  /** What Zoho may have already goes on. */
  cancel(): void {
    this.filler.cancel();
    if (!this.isGoingOut) this.sender.cancel();
  }

  /** Also what is going out: whatever becomes of it, it stays unconfirmed in the log. */
  abandon(): void {
    this.filler.cancel();
    this.sender.cancel();
  }

  private get recipient() {
    const { target, channel, to } = this;
    return { key: MessageTarget.key(target), channel, recipient: recipientKey(channel, to) ?? to };
  }

  private sendFilledIn(filling: Filling): void {
    this.error = messageProblem(this.channel, this) ?? this.missingLink(filling);
    if (this.error === null) {
      const isAsked = this.confirm !== null;
      this.confirm ??= repeatWarning(this.surroundings.log, this.recipient);
      if (isAsked || this.confirm === null) this.goOut(filling);
    }
    this.events.notify();
  }

  private fillIn(): void {
    this.error = null;
    this.filler.start(signal => this.read(signal), {
      done: filling => {
        this.take(filling);
        this.events.notify();
      },
      failed: error => {
        this.error = describe(error);
        this.events.notify();
      },
    });
    this.events.notify();
  }

  private async read(signal: AbortSignal, known?: MessageSubject): Promise<Filling> {
    const source = this.source(signal);
    const subject = known ?? (await readMessageSubject(source, this.target, this.channel));
    const person = await documentPerson(source, subject.document);
    const sender = this.surroundings.sender();
    return { subject, sender, message: subject.write(person, sender) };
  }

  /** What the person has written stays. */
  private take(filling: Filling): void {
    const before = this.filling?.message;
    for (const field of MESSAGE_FIELDS) {
      if (!before || this[field] === before[field]) this[field] = filling.message[field];
    }
    this.filling = filling;
  }

  private goOut(filling: Filling): void {
    this.sender.start(signal => this.sendChecked(filling, signal), {
      done: change => {
        this.isGoingOut = false;
        this.error = change;
        if (change === null) this.events.sent(this);
        else this.events.notify();
      },
      failed: error => {
        this.isGoingOut = false;
        this.confirm = null;
        this.error = describe(error);
        this.events.failed(this);
      },
    });
  }

  /** Gives why the person has to check it first, or null once it has gone out. */
  private async sendChecked({ subject: before, sender }: Filling, signal: AbortSignal): Promise<string | null> {
    const source = this.source(signal);
    const subject = await readMessageSubject(source, this.target, this.channel);
    const change =
      subject.basis === before.basis ? repProblem(sender.rep, this.surroundings.sender().rep) : this.changed();
    if (change !== null) {
      const filling = await this.read(signal, subject);
      checkCancellation(signal);
      this.take(filling);
      return change;
    }
    const { to, subject: title } = this;
    const body = before.url && subject.url ? this.body.replaceAll(before.url, subject.url) : this.body;
    checkCancellation(signal);
    await this.deliver(source, subject, { to, subject: title, body });
    return null;
  }

  private async deliver(source: SubjectSource, { sent }: MessageSubject, message: WrittenMessage): Promise<void> {
    const { log } = this.surroundings;
    const entry = log.begin(this.recipient);
    this.isGoingOut = true;
    try {
      if (this.channel === "text") await sendText(source, message);
      else await emailDocument(source, sent.kind, sent.id, message);
    } catch (error) {
      if (error instanceof CRMRequestError && !error.outcomeUncertain) log.forget(entry);
      throw error;
    }
    log.confirm(entry);
  }

  private source(signal: AbortSignal): SubjectSource {
    const source = this.surroundings.source(signal);
    if (!source) throw TessanError.message("Connect Zoho and choose an organization first.");
    return source;
  }

  private changed(): string {
    return `The ${MessageTarget.title(this.target)} has changed in Zoho Books since this message was filled in. Check the message, then send it again.`;
  }

  /** The customer has no other way to the PDF, or to pay. */
  private missingLink({ subject: { url } }: Filling): string | null {
    if (url === null || this.body.includes(url)) return null;
    return this.target.kind === "document"
      ? `Keep the link to the PDF in the message, since a text can't carry the PDF itself: ${url}`
      : `Keep the payment link in the message: ${url}`;
  }
}
