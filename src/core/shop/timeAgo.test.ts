import { expect, test } from "vitest";
import { timeAgo } from "./timeAgo";

const NOW = new Date(2026, 0, 5, 15).getTime();
const SECOND = 1000;

test.each([
  { seconds: -600, text: "just now" },
  { seconds: 29, text: "just now" },
  { seconds: 30, text: "1 min ago" },
  { seconds: 59 * 60, text: "59 min ago" },
  { seconds: 90 * 60, text: "2 h ago" },
  { seconds: 86_370, text: "Jan 4, 2026" },
])("$seconds s before now is $text", ({ seconds, text }) => expect(timeAgo(NOW - seconds * SECOND, NOW)).toBe(text));
