import { MessageChannel } from "../../core/messages/messageChannel";
import { displayPhone } from "../../core/messages/recipients";
import { Format } from "../../core/values/format";
import type { SentMessage } from "./messageLogStore";

const SENT = { email: "Emailed", text: "Texted" } as const;
const SENDER = { email: "Zoho Books", text: "Zoho Voice" } as const;

/** Log entry as text, such as "Emailed to dana@example.com · Jan 5, 2026, 3:04 PM". */
export function sentMessageText(sent: SentMessage): string {
  const { channel, time, isConfirmed } = sent;
  const what = isConfirmed ? SENT[channel] : MessageChannel.title(channel);
  const whom = recipientText(sent);
  const about = [whom ? `${what} to ${whom}` : what, Format.dateTimeShort(time)];
  return [...about, ...(isConfirmed ? [] : [`not confirmed by ${SENDER[channel]}`])].join(" · ");
}

export function recipientText({ channel, recipient }: Pick<SentMessage, "channel" | "recipient">): string {
  return channel === "text" ? displayPhone(recipient) : recipient.replaceAll(",", ", ");
}
