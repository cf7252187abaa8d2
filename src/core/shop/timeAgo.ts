import { Format } from "../values/format";

const MINUTE = 60_000;
const HOUR = 60;
const DAY = 24 * HOUR;

/** "just now", "5 min ago" or "2 h ago". After a day, the date. Empty if `time` is null. */
export function timeAgo(time: number | null, now: number): string {
  if (time === null) return "";
  const minutes = Math.round((now - time) / MINUTE);
  if (minutes < 1) return "just now";
  if (minutes < HOUR) return `${minutes} min ago`;
  return minutes < DAY ? `${Math.round(minutes / HOUR)} h ago` : Format.dateShort(time);
}
