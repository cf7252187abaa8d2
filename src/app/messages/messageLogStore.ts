import type { MessageChannel } from "../../core/messages/messageChannel";
import { TessanError } from "../../core/values/errors";
import { isObject } from "../../core/values/json";
import { clock } from "../http/runtime";
import { type FileStorage, PREVIOUS } from "../storage/persistence";

const FILE = "sent-messages.json";
const MOST_KEPT = 1_000;
const NOT_KEPT =
  "Nothing was sent, because Tessan could not note it on this PC. Check available disk space, then send it again.";

/** A message that went to a customer, or may have. */
export interface SentMessage {
  /** What it was about: the `MessageTarget`'s. */
  readonly key: string;
  readonly channel: MessageChannel;
  /** As `recipientKey` gives it. Empty once somebody has signed out since. */
  readonly recipient: string;
  readonly time: number;
  /** False until Zoho has said that it went out, and for good when it never says so. */
  readonly isConfirmed: boolean;
}

/** It has each message before that is sent, so that one whose outcome nobody knows isn't sent again unasked. */
export class MessageLogStore {
  /** Newest first. Read when it is first needed. */
  private messages: readonly SentMessage[] | null = null;

  constructor(private readonly storage: FileStorage) {}

  history(key: string): readonly SentMessage[] {
    return this.all.filter(message => message.key === key);
  }

  /** For a message that is about to go out. Throws when it can't be kept, so that none is forgotten. */
  begin(message: Pick<SentMessage, "key" | "channel" | "recipient">): SentMessage {
    const sent = { ...message, time: clock.now(), isConfirmed: false };
    const messages = [sent, ...this.all].slice(0, MOST_KEPT);
    try {
      this.storage.write(FILE, { messages }, { flush: true });
    } catch (error) {
      console.error(error);
      throw TessanError.message(NOT_KEPT);
    }
    this.messages = messages;
    return sent;
  }

  confirm(sent: SentMessage): void {
    this.settle(sent, [{ ...sent, isConfirmed: true }]);
  }

  /** It was refused. */
  forget(sent: SentMessage): void {
    this.settle(sent, []);
  }

  /**
   * For a sign-out: the customers' addresses and numbers go. That something went out, or may have, stays, or whoever
   * signs in next would send it again unasked. Throws when an address is left on this computer.
   */
  forgetRecipients(): void {
    this.messages = this.all.map(message => ({ ...message, recipient: "" }));
    if (this.messages.length > 0) this.storage.write(FILE, { messages: this.messages }, { flush: true });
    this.storage.remove(FILE + PREVIOUS);
  }

  private get all(): readonly SentMessage[] {
    this.messages ??= savedMessages(this.storage.read(FILE) ?? this.storage.read(FILE + PREVIOUS));
    return this.messages;
  }

  /** What can't be written stays unconfirmed after the next start. */
  private settle(sent: SentMessage, settled: readonly SentMessage[]): void {
    this.messages = this.all.flatMap(message => (message === sent ? settled : [message]));
    this.storage.tryWrite(FILE, { messages: this.messages });
  }
}

function savedMessages(saved: unknown): readonly SentMessage[] {
  const rows = isObject(saved) && Array.isArray(saved.messages) ? saved.messages : [];
  return rows.filter(isSentMessage);
}

function isSentMessage(row: unknown): row is SentMessage {
  return (
    isObject(row) &&
    typeof row.key === "string" &&
    (row.channel === "email" || row.channel === "text") &&
    typeof row.recipient === "string" &&
    typeof row.time === "number" &&
    typeof row.isConfirmed === "boolean"
  );
}
