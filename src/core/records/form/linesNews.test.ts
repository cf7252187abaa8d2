/*
 * Checks the sentence that `linesNews` returns for single edits to a quote with three lines. Each
 * case derives its edited form from the same opened form, which the edits leave as it is, so the
 * cases don't depend on each other.
 */
import { expect, test } from "vitest";
import { item } from "../../../testing/records/items";
import { recordOf } from "../../../testing/records/records";
import { dec } from "../../values/decimal";
import { linesNews } from "./linesNews";
import { RecordForm } from "./recordForm";

/**
 * Two lines have the same SKU, so a removed or moved line has to be recognized by its key.
 */
const lines = ["B30", "W3030", "B30"].map((sku, place) => {
  return { lineId: `${place}`, itemId: sku, sku, name: "Cabinet", quantity: 1, rate: 250 };
});
const form = RecordForm.of(recordOf("quote", { lines }), 2);
const keyAt = (place: number) => form.lines[place]?.key ?? "";
const SINK = item({ sku: "SB36", rate: dec("189") });

// With CAD as the catalog's currency, the item's rate isn't taken over, so the news has no price.
// A typed figure changes neither key nor item and therefore gives no news.
test.each<[what: string, edited: RecordForm, news: string]>([
  ["another item", RecordForm.changeItem(form, keyAt(1), SINK, "USD"), "Line 2 is now SB36, $189.00."],
  ["an item that needs a rate", RecordForm.changeItem(form, keyAt(1), SINK, "CAD"), "Line 2 is now SB36."],
  ["a new item", RecordForm.addItem(form, SINK, "USD"), "Added line 4, SB36, $189.00."],
  ["a new section", RecordForm.addSection(form, "header"), "Added line 4, section."],
  ["a line less", RecordForm.removeLine(form, keyAt(2)), "Removed line 3, B30. 2 lines left."],
  ["another order", RecordForm.moveLine(form, keyAt(1), -1), "Line 1 is now W3030, line 2 is B30."],
  ["a typed figure", RecordForm.typeLine(form, keyAt(1), "rate", "2"), ""],
])("%s is told", (_, edited, news) => expect(linesNews(form, edited)).toBe(news));
