import type { ListFrame } from "../../core/shop/listFrame";
import { timeAgo } from "../../core/shop/timeAgo";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import type { ListSheet } from "./listSheet";

type ListReads = Pick<ListSheet<object>, "isReading" | "notice" | "readAt" | "problem" | "changes">;

/** What an empty list says: `text` only once all of it has been read. */
export function emptyText(hasMore: boolean, text: string): string {
  return hasMore ? "None among the latest. The button below looks further back." : text;
}

export function listFrame(
  { connection }: Pick<AppModel, "connection">,
  { isReading, notice, readAt, problem, changes }: ListReads,
  message: string | null,
): ListFrame {
  const isRead = readAt !== null && message === null && !connection.isDemo; // The demo's are made up.
  return {
    ...{ message, showSettings: message !== null, loading: isReading, notice, changes },
    checked: isRead ? { text: `Checked ${timeAgo(readAt, clock.now())}`, problem } : null,
  };
}
