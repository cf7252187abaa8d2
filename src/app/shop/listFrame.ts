import type { ListFrame } from "../../core/shop/listFrame";
import { timeAgo } from "../../core/shop/timeAgo";
import { Format } from "../../core/values/format";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import type { ListSheet } from "./listSheet";

type ListReads = Pick<ListSheet<object>, "isReading" | "notice" | "readAt" | "problem" | "loads">;

/** Message for an empty list: `text`, or a hint that the user can load older rows. */
export function emptyText(hasMore: boolean, text: string): string {
  return hasMore ? "None among the latest. The button below looks further back." : text;
}

/** Status texts of a list, such as errors, "Checked 5 min ago" and "3 sales". `noun` names one row, such as "sale". */
export function listFrame(
  { connection }: Pick<AppModel, "connection">,
  { isReading, notice, readAt, problem, loads }: ListReads,
  message: string | null,
  count: number,
  noun: string,
): ListFrame {
  const isRead = readAt !== null && message === null && !connection.isDemo; // Demo data isn't loaded from the service.
  return {
    message,
    showSettings: message !== null,
    loading: isReading,
    loads,
    notice,
    summary: message === null && count > 0 ? Format.counted(count, noun) : null,
    checked: isRead ? { text: `Checked ${timeAgo(readAt, clock.now())}`, problem } : null,
  };
}
