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

const isSentMessage = recordOf<SentMessage>({
  key: isText,
  channel: (value): value is MessageChannel => value === "email" || value === "text",
  recipient: isText,
  time: isTime,
  isConfirmed: isFlag,
});

/** It has each message before that is sent, so that one whose outcome nobody knows isn't sent again unasked. */
export class MessageLogStore {
  /** Newest first. */
  private readonly log: SentLog<SentMessage>;

  constructor(private readonly storage: FileStorage) {
    this.log = new SentLog(storage, FILE, { member: "messages", isEntry: isSentMessage });
  }

  /** What went out before this time may be missing. Null: nothing is. */
  get lostAt(): number | null {
    return this.log.lostAt;
  }

  history(key: string): readonly SentMessage[] {
    return this.log.entries.filter(message => message.key === key);
  }

  /** Why nothing can be sent now, or null. */
  findProblem(): string | null {
    this.log.tryAgain();
    return this.log.trouble && this.notSent;
  }

  private get notSent(): string {
    const why = this.storage.whyUnsaved(FILE);
    return `Nothing was sent, because Tessan could not note it on this PC. ${why} Try again once that is over.`;
  }

  /** For a message that is about to go out. Throws when it can't be kept, so that none is forgotten. */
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

  /** It was refused. */
  forget(sent: SentMessage): void {
    this.settle(sent, []);
  }

  /**
   * For a sign-out: the customers' addresses and numbers go. That something went out, or may have, stays, or whoever
   * signs in next would send it again unasked. Throws when an address is left on this computer.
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

  /** What can't be written stays unconfirmed after the next start. */
  private settle(sent: SentMessage, settled: readonly SentMessage[]): void {
    this.log.entries = this.log.entries.flatMap(message => (message === sent ? settled : [message]));
    this.log.trySave();
  }
}
