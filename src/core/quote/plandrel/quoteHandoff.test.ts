/*
 * Tests which links `PlandrelQuoteHandoff` recognizes, what it reads from them and how it refuses
 * the rest. `link` encodes a valid body with some fields replaced, and the tables change that body
 * or the encoded text. Refusals are compared by their full message, so the tests also fix the
 * order in which `parse` checks things: an earlier problem hides a later one.
 */
import { expect, test } from "vitest";
import { processorTime } from "../../../testing/computer/processorTime";
import { dec } from "../../values/decimal";
import { TessanError } from "../../values/errors";
import { PlandrelQuoteHandoff } from "./quoteHandoff";

const { isHandoff, parse } = PlandrelQuoteHandoff;
const START = "com.quorvel.tessan://quote/open#tessan-design=";
const DESIGN = { id: "k7Qe2", name: "Smith kitchen", cloud: true };
/**
 * `quantity` must stay the last field of its row and keep the value 2, because some tests replace
 * the encoded text `%3A2%7D` (`:2}`) to write numbers that `JSON.stringify` wouldn't produce.
 */
const BODY = { version: 1, design: DESIGN, items: [{ sku: "B24_WS", quantity: 2 }] };
const IN_BOOKS = { booksOrganizationId: "700123" };
const NOT_ONE = "it isn't a Finish in Tessan link";
const TOO_LONG = "it is too long. Use Copy for Tessan in the Plandrel and Paste a list here";
const UNREADABLE = "its contents are unreadable";

/**
 * Replaces whole fields at the top level. A changed design must therefore repeat the fields of
 * `DESIGN` that it keeps, and a field set to undefined disappears from the JSON.
 */
const link = (changes: object = {}) => START + encodeURIComponent(JSON.stringify({ ...BODY, ...changes }));
const refusal = (reason: string) =>
  TessanError.message(`This Plandrel link can't be opened: ${reason}. Nothing was changed.`);

test("a link gives its design, its Books records and its items in order", () => {
  const url = link({
    ...IN_BOOKS,
    design: { ...DESIGN, name: " Smith\u00a0\n kitchen #2 ", plandrelQuote: { id: "../1" } },
    customerId: "4500",
    booksQuote: { id: "4100", number: " QT-0042", url: "https://elsewhere.example" },
    items: [
      { sku: " W30_WS ", quantity: 10_000, rate: 1 },
      { sku: "w30_ws", quantity: 1 },
    ],
  });
  // Fields that the app doesn't use (`plandrelQuote`, `url`, `rate`) are dropped without being
  // checked, even with a value like "../1". The design name and SKUs lose outer spaces, but the
  // quote number keeps its own. SKUs that differ only in case count as two items.
  expect(parse(url)).toEqual({
    design: { ...DESIGN, name: "Smith kitchen #2" },
    booksOrganizationID: "700123",
    customerID: "4500",
    booksQuote: { id: "4100", number: " QT-0042" },
    items: [
      { sku: "W30_WS", quantity: dec("10000") },
      { sku: "w30_ws", quantity: dec("1") },
    ],
  });
});

// Only the listed fields are compared. The plus stays a plus because `decodeURIComponent` doesn't
// turn it into a space. Padding to 8,000 adds spaces at the end, which JSON ignores. The longest
// name has 152 characters as sent, but 150 once trimmed, and that is the length that counts.
test.each<[string, string, object]>([
  ["capitals", link().replace("com.quorvel.tessan://quote", "COM.Quorvel.TESSAN://QUOTE"), { design: DESIGN }],
  ["no Books records", link({ customerId: null, booksQuote: null }), { customerID: null, booksOrganizationID: null }],
  ["a quote without a number", link({ ...IN_BOOKS, booksQuote: { id: "1", number: "" } }), { booksQuote: { id: "1" } }],
  ["a bare plus", link().replace("%20", "+"), { design: { name: "Smith+kitchen" } }],
  ["an exponent", link().replace("%3A2%7D", "%3A1e3%7D"), { items: [{ quantity: dec("1000") }] }],
  ["the longest name", link({ design: { ...DESIGN, name: ` ${"n".repeat(150)} ` } }), { design: { id: "k7Qe2" } }],
  ["an emoji of several", link({ design: { ...DESIGN, name: "👩‍🍳" } }), { design: { name: "👩‍🍳" } }],
  ["8,000 bytes", link().padEnd(8000), { design: DESIGN }],
])("a link with %s opens", (_what, url, read) => expect(parse(url)).toMatchObject(read));

