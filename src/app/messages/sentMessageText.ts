import { displayPhone } from "../../core/messages/recipients";
import { Format } from "../../core/values/format";
import type { SentMessage } from "./messageLogStore";

/** "Emailed to dana@example.com · Jan 5, 2026, 3:04 PM" */
export function sentMessageText(sent: SentMessage): string {
  const { channel, time, isConfirmed } = sent;
  const verb = channel === "email" ? "Emailed" : "Texted";
  const outcome = isConfirmed ? "" : ` · not confirmed by Zoho ${channel === "email" ? "Books" : "Voice"}`;
  return `${verb} to ${recipientText(sent)} · ${Format.dateTimeShort(time)}${outcome}`;
}

export function recipientText({ channel, recipient }: Pick<SentMessage, "channel" | "recipient">): string {
  return channel === "text" ? displayPhone(recipient) : recipient.replaceAll(",", ", ");
}
