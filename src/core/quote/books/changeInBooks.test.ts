/*
 * Checks that changeInBooks names the differences between a quote and its record in Books, and
 * stays silent where both count as equal. A row in the format of Books is loaded as composer
 * state, then compared with a record read from the same row, with or without changed fields. The
 * last test also sends each quote through its picture text and back before comparing.
 */
import { expect, test } from "vitest";
import { company } from "../../../testing/service/company/company";
import { Documents, zohoDocument } from "../../../testing/service/zoho/zohoDocuments";
import { documentRecord } from "../../documents/documentReader";
import { type PictureQuote, pictureQuote } from "../../quotePicture/pictureQuote";
import { emptySheet } from "../../quotePicture/quoteSheet";
import type { JSONObject } from "../../values/json";
import type { QuoteChoices } from "../choices/followingChoices";
import type { QuoteUndoState } from "../quoteUndoState";
import { parseQuoteText } from "../textImport/parseQuoteText";
import { numberFor } from "./automaticNumber";
import { booksEstimateImport } from "./booksEstimateImport";
import { changeInBooks } from "./changeInBooks";
import { matchImportedQuote } from "./matchImportedQuote";
import { takenOverQuote } from "./takenOverQuote";

const NO_CHOICES: QuoteChoices = {
  ...{ taxes: [], taxExemptions: [], locations: [] },
  ...{ defaultTaxID: null, defaultLocationID: null },
};

/**
 * The rate has a fraction of a cent, so the order of rounding shows: 2 × 10.01 gives the 20.02 of
 * `item_total`, but 2 × 10.005 gives 20.01, which with the hinge makes the 25.01 of QUOTE.
 */
const SHELF = {
  item_id: "7",
  name: "Shelf",
  sku: "SH12",
  description: "White, 12 in deep",
  quantity: 2,
  rate: "10.005",
  item_total: "20.02",
};
/**
 * Has neither `item_id` nor `sku`. splitCustomDescription takes H1 from the first row of the
 * description, and isSameLine can then recognize the line by name and SKU.
 */
const HINGE = { name: "Hinge", description: "SKU: H1\nSoft close", quantity: 1, rate: 5, item_total: 5 };
const QUOTE = zohoDocument("quotes", "501", { customer_name: "Ann Plain", total: 25.01, line_items: [SHELF, HINGE] });

/** Composer state after the quote was loaded from Books. */
function loaded(row: JSONObject): QuoteUndoState {
  const { draft, total, id } = booksEstimateImport(row);
  const number = String(row.estimate_number);
  // Keeps the total that the import returned. A record with that same total counts as unchanged,
  // even if the draft's own calculation rounds to another cent.
  const estimate = { id, number, status: "sent", total, crmDealID: null, isLoaded: true } as const;
  const filledInNumber = numberFor(draft, { number, total });
  return takenOverQuote({ draft, sheet: emptySheet({ number }), filledInNumber, estimate }, NO_CHOICES);
}

/** Composer state after a user without a catalog imported the quote's picture. */
function returned({ draft, createdEstimate }: QuoteUndoState, { text, sheet, filledInNumber }: PictureQuote) {
  const unknown = { currencyCode: "USD", items: new Map(), booksItemID: () => null, customers: [] };
  const { booksQuote } = draft;
  // Without a total, the shortcut for "as created" can't apply, so otherTotal has to decide
  // whether the amounts agree.
  const estimate = createdEstimate && { ...createdEstimate, total: null };
  const back = { ...matchImportedQuote(parseQuoteText(text), unknown), booksQuote };
  return takenOverQuote({ draft: back, sheet, filledInNumber, ...(estimate && { estimate }) }, NO_CHOICES);
}

// Rows without `says` expect an empty text. Another order and a heading belong there, because
// areSold matches lines in any order and skips those with a category.
test.each<{ what: string; now: JSONObject; says?: string; isListed?: true }>([
  { what: "nothing", now: {} },
  { what: "another total", now: { total: 972.2 }, says: "comes to $972.20" },
  { what: "another number", now: { estimate_number: "QT-9" }, says: "has the number QT-9" },
  { what: "another name", now: { customer_name: "Ann Reyes" }, says: "is for Ann Reyes" },
  { what: "the same name, written otherwise", now: { customer_name: "ANN  Plain" } },
  {
    what: "two of them",
    now: { customer_name: "Ann Reyes", total: 972.2 },
    says: "is for Ann Reyes and comes to $972.20",
  },
  { what: "one line less", now: { line_items: [SHELF] }, says: "has other lines" },
  { what: "another order", now: { line_items: [HINGE, SHELF] } },
  {
    what: "another item",
    now: { line_items: [{ ...SHELF, item_id: "8", sku: "SH15" }, HINGE] },
    says: "has other lines",
  },
  { what: "another quantity", now: { line_items: [{ ...SHELF, quantity: 3 }, HINGE] }, says: "has other lines" },
  { what: "another rate", now: { line_items: [SHELF, { ...HINGE, rate: 6 }] }, says: "has other lines" },
  {
    what: "another description",
    now: { line_items: [{ ...SHELF, description: "Gray, 12 in deep" }, HINGE] },
    says: "has other lines",
  },
  { what: "a heading", now: { line_items: [{ line_item_category: "header", name: "Bath" }, SHELF, HINGE] } },
  { what: "no lines, as the list has it,", now: { line_items: [] }, isListed: true },
])("$what in Books is said as '$says'", ({ now, says, isListed }) => {
  // No earlier version is passed, so the record is compared with itself in areAsWritten, and the
  // line cases depend on areSold alone. For `isListed` the record is not read as a detail, and its
  // empty lines are no difference.
  const said = changeInBooks(loaded(QUOTE), documentRecord({ ...QUOTE, ...now }, "quotes", 0, !isListed));
  expect(said).toBe(
    says ? `Quote QT-501 ${says} in Zoho Books by now. To have it here as it is there, load it from Quotes.` : "",
  );
});

test("every quote that is loaded reads as it does in Books, and so does its picture when that comes back", () => {
  const quotes = company().of(Documents).all("quotes");
  const changes = quotes.flatMap(row => {
    const [record, quote] = [documentRecord(row, "quotes", 0, true), loaded(row)];
    const picture = pictureQuote(quote.draft, quote.sheet, record.number, "USD");
    return [quote, returned(quote, picture)].map(each => changeInBooks(each, record));
  });
  // The set must hold exactly the empty text. A company without quotes would leave it empty and
  // fail, so the test can't pass without comparing anything.
  expect([quotes.length * 2, new Set(changes)]).toEqual([changes.length, new Set([""])]);
});
