import { documentPerson } from "../../core/messages/documentMessageSource";
import type { MessageChannel } from "../../core/messages/messageChannel";
import type { WrittenMessage } from "../../core/messages/messageProblem";
import { MessageTarget } from "../../core/messages/messageTarget";
import { repProblem, type Sender } from "../../core/messages/sender";
import type { MessageSubject, SubjectSource } from "./messageSubject";

/** Data from which the text of a message is written. */
interface Grounds {
  readonly subject: MessageSubject;
  readonly sender: Sender;
}

/** Message as the app filled it in, with the data it was written from. */
export interface Filling extends Grounds {
  readonly message: WrittenMessage;
  /** Warning that the customer owes less than the message says. Null if the app knows of nothing. */
  readonly owesLess: string | null;
}

export async function fillingFrom(source: SubjectSource, { subject, sender }: Grounds): Promise<Filling> {
  const { document } = subject;
  const [person, owesLess] = await Promise.all([documentPerson(source, document), source.whyOwesLess(document)]);
  return { subject, sender, message: subject.write(person, sender), owesLess };
}

/** Text that tells the user what has changed since the message was filled in. Null if nothing has changed. */
export function changeSince(before: Grounds, { subject, sender }: Grounds, target: MessageTarget): string | null {
  const what = MessageTarget.title(target);
  if (subject.basis === before.subject.basis) {
    return subject.emailed !== "" && subject.emailed !== before.subject.emailed
      ? `The ${what} was sent to the customer since this message was filled in. Send it only if they need it again.`
      : repProblem(before.sender, sender);
  }
  return `The ${what} has changed since this message was filled in. Now: ${subject.facts} Check the message, then send it again.`;
}

/** Replaces the customer's old address or phone number with the current one. Recipients added by the user stay. */
export function readdressed(to: string, { message: before }: Filling, { message: now }: Filling): string {
  if (to === before.to) return now.to;
  const pieces = to.split(/([\s,;]+)/);
  return pieces.map(piece => (piece !== "" && piece === before.to ? now.to : piece)).join("");
}

export function recipientNews({ message: { to } }: Filling, channel: MessageChannel): string {
  const noun = channel === "text" ? "phone number" : "email address";
  return `The customer has ${to === "" ? "no" : "another"} ${noun} in Zoho by now.`;
}

/** Error if the message lacks its link to the PDF or the payment page. Null if the link is there, or if none is needed. */
export function missingLink({ url }: MessageSubject, body: string, target: MessageTarget): string | null {
  if (url === null || leadsTo(url, body)) return null;
  if (body.includes(url)) return `Leave a space after the link, so that it works: ${url}`;
  return target.kind === "document"
    ? `Keep the link to the PDF in the message, since a text can't carry the PDF itself: ${url}`
    : `Keep the payment link in the message: ${url}`;
}

/** True if the body has the link and no text runs into it, which would break the URL. */
function leadsTo(url: string, body: string): boolean {
  const [, ...rests] = body.split(url);
  return rests.some(rest => /^[.,;:!?)"'’”]*(\s|$)/.test(rest));
}

/** Replaces the old link in the body with the current one. */
export function relinked(body: string, before: MessageSubject | undefined, { url }: MessageSubject): string {
  return before?.url && url ? body.replaceAll(before.url, () => url) : body;
}