// `isHandoff` looks only at the host, while `parse` requires the exact authority and path. So a
// user name or an empty port before "/open" is still meant as a design but refused. In
// `quote@open`, "quote" is the user name and the host is "open".
test.each([
  { start: "com.quorvel.tessan://quote/Open#", isMeant: true },
  { start: "com.quorvel.tessan://quote/open/#", isMeant: true },
  { start: "com.quorvel.tessan://quote/open?#", isMeant: true },
  { start: "com.quorvel.tessan://quote/open?", isMeant: true },
  { start: "com.quorvel.tessan://ann:x@quote/open#", isMeant: true },
  { start: "com.quorvel.tessan://quote:/open#", isMeant: true },
  { start: "com.quorvel.tessan://quote@open/open#", isMeant: false },
  { start: "com.quorvel.tessan://quote.example/open#", isMeant: false },
  { start: "https://quote/open#", isMeant: false },
])("$start is refused, and is meant as a design: $isMeant", ({ start, isMeant }) => {
  // The encoded body contains no bare "#", so the pattern replaces exactly the part up to the one
  // in `START`.
  const url = link().replace(/^.*#/, start);
  expect(isHandoff(url)).toBe(isMeant);
  expect(() => parse(url)).toThrow(refusal(NOT_ONE));
});

// The limit counts bytes: 4,000 times "é" is 8,000 bytes, too many once `START` is added, though
// only about 4,000 characters. The nested lists stay below the limit, so they do reach the JSON
// parser. `JSON.parse` stores "__proto__" as an ordinary field, so the body has no version of its
// own. 1e999 becomes Infinity, which isn't an integer.
test.each([
  ["8,001 bytes", link().padEnd(8001), TOO_LONG],
  ["fewer characters that are more bytes", START + "é".repeat(4000), TOO_LONG],
  ["another key", link().replace("tessan-design", "Tessan-design"), UNREADABLE],
  ["bytes that are no text", link().replace("Smith", "%FF"), UNREADABLE],
  ["a list for a body", `${START}[]`, UNREADABLE],
  ["lists in lists", START + "[".repeat(3900) + "]".repeat(3900), UNREADABLE],
  [
    "a body that it only inherits",
    `${START}{"__proto__":${JSON.stringify(BODY)}}`,
    "it was made by a newer Plandrel. Update Tessan",
  ],
  [
    "a quantity beyond all numbers",
    link().replace("%3A2%7D", "%3A1e999%7D"),
    "B24_WS's quantity isn't a whole number from 1 to 10,000",
  ],
])("a link with %s is refused", (_what, url, reason) => expect(() => parse(url)).toThrow(refusal(reason)));

test("a link is refused wherever it is cut", () => {
  const whole = link({ design: { ...DESIGN, name: "Küche 🏠" } });
  for (let end = 0; end < whole.length; end += 1) {
    // As long as the "#" itself is cut off, the link isn't recognized. After that, either an
    // escape sequence is incomplete or the JSON lacks its end.
    expect(() => parse(whole.slice(0, end))).toThrow(refusal(end <= whole.indexOf("#") ? NOT_ONE : UNREADABLE));
  }
});

test("a huge link is refused at once", () => {
  const huge = (signs: string) => signs.repeat(1_000_000);
  // The first link has the right address and must fail on its length before anything is decoded.
  // The others repeat the signs that separate parts of an address, where a search that starts
  // again at each sign would take time that grows with the square of the length.
  const urls = [START + huge("%5B"), `com.quorvel.tessan://${huge("@:")}/open#`, huge("a"), huge(":/")];
  const before = processorTime();
  for (const url of urls) expect(() => parse(url)).toThrow(refusal(url.startsWith(START) ? TOO_LONG : NOT_ONE));
  expect(processorTime() - before).toBeLessThan(1000);
});

const designs = (...changes: readonly object[]) => changes.map(change => ({ design: { ...DESIGN, ...change } }));
/**
 * Changes the only row of `BODY`, so each change gives a body with a single item.
 */
const items = (...changes: readonly object[]) => changes.map(change => ({ items: [{ ...BODY.items[0], ...change }] }));

// Some bodies have two problems, to fix which is named first: the version before the design,
// `customerId` before the organization, and a repeated SKU before its quantity of 0. The 501 zeros
// are refused for their number before any row is read.
test.each<[reason: string, bodies: readonly object[]]>([
  ["it was made by a newer Plandrel. Update Tessan", [{ version: 2, design: null }, { version: "1" }]],
  ["it doesn't name its design", [{ design: null }, ...designs({ id: "../a" }, { id: 7 }, { name: 7 }, { cloud: 1 })]],
  ["its design name is missing or too long", designs({ name: " \n" }, { name: "n".repeat(151) })],
  [
    "its customerId isn't a Books ID",
    [123, "", "1/2", "1".repeat(31)].map(customerId => ({ customerId, booksOrganizationId: "x" })),
  ],
  [
    "its Books quote isn't valid",
    [false, { id: "1" }, { id: 1, number: "" }, { id: "1", number: "n".repeat(101) }].map(booksQuote => ({
      booksQuote,
    })),
  ],
  ["its booksOrganizationId isn't a Books ID", [{ booksOrganizationId: "٧٠٠" }]],
  ["it names a Books record without its organization", [{ customerId: "1" }, { booksQuote: { id: "1", number: "" } }]],
  ["it has no items, or more than 500", [{ items: [] }, { items: { length: 1 } }, { items: Array(501).fill(0) }]],
  ["an item has no SKU", [{ items: [null] }, ...items({ sku: 24 })]],
  ["an item's SKU is missing or too long", items({ sku: " " }, { sku: "s".repeat(201) })],
  ["its design name has control characters", designs({ name: "Smith\u0000" })],
  ["its Books quote has control characters", [{ ...IN_BOOKS, booksQuote: { id: "1", number: "QT\u200b-1" } }]],
  ["its list of items has control characters", items({ sku: "B24\u00ad_WS" })],
  ["it lists B24_WS twice", [{ items: [...BODY.items, { sku: " B24_WS ", quantity: 0 }] }]],
  [
    "B24_WS's quantity isn't a whole number from 1 to 10,000",
    items(...[0, 10_001, 2.5, "3", undefined].map(quantity => ({ quantity }))),
  ],
])("a link is refused when %s", (reason, bodies) => {
  // The body is passed as the message, because several bodies share a test and a failure must show
  // which one it was.
  for (const body of bodies) expect(() => parse(link(body)), JSON.stringify(body)).toThrow(refusal(reason));
});
