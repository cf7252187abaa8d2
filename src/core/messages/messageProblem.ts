import { trim } from "../values/text";
import type { MessageChannel } from "./messageChannel";
import { emailAddresses, phoneNumber } from "./recipients";

/** Maximum length of a text message in UTF-16 code units, as Zoho Voice counts. */
export const LONGEST_TEXT = 1_000;
const LONGEST_SUBJECT = 250;
const LONGEST_EMAIL = 20_000;

/** An email or text message to a customer, as typed by the user. */
export interface WrittenMessage {
  readonly to: string;
  /** Empty for a text message. */
  readonly subject: string;
  readonly body: string;
}

/** Reason why the message can't be sent, or null if it is valid. */
export function messageProblem(channel: MessageChannel, message: WrittenMessage): string | null {
  return channel === "text" ? textProblem(message) : emailProblem(message);
}

function textProblem({ to, body }: WrittenMessage): string | null {
  if (!phoneNumber(to)) return "Enter the customer's mobile number with its area code.";
  if (!trim(body)) return "Write the text message.";
  if (body.length <= LONGEST_TEXT) return null;
  return `The text is ${body.length} characters; Zoho Voice sends up to ${LONGEST_TEXT}. Shorten it.`;
}

function emailProblem({ to, subject, body }: WrittenMessage): string | null {
  if (!emailAddresses(to)) return "Enter the customer's email address. Separate several with commas.";
  if (!trim(subject)) return "Enter a subject.";
  if (subject.length > LONGEST_SUBJECT) return "Shorten the subject.";
  if (!trim(body)) return "Write the email message.";
  return body.length > LONGEST_EMAIL ? "Shorten the email message." : null;
}
