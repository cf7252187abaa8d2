import type { MessageChannel } from "./messageChannel";

/** The sheet in which a message to a customer is written. */
export interface MessageSheetState {
  readonly title: string;
  readonly to: string;
  readonly toLabel: string;
  readonly toPlaceholder: string;
  /** A text has none. */
  readonly subject: string | null;
  readonly body: string;
  /** How long a text is, and may be. */
  readonly count: string | null;
  readonly tooLong: boolean;
  /** The customer's details are being filled in. */
  readonly loading: boolean;
  readonly sending: boolean;
  /** Whoever steps aside from it finds it as it was. */
  readonly waits: boolean;
  /** Why it has not been sent. */
  readonly error: string | null;
  /** What to know before it is sent once more. */
  readonly confirm: string | null;
  readonly sendLabel: string;
  readonly sendDisabled: boolean;
  /** What happens when it is sent. */
  readonly explanation: string;
  /** Whom the customer's details have been filled in for, until somebody types another. */
  readonly filledInFor: string;
}

/** For a document that has a PDF. */
export interface SendOffer {
  /** Why nothing can be sent now. */
  readonly unavailable: string | null;
  /** In lower case: "invoice". */
  readonly noun: string;
  /** What went out, newest first. */
  readonly sent: readonly string[];
}

export const MESSAGE_FIELDS = ["to", "subject", "body"] as const;
export type MessageField = (typeof MESSAGE_FIELDS)[number];

export interface MessageIntents {
  /** The ID is the document's for which the button was drawn. It has to be the one that the panel shows. */
  messageDocument(id: string, channel: MessageChannel): void;
  /** For a link of the quote that the panel shows. */
  messagePaymentLink(id: string, channel: MessageChannel): void;
  updateMessage(field: MessageField, text: string): void;
  sendMessage(): void;
  /** Drops what was written. */
  closeMessage(): void;
  /** It is there again with the document's next message. */
  leaveMessage(): void;
}
