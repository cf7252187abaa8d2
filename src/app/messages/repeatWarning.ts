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

/**
 * Warning that the customer may already have this message. Null if there is no sign of that. `documentDate` is a date
 * such as "2026-12-26".
 */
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
  // A time in the future counts as recent, because the computer's clock may have been set back.
  if (!toThem || clock.now() - toThem.time >= REPEAT_SPAN) return null;
  return `This went to ${recipientText(toThem) || "the customer"} at ${Format.clockTime(toThem.time, toThem.time)}. Send it again?`;
}

/** True if a message about this document may be missing from the log, because the log file was damaged. */
function isLost({ lostAt }: MessageLogStore, documentDate: string, last: SentMessage | undefined): boolean {
  return lostAt !== null && documentDate <= calendarDate(lostAt) && (!last || last.time < lostAt);
}
