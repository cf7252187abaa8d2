/*
 * Checks how `plandrelTrim` builds its request, when it refuses to send one, and how it reads the
 * answer. `ask` runs against a service in memory that has a showroom's data, so the answers depend
 * on the request. `answered` instead sets the answer in advance, which allows malformed ones.
 */
import { expect, test } from "vitest";
import { MemoryService } from "../../testing/service/memoryService";
import { drivenClient } from "../../testing/service/plandrelClient";
import { KITCHEN_DESIGN, TRIM } from "../../testing/service/quote/trim";
import { showroom } from "../../testing/service/zoho/zoho";
import { plandrelTrim, type TrimRequest } from "./plandrelTrim";

const REQUEST: TrimRequest = { designID: KITCHEN_DESIGN.id, toeKick: true, profiles: {} };
/**
 * A line that can be read. The cases below change one field at a time, so a refusal is due to that
 * field.
 */
const LINE = { role: "crown", sku: "CM4_WS", stockLength: 96, installedLength: 100, quantity: 2 };

/**
 * Returns the promise without awaiting it, so that a test can expect a rejection and still count
 * the requests in `service`.
 */
function ask(changes: Partial<TrimRequest>) {
  const service = new MemoryService(showroom());
  const { client } = drivenClient({}, { transport: service.transport });
  return { service, counts: plandrelTrim(client, { ...REQUEST, ...changes }, new AbortController().signal) };
}

function answered(changes: object) {
  const { client, service } = drivenClient();
  // `changes` comes last, so it can replace the valid design or lines.
  service.answer(200, { design: { id: KITCHEN_DESIGN.id }, lines: [LINE], ...changes });
  return plandrelTrim(client, REQUEST, new AbortController().signal);
}

test("asks for the kinds in their order, and reads the design's counts", async () => {
  // `base` is given first but must come after `crown` in the query. The blank `shoe` must be left
  // out, and the spaces around the crown's SKU removed.
  const { service, counts } = ask({ profiles: { base: "SBM2_WS", shoe: " ", crown: " CM4_WS " } });
  expect(await counts).toMatchObject({
    designName: "Smith kitchen",
    lines: [
      { role: "toe-kick", sku: "TK8_WS", installedLength: 210, cuts: [96, 78, 36], quantity: 3 },
      { role: "crown", sku: "CM4_WS", installedLength: 268.5, quantity: 4 },
    ],
    notes: [expect.stringContaining("ceiling")],
  });
  expect(service.askedOf(TRIM).map(({ query }) => new URLSearchParams(query).toString())).toEqual([
    "design=k7Qe2&toe-kick=1&crown=CM4_WS&base=SBM2_WS",
  ]);
});

// With 0 requests, the refusal comes before anything is sent. With 1, it follows from the
// service's answer.
test.each<[changes: Partial<TrimRequest>, message: string, requests: number]>([
  [{ designID: "" }, "This quote's design can't be asked for its trim.", 0],
  [{ designID: "a\nb" }, "This quote's design can't be asked for its trim.", 0],
  [{ designID: "a".repeat(101) }, "This quote's design can't be asked for its trim.", 0],
  [{ toeKick: false, profiles: { crown: "" } }, "Choose toe kick or a molding first.", 0],
  [{ designID: "other" }, "You can't open that design.", 1],
  [{ profiles: { crown: "CM9_WS" } }, "The Plandrel's catalog has no CM9_WS.", 1],
])("is refused %j", async (changes, message, requests) => {
  const { service, counts } = ask(changes);
  await expect(counts).rejects.toMatchObject({ message });
  expect(service.asked).toHaveLength(requests);
});

// One bad line makes the whole answer unreadable, even beside a valid one. Otherwise the user
// would get a list that lacks some trim.
test.each<[string, object]>([
  ["another design", { design: { id: "other" } }],
  ["no lines", { lines: null }],
  ["a line that is no record", { lines: [LINE, "CM4_WS"] }],
  ["201 lines", { lines: Array(201).fill(LINE) }],
  ["crown as shoe", { lines: [LINE, { ...LINE, role: "shoe" }] }],
  ["a cabinet as crown", { lines: [{ ...LINE, sku: "B24_WS" }] }],
  ["an endless SKU", { lines: [{ ...LINE, sku: "CM".padEnd(201, "4") }] }],
  ["sticks without a length", { lines: [{ ...LINE, stockLength: 0 }] }],
  ["a length below zero", { lines: [{ ...LINE, installedLength: -1 }] }],
  ["half a stick", { lines: [{ ...LINE, quantity: 1.5 }] }],
  ["too many sticks", { lines: [{ ...LINE, quantity: 10_001 }] }],
  ["no quantity", { lines: [{ ...LINE, quantity: null }] }],
])("can't read an answer with %s", async (_, changes) => {
  await expect(answered(changes)).rejects.toMatchObject({
    kind: "unavailable",
    message: "The Plandrel returned trim Tessan could not read. Try again, or use the estimate.",
  });
});

test("leaves out of an answer what it can do without", async () => {
  // Numbers may arrive as text. The cuts -1, 3001 and null are dropped without refusing the line,
  // because a cut must be from 0 to 3,000 inches.
  const line = { ...LINE, sku: " CM4_WS ", installedLength: "0", quantity: "0", cuts: [96, "4", 0, -1, 3001, null] };
  // The blank note and the number are dropped before the limit of 20 applies, so the long note and
  // 19 of the 25 others remain.
  const notes = [" ", 7, ` ${"é".repeat(501)}`, ...Array(25).fill("More")];
  // The unknown role `valance` is skipped before its missing fields matter. A waste of 101 percent
  // is out of range, so the default of 10 is used.
  expect(await answered({ lines: [{ role: "valance" }, line], notes, wastePercent: 101 })).toEqual({
    designID: "k7Qe2",
    designName: "",
    wastePercent: 10,
    lines: [{ ...LINE, name: "", installedLength: 0, quantity: 0, cuts: [96, 4, 0] }],
    notes: ["é".repeat(500), ...Array(19).fill("More")],
  });
});
