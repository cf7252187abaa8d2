/*
 * Checks that an AI assistant's quote survives being written as a list and read again by Paste a
 * list, and that a quote which wouldn't is refused with a reason. The first test sends lines
 * through listText and ListReview and compares quantities and SKUs with what was sent. The others
 * cover the two kinds of refusal: lines that a list can't express, and prices or charges that it
 * has no place for.
 */
import { expect, test } from "vitest";
import { COMPANY_ITEMS, cabinets } from "../../testing/records/cabinets";
import { handOff } from "../../testing/records/handOff";
import { ListReview } from "../cabinetList/review/listReview";
import type { InventoryItem } from "../catalog/inventoryItem";
import { versionSKU } from "../catalog/itemVersions";
import { parseQuoteText } from "../quote/textImport/parseQuoteText";
import { dec } from "../values/decimal";
import { figuresRefusal } from "./handOffList";
import { QuoteHandOffRequest } from "./quoteHandOff";

const SKUS = COMPANY_ITEMS.map(item => item.sku);
/**
 * versionSKU returns null for a SKU without an assembled version. Those SKUs drop out here and
 * make up TRIM below, so the two lists split SKUS between them.
 */
const ASSEMBLED = SKUS.flatMap(sku => versionSKU(sku, true) ?? []);
const TRIM = SKUS.filter(sku => versionSKU(sku, true) === null);
const CATALOG = [...COMPANY_ITEMS, ...cabinets(...ASSEMBLED)];

/** SKUs that look like something else in a list: a size, a count, a price, a total, an assembly or a phone number. */
const ODD = [
  ..."36X24 12X100 3036 30 X30 X30_WS 12XL_WS QTY2 COUNT30_WS 10PC PAIR TOTAL SHIPPING RTA ASSEMBLED -7 $350 350.00".split(
    " ",
  ),
  ...'617-555-1234|CAFÉ 30|1/2 DOOR|A,B;C|KNOB (2)|B30 x 2|B18 TRASH_WS|24"|HINGE\t2|PULL|5"|1,200'.split("|"),
];

/** Quantities and SKUs that Paste a list adds if the user changes nothing. */
function pasted(text: string, items: readonly InventoryItem[]): readonly string[] {
  // The quote's SKU ends in _SW, so a list with B30_WS must come back unchanged even if the quote
  // already holds a SKU with another ending.
  const review = ListReview.of(text, items, { quoteSKUs: ["W3030_SW"] });
  return ListReview.additions(review).map(({ item, quantity }) => `${quantity} ${item.sku}`);
}

test.each([
  { what: "all that the company sells as RTA", skus: SKUS, items: CATALOG },
  { what: "one assembled cabinet among much trim", skus: ["B30_WSx", ...TRIM], items: CATALOG },
  { what: "SKUs that look like something else", skus: ODD, items: [...CATALOG, ...cabinets(...ODD)] },
])("Paste a list adds $what as it was sent", ({ skus, items }) => {
  // The first line has 999, the largest quantity that a list can hold. The others run through 1 to
  // 40 again and again: place 39 gets 40, place 40 gets 1.
  const lines = skus.map((sku, place) => `${place === 0 ? 999 : (place % 40) + 1} ${sku}`);
  expect(pasted(QuoteHandOffRequest.listText(handOff(lines)), items)).toEqual(lines);
  // Each line is also sent as a list of its own, so that its reading can't depend on its
  // neighbors.
  const alone = lines.map(line => pasted(QuoteHandOffRequest.listText(handOff([line])), items));
  expect(alone.flat()).toEqual(lines);
});

// In the third row, B30_WS has an assembled version and B33_WSx has an RTA one, so neither
// "Assembled" nor "RTA" in the header would fit both lines.
test.each([
  [["2.5 CM8_WS"], "2.5 of CM8_WS isn't a whole count up to 999"],
  [["1 B30_WS", "1000 CM8_WS"], "1000 of CM8_WS isn't a whole count up to 999"],
  [["1 B30_WS", "1 B33_WSx"], "it has both RTA and assembled cabinets"],
  [["1 柜30"], "a list can't name 柜30"],
])("%j is no list, since it would come back as something else", (lines, reason) => {
  expect(() => QuoteHandOffRequest.listText(handOff(lines))).toThrow(
    `This quote can't be added to another: ${reason}. Review it as a new quote.`,
  );
});

test.each([
  { what: "only the catalog's prices", charges: "", catalogRate: "189", reason: null },
  { what: "an item that the catalog lacks", charges: "", catalogRate: null, reason: null },
  {
    what: "a price of its own",
    charges: "",
    catalogRate: "200",
    reason: "B30_WS is at $189.00, not at the catalog's price",
  },
  {
    what: "a price for an item without one",
    charges: "",
    catalogRate: "",
    reason: "B30_WS is at $189.00, not at the catalog's price",
  },
  { what: "a discount", charges: "Discount: 10%\n", catalogRate: "189", reason: "it has a discount" },
  { what: "delivery", charges: "Shipping: $95.00\n", catalogRate: "189", reason: "it has a delivery charge" },
])("a quote with $what, as a list that has no place for more", ({ charges, catalogRate, reason }) => {
  // The stated total of $1.00 contradicts 2 × $189.00. The first two rows still expect no refusal,
  // so a wrong total alone is no reason.
  const quote = parseQuoteText(`Quote for Ann\n\n2 × B30_WS @ $189.00\n\n${charges}Total: $1.00`);
  // A catalogRate of null stands for an item that the catalog lacks, and an empty one for an item
  // without a price. The first is accepted, the second refused.
  const refusal = figuresRefusal(quote, () =>
    catalogRate === null ? null : { rate: catalogRate ? dec(catalogRate) : null },
  );
  expect(refusal).toBe(reason && `This quote can't be added to another: ${reason}. Review it as a new quote.`);
});
