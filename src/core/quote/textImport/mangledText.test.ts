/*
 * Damages copied quote texts the way mail programs and people do, and requires that each one
 * either reads back with the same contents or is refused with an explanation. `COPIED` holds 540
 * texts, from 2 formats × 5 SKUs × 6 names × 3 descriptions × 3 variants, and every kind of damage
 * runs over all of them. The damaged and the intact text both go through `said`, so what is
 * compared is their parsed contents and not their characters.
 */
import { expect, test } from "vitest";
import { line, quoteCustomer, tax } from "../../../testing/records/quotes";
import { dec } from "../../values/decimal";
import { makeDraft } from "../quoteDraft";
import { plainText, simpleText } from "../quoteText";
import { parseQuoteText } from "./parseQuoteText";

/**
 * "B30 WS" has a space and "1002" has no letter, so neither passes `standsAlone`. The last SKU
 * passes, but contains a quotation mark.
 */
const SKUS = ["", "B30_WS", "B30 WS", "1002", 'W3/4"-X'];
const NAMES = [
  '30" White Shaker Base Cabinet with 2 × drawers and 24 × 34.5 × 30 in',
  "Panel — oak",
  '"Classic" panel',
  "Shelf 24 × 30",
  "A @ B",
];
/**
 * The last text begins like a numbered item with a count. Without its indentation it could pass
 * for item 2 of the quote.
 */
const DESCRIPTIONS = [
  "Maple, shaker door, soft-close hinges, full overlay, 24 × 34.5 × 30 in",
  "Dovetailed boxes of birch plywood with soft close\n\n2 × drawers",
  "2. The right one: 1 × door",
];

/** Copied quotes with an unusual item before a plain one, in both text formats. */
const COPIED = [plainText, simpleText].flatMap(write =>
  SKUS.flatMap(sku =>
    [...NAMES, sku || "Filler"].flatMap(name =>
      DESCRIPTIONS.flatMap(description =>
        [{ rate: null }, { unit: 'in"' }, { unit: "sq ft: each" }].map(others => {
          const odd = line({ sku, name, description, rate: dec("189.99"), ...others });
          const customer = quoteCustomer({ name: "Abernathy-Featherstonehaugh Custom Kitchens" });
          const lines = [odd, line({ sku: "B24_WS", name: "Base 24", rate: dec("1343") })];
          return write(makeDraft({ lines, customer, tax: tax() }), "USD");
        }),
      ),
    ),
  ),
);

/** Contents of the text. Ignores different kinds of dashes, quotation marks and spaces in names. */
function said(text: string): unknown {
  const { lines, linesWithoutUnits, ...others } = parseQuoteText(text);
  // IDs are left out because each reading makes new ones. The same goes for `linesWithoutUnits`,
  // which lists them.
  const all = JSON.stringify([others, ...lines.map(({ sourceItemID, ...each }) => each)]);
  // JSON puts a backslash before quotation marks inside values, so this pattern leaves JSON's own
  // marks alone.
  return all
    .replace(/\\"|[“”]/g, "''")
    .replace(/[–—]/g, "-")
    .replaceAll("\u00a0", " ");
}

/** Breaks long rows at this width, as email programs do. */
function wrappedAt(width: number): (text: string) => string {
  // Takes as many letters as fit before a space, but at least 20. The rest of the row starts
  // without indentation, even in a description.
  const piece = new RegExp(`(.{20,${width}}) `, "g");
  const wrap = (row: string) => (row.length > width ? row.replace(piece, "$1\n") : row);
  return text => text.split("\n").map(wrap).join("\n");
}

test.each<{ what: string; mangle: (text: string) => string; reads?: true }>([
  { what: "broken before each count", mangle: text => text.replace(/ (?=\d+(\.\d+)? × )/g, "\n") },
  { what: "wrapped to 72 letters", mangle: wrappedAt(72) },
  { what: "quoted in an answer", mangle: text => text.replaceAll("\n", "\n> ") },
  { what: "with curly quotation marks", mangle: text => text.replace(/(^|[\s(])"/gm, "$1“").replaceAll('"', "”") },
  { what: "with short dashes", mangle: text => text.replaceAll("—", "–") },
  { what: "with hyphens", mangle: text => text.replaceAll("—", "-") },
  { what: "without indentation", mangle: text => text.replace(/^ +/gm, "") },
  { what: "without blank rows", mangle: text => text.replace(/\n\n+/g, "\n") },
  { what: "with a signature below", mangle: text => `${text}\n\nSam Lee` },
  { what: "with bold rows", mangle: text => text.replace(/^(\S.*)$/gm, "*$1*") },
  { what: "with bold SKUs", mangle: text => text.replaceAll("B24_WS", "*B24_WS*") },
  { what: "with doubled line breaks", mangle: text => text.replaceAll("\n", "\r\n\r\n"), reads: true },
  { what: "with no-break spaces", mangle: text => text.replaceAll(" ", "\u00a0"), reads: true },
])("a copied quote $what comes back as it was, or is refused", ({ mangle, reads = false }) => {
  for (const text of COPIED) {
    const mangled = mangle(text);
    let now: unknown;
    try {
      now = said(mangled);
    } catch (error) {
      expect(reads, mangled).toBe(false);
      expect(error).toMatchObject({ message: expect.stringMatching(/^Unable to import quote\. .{20}/) });
      continue;
    }
    // Stands outside the `try`, so that a wrong reading fails the test instead of counting as a
    // refusal.
    expect(now, mangled).toBe(said(text));
  }
});
