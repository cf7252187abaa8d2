/*
 * Uses the sheets of past sales, Shopify orders and sales history, mostly by keyboard. A helper
 * opens a sheet on an in-memory company and links page and app, so a test can press keys and then
 * compare the app's filter with what the fields show. The last tests take prepared states instead
 * and check them for accessibility and width in the smallest window with large text.
 */
import { expect, test } from "vitest";
import { seen } from "../../computer/seen";
import { officeModelAt } from "../../people/office";
import { pastSales } from "../../people/pastSales";
import { company } from "../../service/company/company";
import { MemoryService } from "../../service/memoryService";
import { LARGE_TEXT, SMALLEST } from "../../shot";
import { HISTORY_STATES, SHOPIFY_STATES } from "../../states/pastSaleStates";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";
import { openComposer, press } from "../quote/composerPage";
import { spilling } from "../sight";

const pages = onePageForTests();

/**
 * The name picks the prepared sales and the intent opens the matching sheet, so both have to speak
 * of the same list.
 */
async function openList(name: Parameters<typeof pastSales>[1], intent: "showShopifyOrders" | "showSalesHistory") {
  const at = pastSales(officeModelAt(new MemoryService(company())), name);
  await at.act(send => send[intent]());
  const opened = await openComposer(pages, at);
  const { page, answer } = opened;
  return {
    ...opened,
    ...{ app: at.app, act: at.act },
    // Goes back and forth twice: the page's press reaches the app, an empty act gives the app its
    // turn, and the second answer brings the result to the page. Inside, press is the imported
    // function, as a method's name isn't in scope in its own body.
    async press(keys: string) {
      await press(page, keys);
      await answer();
      await at.act(() => {});
      await answer();
    },
    focused: () => page.locator(":focus").innerText(),
  };
}

test("the sheet keeps the keyboard when the button for more goes", async () => {
  const { page, press, app } = await openList("shopifyOrders", "showShopifyOrders");
  const more = page.getByRole("button", { name: "More orders" });
  await more.focus();
  await press("Enter");
  await press("Enter");
  expect(await more.count()).toBe(0);
  // Escape is sent to whatever has the focus. It closes the sheet only if the focus stayed inside
  // when the button went.
  await press("Escape");
  expect(app.shopifyOrders.list.isOpen).toBe(false);
});

test("a past sale is typed for, found and opened by keyboard alone", async () => {
  const { page, press, focused, app } = await openList("salesHistory", "showSalesHistory");
  // Nothing is clicked before typing, so the sheet has to open with the focus in its search field.
  await page.keyboard.type("Wendy");
  await press("Tab Enter");
  expect(app.salesHistory.filter.text).toBe("Wendy");
  await press("Tab Tab");
  await page.keyboard.type("1/1/2026");
  await press("Enter");
  // The typed 1/1/2026 is kept as 2026-01-01, and the name searched for earlier must survive the
  // new day.
  expect(app.salesHistory.filter).toEqual({ text: "Wendy", kind: null, from: "2026-01-01", to: "" });
  await press("ArrowDown ArrowDown");
  // The focused row begins with the document's number, which is compared with what Enter opens.
  const title = (await focused()).split(" ")[0];
  await press("Enter");
  expect([app.activeDocument?.selected?.number, await page.locator("dialog").count()]).toEqual([title, 0]);
});

test("whoever comes back to a search types over it, but goes on in it after a look at another window", async () => {
  const { page, press, act, answer } = await openList("salesHistory", "showSalesHistory");
  await page.keyboard.type("nate");
  await press("Enter");
  await press("Escape");
  await page.getByRole("dialog").waitFor({ state: "detached" });
  await act(send => send.showSalesHistory());
  await answer();
  // The old "nate" has to be selected on return, so that these letters replace it.
  await page.keyboard.type("oli");
  await page.locator(":focus").evaluate(field => {
    // Chromium's events when the window loses the focus and gets it back.
    for (const type of ["focusout", "focusin"]) field.dispatchEvent(new FocusEvent(type, { bubbles: true }));
  });
  // If the returning focus selected the text again, "via" would replace "oli" instead of
  // completing it.
  await page.keyboard.type("via");
  expect(await page.locator(":focus").inputValue()).toBe("olivia");
});

test("the list shows the days that stand in its fields", async () => {
  const { page, press, app } = await openList("salesHistory", "showSalesHistory");
  const from = page.getByRole("textbox", { name: "From" });
  // Types a day into the emptied field, leaves it with the given key, and returns the day in the
  // filter beside the text in the field.
  const day = async (typed: string, key = "Tab") => {
    await from.fill("");
    await from.focus();
    await page.keyboard.type(typed);
    await press(key);
    return [app.salesHistory.filter.from, await from.inputValue()];
  };
  const unclear = seen(page, "Type a day, such as 9/1/2026.");
  expect(await day("9/1/2026", "Enter")).toEqual(["2026-09-01", "09/01/2026"]);
  expect(await day("10/2/25")).toEqual(["2025-10-02", "10/02/2025"]);
  // An unfinished day filters nothing, but the text stays in the field with one hint, so that it
  // can be completed.
  expect([await day("9/"), await unclear.count()]).toEqual([["", "9/"], 1]);
  await page.getByPlaceholder("Customer or document number").fill("Wendy");
  await press("Enter");
  await page.getByRole("button", { name: "Clear" }).click();
  // The filter had no day even before Clear was pressed, so the unfinished "9/" goes only if Clear
  // empties the field as well.
  expect([await from.inputValue(), await unclear.count()]).toEqual(["", 0]);
  await page.locator("input[type=date]").first().focus(); // A click on the calendar button moves the focus here.
  await page.keyboard.type("11/20/2026");
  await expect.poll(() => from.inputValue()).toBe("11/20/2026");
});

test.each([
  { sheet: "the history", state: HISTORY_STATES.long },
  { sheet: "a filter with a problem", state: HISTORY_STATES.problem },
  { sheet: "the orders", state: SHOPIFY_STATES.long },
  { sheet: "an order", state: SHOPIFY_STATES.longOrder },
])("$sheet can be used by everybody, and keeps to its width", async ({ state }) => {
  // The large text is spread last, so it wins over whatever the state says about size.
  const { page } = await pages.open("panel", { ...(await state()), ...LARGE_TEXT }, { viewport: SMALLEST });
  expect([await barriers(page), await spilling(page)]).toEqual([[], []]);
});
