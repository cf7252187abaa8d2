import type { MessageChannel } from "../../core/messages/messageChannel";
import { calendarDate } from "../../core/values/calendarDate";
import { Format } from "../../core/values/format";
import { clock } from "../http/runtime";
import type { MessageLogStore, SentMessage } from "./messageLogStore";
import { recipientText } from "./sentMessageText";

const REPEAT_SPAN = 10 * 60_000;

const LOOK: { readonly [Channel in MessageChannel]: string } = {
  email: "Check the document's history in Zoho Books before you send it again.",
  text: "Check the SMS log in Zoho Voice before you send it again.",
};

const UNCONFIRMED: { readonly [Channel in MessageChannel]: string } = {
  email: "Zoho Books hasn't confirmed the last email about this.",
  text: "Zoho Voice hasn't confirmed the last text about this.",
};

const LOST = "This may have gone out before: Tessan's list of sent messages was damaged.";

/** What a person should know before the customer gets the same message twice, or null. The document's date is "2026-12-26". */
export function repeatWarning(
  log: MessageLogStore,
  { key, channel, recipient }: Pick<SentMessage, "key" | "channel" | "recipient">,
  documentDate: string,
): string | null {
  const before = log.history(key).filter(message => message.channel === channel);
  const toThem = before.find(message => message.recipient === recipient || message.recipient === "");
  if ([before[0], toThem].some(message => message?.isConfirmed === false))
    return `${UNCONFIRMED[channel]} ${LOOK[channel]}`;
  if (isLost(log, documentDate, toThem)) return `${LOST} ${LOOK[channel]}`;
  // After the computer's clock was set back, a time that lies ahead is recent too.
  if (!toThem || clock.now() - toThem.time >= REPEAT_SPAN) return null;
  return `This went to ${recipientText(toThem) || "the customer"} at ${Format.clockTime(toThem.time, toThem.time)}. Send it again?`;
}

/** The log may have had a newer one. About a document that was made after the loss there can't have been any. */
function isLost({ lostAt }: MessageLogStore, documentDate: string, last: SentMessage | undefined): boolean {
  return lostAt !== null && documentDate <= calendarDate(lostAt) && (!last || last.time < lostAt);
}
