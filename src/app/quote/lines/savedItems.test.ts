import { expect, test } from "vitest";
import { lineID, Quoting, type ShopSKU } from "../../../testing/people/quoting";
import { PRICE_LIST_IDS } from "../../../testing/service/zoho/zohoBooks";

/** Hides the quote and changes an item's SKU in the item editor. */
async function rename(at: Quoting, sku: ShopSKU, next: string): Promise<void> {
  const { app, send } = at;
  const { item } = app.editors.current;
  app.quote.hide();
  app.search.search("", "items");
  send.selectItem(lineID(sku));
  send.editSelected();
  await expect.poll(() => item.isLoading).toBe(false);
  send.updateItemEdit("sku", next);
  send.saveEdit();
  await expect.poll(() => item.result).not.toBeNull();
  send.closeEdit();
  app.quoteActions.showQuoteComposer();
  await at.atRest();
}

test("an item has its price of the list right after its SKU was changed", async () => {
  const at = await Quoting.with("B30_WS");
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  await at.atRest();
  await rename(at, "W3030_WS", "W3036_WS");
  await at.add("W3030_WS");
  expect(at.lines).toEqual(["1 B30_WS 90.00", "1 W3036_WS 45.00"]);
});

test("a line stays linked to its item, whichever item gets the old SKU", async () => {
  const at = await Quoting.with("B30_WS");
  const [before] = at.quote.draft.lines;
  await rename(at, "B30_WS", "B33_WS");
  await at.sync();
  await rename(at, "W3030_WS", "B30_WS");
  await at.sync();
  expect(before?.booksItemID).toBeTruthy();
  expect(at.quote.draft.lines).toEqual([before]);
});
