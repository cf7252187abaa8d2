import type { ListFrame } from "../../core/shop/listFrame";
import { timeAgo } from "../../core/shop/timeAgo";
import { Format } from "../../core/values/format";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import type { ListSheet } from "./listSheet";

type ListReads = Pick<ListSheet<object>, "isReading" | "notice" | "readAt" | "problem">;

/** What an empty list says: `text` only once all of it has been read. */
export function emptyText(hasMore: boolean, text: string): string {
  return hasMore ? "None among the latest. The button below looks further back." : text;
}

/** `count` is how many rows there are, and `noun` what each of them is. */
export function listFrame(
  { connection }: Pick<AppModel, "connection">,
  { isReading, notice, readAt, problem }: ListReads,
  message: string | null,
  count: number,
  noun: string,
): ListFrame {
  const isRead = readAt !== null && message === null && !connection.isDemo; // The demo's are made up.
  return {
    ...{ message, showSettings: message !== null, loading: isReading, notice },
    summary: message === null && count > 0 ? Format.counted(count, noun) : null,
    checked: isRead ? { text: `Checked ${timeAgo(readAt, clock.now())}`, problem } : null,
  };
}
