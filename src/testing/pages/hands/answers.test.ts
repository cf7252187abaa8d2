import { expect, test } from "vitest";
import { NEW_CUSTOMERS } from "../../states/newCustomerStates";
import { itemsShowing, panelShowing } from "../../states/panelStates";
import { inheriting, QUOTES } from "../../states/quoteStates";
import { onePageForTests } from "../onePage";
import { focused, openComposer, press } from "../quote/composerPage";
import { isSeen } from "../sight";
import { listen } from "./listening";

const pages = onePageForTests();

test.each([
  { from: "the search", name: "Search items" },
  { from: "a line's quantity", name: "Quantity of B09_WS" },
])("whoever is asked at $from hears the answer, takes it with two keys, and is back", async ({ name }) => {
  const at = await inheriting();
  await at.add("B30_WS");
  const { page, answer, asked } = await openComposer(pages, at);
  const heard = await listen(page);
  const field = page.getByLabel(name, { exact: true });
  await field.focus();
  const place = await focused(page);
  await press(page, "Control+Enter");
  await answer();
  await press(page, "Enter");
  expect([await focused(page), (await asked()).includes("takeOffInherited")]).toEqual([place, false]);
  await expect
    .poll(async () => (await heard()).join())
    .toMatch(/Create again if that's right\. Press F6 for Take them off\./);
  await press(page, "F6 Enter");
  await answer();
  await at.atRest();
  await answer();
  expect([at.lines.length, await focused(page)]).toEqual([1, place]);
});

test("F6 leads to the newest of several notices first, then to the others, and back", async () => {
  const left = { key: "1", text: "The quote for Ann wasn't created.", canOpen: true };
  const { page, push } = await pages.open("panel", panelShowing({ leftWork: [left] }));
  const before = await focused(page);
  await push(panelShowing({ leftWork: [left], squareWarning: "Square sales aren't being recorded." }));
  const handOff = { id: 1, title: "ChatGPT sent a quote", detail: "2 lines", note: null, canAdd: true };
  await push(panelShowing({ leftWork: [left], squareWarning: "Square sales aren't being recorded.", handOff }));
  const stops = [];
  for (const _ of [1, 2, 3, 4]) {
    await press(page, "F6");
    stops.push(await focused(page));
  }
  expect(stops).toEqual(["Review as new quote", "Review", "Open it", before]);
});

test("a new customer's way out is heard too, and an Enter that comes late for it takes none of the next", async () => {
  const { page, push, intents } = await pages.open("panel", await QUOTES.ready());
  const heard = await listen(page);
  await push(await NEW_CUSTOMERS.namesake());
  await expect.poll(async () => (await heard()).join()).toContain("Press F6 for Find in Customers.");
  await press(page, "F6");
  expect(await focused(page)).toBe("Find in Customers");
  await push(await NEW_CUSTOMERS.known());
  await press(page, "Enter");
  expect(await intents()).toEqual([]);
});

test("the newest of what waits is shown first, but never in place of what somebody is about to answer", async () => {
  const work = (key: string) => ({ key, text: `Checkout of ${key}: Register is busy.`, canOpen: true });
  const { page, push } = await pages.open("panel", panelShowing({ leftWork: [work("QT-1")] }));
  const banner = page.locator(".left-work");
  const shows = (key: string) => banner.getByText(work(key).text).waitFor();
  await push(panelShowing({ leftWork: [work("QT-2"), work("QT-1")] }));
  await shows("QT-2");
  await banner.getByRole("button", { name: "Drop it" }).hover();
  await push(panelShowing({ leftWork: [work("QT-3"), work("QT-2"), work("QT-1")] }));
  await banner.getByRole("button", { name: "2 of 3" }).waitFor();
  await shows("QT-2");
  await page.mouse.move(5, 5);
  await shows("QT-3");
});

test("a notice neither moves nor covers the filter that has the keyboard, and shows once that has gone on", async () => {
  const items = itemsShowing("B30_WS");
  const { page, push } = await pages.open("panel", items);
  const filter = page.getByRole("combobox", { name: "Category" });
  await filter.focus();
  const before = await filter.boundingBox();
  await push({ ...items, squareWarning: "Square sales aren't being recorded." });
  expect([await filter.boundingBox(), await isSeen(filter)]).toEqual([before, true]);
  await page.getByRole("combobox", { name: "Search items" }).focus();
  await expect.poll(() => isSeen(page.getByText("Square sales aren't being recorded.").first())).toBe(true);
});
