import type { MessageChannel } from "../../core/messages/messageChannel";
import { TessanError } from "../../core/values/errors";
import { isFlag, isText, isTime, recordOf } from "../../core/values/shape";
import { clock } from "../http/runtime";
import type { FileStorage } from "../storage/persistence";
import { SentLog } from "../storage/sentLog";

const FILE = "sent-messages.json";
const MOST_KEPT = 1_000;
const NOT_FORGOTTEN =
  "Another program is using Tessan's list of sent messages, so the customers' addresses in it are still on this PC.";

/** Log entry of a message that was sent to a customer, or may have been. */
export interface SentMessage {
  /** ID of the document or payment link, from `MessageTarget.key`. */
  readonly key: string;
  readonly channel: MessageChannel;
  /** Normalized email addresses or phone number, from `recipientKey`. Empty after a sign-out, for privacy. */
  readonly recipient: string;
  readonly time: number;
  /** True once Zoho has confirmed the message. Stays false if the outcome is unknown. */
  readonly isConfirmed: boolean;
}

const isSentMessage = recordOf<SentMessage>({
  key: isText,
  channel: (value): value is MessageChannel => value === "email" || value === "text",
  recipient: isText,
  time: isTime,
  isConfirmed: isFlag,
});

/**
 * Log of sent messages on this computer. Each entry is saved before its message is sent, in case the outcome stays
 * unknown.
 */
export class MessageLogStore {
  /** Entries are newest first. */
  private readonly log: SentLog<SentMessage>;

  constructor(private readonly storage: FileStorage) {
    this.log = new SentLog(storage, FILE, { member: "messages", isEntry: isSentMessage });
  }

  /**
   * Time in ms at which the log file was found damaged or lost. Older entries may be missing. Null if the log is
   * complete.
   */
  get lostAt(): number | null {
    return this.log.lostAt;
  }

  history(key: string): readonly SentMessage[] {
    return this.log.entries.filter(message => message.key === key);
  }

  /**
   * Error if another program blocks the log file, because messages are sent only if they can be logged. Null if there
   * is no problem.
   */
  findProblem(): string | null {
    this.log.tryAgain();
    return this.log.trouble && this.notSent;
  }

  private get notSent(): string {
    const why = this.storage.whyUnsaved(FILE);
    return `Nothing was sent, because Tessan could not note it on this PC. ${why} Try again once that is over.`;
  }

  /** Logs a message before it is sent. Throws if the entry can't be saved, so that nothing is sent without one. */
  begin(message: Pick<SentMessage, "key" | "channel" | "recipient">): SentMessage {
    const sent = { ...message, time: clock.now(), isConfirmed: false };
    const before = this.log.entries;
    this.log.entries = [sent, ...before].slice(0, MOST_KEPT);
    try {
      this.log.save();
    } catch (error) {
      console.error(error);
      this.log.entries = before;
      throw TessanError.message(this.notSent);
    }
    return sent;
  }

  confirm(sent: SentMessage): void {
    this.settle(sent, [{ ...sent, isConfirmed: true }]);
  }

  /** Removes the entry of a message that Zoho rejected. */
  forget(sent: SentMessage): void {
    this.settle(sent, []);
  }

  /**
   * Removes customers' addresses and phone numbers from the log at sign-out. The entries stay, so that the next user is
   * warned before repeating a message. Throws if an address remains on this computer.
   */
  forgetRecipients(): void {
    const { log } = this;
    log.tryAgain();
    if (log.trouble) throw TessanError.message(NOT_FORGOTTEN);
    log.entries = log.entries.map(message => ({ ...message, recipient: "" }));
    try {
      if (log.entries.length > 0 || log.lostAt !== null) log.save();
    } finally {
      log.removeCopies();
    }
  }

  /** Updates or removes a log entry. If saving fails, the message may show as unconfirmed after a restart. */
  private settle(sent: SentMessage, settled: readonly SentMessage[]): void {
    this.log.entries = this.log.entries.flatMap(message => (message === sent ? settled : [message]));
    this.log.trySave();
  }
}
