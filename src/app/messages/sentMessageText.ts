import { MessageChannel } from "../../core/messages/messageChannel";
import { displayPhone } from "../../core/messages/recipients";
import { Format } from "../../core/values/format";
import type { SentMessage } from "./messageLogStore";

const SENT = { email: "Emailed", text: "Texted" } as const;
const SENDER = { email: "Zoho Books", text: "Zoho Voice" } as const;

/** "Emailed to dana@example.com · Jan 5, 2026, 3:04 PM" */
export function sentMessageText(sent: SentMessage): string {
  const { channel, time, isConfirmed } = sent;
  const about = `to ${recipientText(sent)} · ${Format.dateTimeShort(time)}`;
  if (isConfirmed) return `${SENT[channel]} ${about}`;
  return `${MessageChannel.title(channel)} ${about} · not confirmed by ${SENDER[channel]}`;
}

export function recipientText({ channel, recipient }: Pick<SentMessage, "channel" | "recipient">): string {
  return channel === "text" ? displayPhone(recipient) : recipient.replaceAll(",", ", ");
}
