import type { MessageChannel } from "../../core/messages/messageChannel";
import { Format } from "../../core/values/format";
import { isWithin } from "../http/runtime";
import type { MessageLogStore, SentMessage } from "./messageLogStore";
import { recipientText } from "./sentMessageText";

const REPEAT_SPAN = 10 * 60_000;

const UNCONFIRMED: { readonly [Channel in MessageChannel]: string } = {
  email:
    "Zoho Books didn't confirm the last email about this. Check the document's history in Zoho Books before you send it again.",
  text: "Zoho Voice didn't confirm the last text about this. Check the SMS log in Zoho Voice before you send it again.",
};

/** What a person should know before the customer gets the same message twice, or null. */
export function repeatWarning(
  log: MessageLogStore,
  { key, channel, recipient }: Pick<SentMessage, "key" | "channel" | "recipient">,
): string | null {
  const before = log.history(key).filter(message => message.channel === channel);
  if (before[0]?.isConfirmed === false) return UNCONFIRMED[channel];
  const same = before.find(message => message.recipient === recipient && isWithin(message.time, REPEAT_SPAN));
  return same
    ? `This went to ${recipientText(same)} at ${Format.clockTime(same.time, same.time)}. Send it again?`
    : null;
}
