import type { MessageChannel } from "./messageChannel";

/** Dialog for writing an email or text message to a customer. */
export interface MessageSheetState {
  readonly title: string;
  readonly to: string;
  readonly toLabel: string;
  readonly toPlaceholder: string;
  /** Null for a text message. */
  readonly subject: string | null;
  readonly body: string;
  /** Length and limit of a text message: "120 / 1000". Null for an email. */
  readonly count: string | null;
  readonly tooLong: boolean;
  /** True while the customer's details are being loaded. */
  readonly loading: boolean;
  readonly sending: boolean;
  /** True if Escape keeps the typed message for later. */
  readonly keptOnEscape: boolean;
  /** Error message, such as why the message wasn't sent. Null if there is none. */
  readonly error: string | null;
  /**
   * Warning to read before sending, such as that the customer already got a message about this document. Null if there
   * is none.
   */
  readonly confirm: string | null;
  readonly sendLabel: string;
  readonly sendDisabled: boolean;
  /** Explains how the message is sent and what is attached. */
  readonly explanation: string;
  /** Email address or phone number filled in automatically. Announced to screen readers. */
  readonly filledInFor: string;
}

/** Email and text buttons of a document, with the messages already sent. */
export interface SendOffer {
  /** Why messages can't be sent now. Null if they can. */
  readonly unavailable: string | null;
  /** Type of document in lower case: "invoice". */
  readonly noun: string;
  /** Lines about the latest messages, newest first, such as "Emailed to ann@example.com · Jan 5, 2026, 3:04 PM". */
  readonly sent: readonly string[];
}

export const MESSAGE_FIELDS = ["to", "subject", "body"] as const;
export type MessageField = (typeof MESSAGE_FIELDS)[number];

export interface MessageIntents {
  /** Opens a message about the selected document. Ignored if another document was selected meanwhile. */
  messageDocument(id: string, channel: MessageChannel): void;
  /** Opens a message about a payment link. Ignored if the link's quote isn't shown. */
  messagePaymentLink(id: string, channel: MessageChannel): void;
  updateMessage(field: MessageField, text: string): void;
  sendMessage(): void;
  /**
   * Closes the dialog and discards the message. If the request to send it is already in flight, the message is still
   * sent.
   */
  closeMessage(): void;
  /** Closes the dialog but keeps the typed message for later. */
  leaveMessage(): void;
}
