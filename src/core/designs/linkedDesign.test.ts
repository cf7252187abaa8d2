/*
 * Checks how one row of the service's response becomes a design: which text sums it up, which rows
 * are refused and which times are understood. Each case changes a single valid row.
 */
import { expect, test } from "vitest";
import { MAKER } from "../maker";
import { LinkedDesign, linkedDesign } from "./linkedDesign";

const ROW = { id: "k7Qe2", name: " Smith kitchen ", match: "estimate", url: `${MAKER.service}/designs/k7Qe2` };
const design = (changes: object) => linkedDesign({ ...ROW, ...changes }, `${MAKER.service}/`);

// 171 inches are 14.25 feet, which rounds to 14.3. A depth of 0 drops the whole room, and a
// negative count drops only the count. Numbers may also arrive as text.
test.each([
  [{}, ""],
  [{ room: { width: 171, depth: "120" }, itemCount: 1 }, "14.3′ × 10′ room · 1 item"],
  [{ room: { width: 171, depth: 0 }, itemCount: "12" }, "12 items"],
  [{ room: { width: 24, depth: 30 }, itemCount: -1 }, "2′ × 2.5′ room"],
])("a design with %j is summed up as %j", (changes, summary) => {
  const read = design(changes);
  expect(read && [read.name, LinkedDesign.reason(read), LinkedDesign.summary(read)]).toEqual([
    "Smith kitchen",
    "Made for this quote",
    summary,
  ]);
});

// The ID limit counts UTF-8 bytes: 33 times "é" is 66 bytes, over the limit of 64. "toString"
// fails because only the own keys of `REASONS` count, not inherited ones. The last three URLs have
// another port or host.
test.each([
  { id: "" },
  { id: "é".repeat(33) },
  { name: " " },
  { match: "toString" },
  { url: `${MAKER.service}:8443/designs/k7Qe2` },
  { url: `${MAKER.service}@pages.example/` },
  { url: "https://pages.example/" },
])("a design is left out for its %j", changes => expect(design(changes)).toBeNull());

// 15:30 at +0530 is 10:00 UTC. A time without an offset gives null, because it would otherwise be
// read in the local time zone. Month 13 fits the pattern but can't be parsed.
test.each([
  ["2026-01-05T15:30:00Z", Date.UTC(2026, 0, 5, 15, 30)],
  ["2026-01-05t15:30:00.25+0530", Date.UTC(2026, 0, 5, 10, 0, 0, 250)],
  ["2026-01-05T15:30:00", null],
  ["2026-13-05T15:30:00Z", null],
  ["yesterday", null],
])("one that was changed at %s has the time %s", (updatedAt, time) =>
  expect(design({ updatedAt })?.updatedAt).toBe(time),
);
