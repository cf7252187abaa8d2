import type { MessageChannel } from "../../core/messages/messageChannel";
import { isObject } from "../../core/values/json";
import { clock } from "../http/runtime";
import type { FileStorage } from "../storage/persistence";

const FILE = "sent-messages.json";
const MOST_KEPT = 1_000;

/** A message that went to a customer, or may have. */
export interface SentMessage {
  /** What it was about: the `MessageTarget`'s. */
  readonly key: string;
  readonly channel: MessageChannel;
  /** As `recipientKey` gives it. */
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

  /** For a message that is about to go out. */
  begin(message: Pick<SentMessage, "key" | "channel" | "recipient">): SentMessage {
    const sent = { ...message, time: clock.now(), isConfirmed: false };
    this.replace([sent, ...this.all].slice(0, MOST_KEPT));
    return sent;
  }

  confirm(sent: SentMessage): void {
    this.replace(this.all.map(message => (message === sent ? { ...sent, isConfirmed: true } : message)));
  }

  /** It was refused. */
  forget(sent: SentMessage): void {
    this.replace(this.all.filter(message => message !== sent));
  }

  /** Throws when the file stays. */
  clear(): void {
    this.messages = [];
    this.storage.remove(FILE);
  }

  private get all(): readonly SentMessage[] {
    this.messages ??= savedMessages(this.storage.read(FILE));
    return this.messages;
  }

  /** What can't be written still holds until the app ends. */
  private replace(messages: readonly SentMessage[]): void {
    this.messages = messages;
    this.storage.tryWrite(FILE, { messages });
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
