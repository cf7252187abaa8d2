import { Format } from "../values/format";

const MINUTE = 60_000;
const HOUR = 60;
const DAY = 24 * HOUR;

/** "just now", "5 min ago", "2 h ago", and the date of what is older than a day. Empty without a time. */
export function timeAgo(time: number | null, now: number): string {
  if (time === null) return "";
  const minutes = Math.round((now - time) / MINUTE);
  if (minutes < 1) return "just now";
  if (minutes < HOUR) return `${minutes} min ago`;
  return minutes < DAY ? `${Math.round(minutes / HOUR)} h ago` : Format.dateShort(time);
}
