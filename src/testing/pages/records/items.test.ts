/*
 * Checks the item panel from the outside: which intents its controls send, what stays in sight,
 * what is announced, and where typed keys go. There is no application behind the page, so a click
 * changes nothing until the test pushes the state that would follow. Besides the intents, the page
 * gives reports on whether the search field, a menu or the arrow keys are in use, and the keyboard
 * tests read the last one. Layout is measured with long, missing and failing data at several
 * window sizes.
 */
import { describe, expect, test } from "vitest";
import { item } from "../../records/items";
import { LARGE_TEXT, SMALLEST } from "../../shot";
import { hiddenItem, itemsShowing, longItem, manyMatches, noItems, unrefreshedItem } from "../../states/panelStates";
import { deniedRecord } from "../../states/recordStates";
import { onePageForTests } from "../onePage";
import type { OpenPage } from "../pages";
import { isInSight, spilling } from "../sight";

const pages = onePageForTests();

const openItem = (sku = "B30_WS") => pages.open("panel", itemsShowing(sku));

test("the controls ask for what they say", async () => {
  const panel = await openItem();
  const { page } = panel;
  await page.getByLabel("Category").selectOption("Wall");
  await page.getByLabel("Assembly").selectOption("All items");
  await page.getByRole("option", { name: "SB30_WS" }).click();
  await page.getByRole("radio", { name: "Accounting" }).click();
  for (const name of ["Copy SKU", "Copy item details"]) await page.getByRole("button", { name }).click();
  await page.getByRole("button", { name: "Copy description" }).click();
  // Two different states offer the same button, one without items and one whose item is hidden,
  // which is why showAll is expected twice.
  for (const state of [noItems, hiddenItem(item({ id: "901", sku: "LEG", name: "Leg for B30_WS" }))]) {
    await panel.push(state);
    await page.getByRole("button", { name: "Show all items" }).click();
  }
  expect(await panel.intents()).toEqual([
    ["setCatalogCategory", "wall"],
    ["setCatalogAssembly", "all"],
    ["selectItem", "104"],
    ["setStockBasis", "accounting"],
    ["copySKU"],
    ["copyAll"],
    ["copyDescription"],
    ["showAll"],
    ["showAll"],
  ]);
});

test("a live item is opened, read again and synced, and what went wrong is in sight under the figures", async () => {
  const panel = await pages.open("panel", unrefreshedItem, { viewport: { width: 720, height: 460 } });
  const { page } = panel;
  const [problem, figures] = [
    await page.locator(".detail-problem").boundingBox(),
    await page.locator(".metrics").boundingBox(),
  ];
  expect(await isInSight(page.locator(".detail-problem"))).toBe(true);
  // The top of the message has to lie below the bottom edge of the figures, so it can't cover
  // them.
  expect(problem?.y).toBeGreaterThan((figures?.y ?? 0) + (figures?.height ?? 0));
  for (const name of ["Open in Zoho", "Refresh", "Sync catalog"]) await page.getByRole("button", { name }).click();
  expect(await panel.intents()).toEqual([["openSelectedInZoho"], ["refreshSelected"], ["syncActiveMode"]]);
});

test.each([
  { what: "item", state: async () => unrefreshedItem },
  { what: "invoice", state: async () => (await deniedRecord("invoices")).denied },
])("with large text in the smallest panel the figures of an $what show above what went wrong", async ({ state }) => {
  const { page } = await pages.open("panel", { ...(await state()), ...LARGE_TEXT }, { viewport: SMALLEST });
  const problem = await page.locator(".detail-problem").boundingBox();
  for (const figure of await page.locator(".metric strong").all()) {
    const box = await figure.boundingBox();
    // The bottom of each figure may touch the top of the message but not pass it, so what scrolls
    // out of a small panel first is the message.
    expect(box && box.y + box.height).toBeLessThanOrEqual(problem?.y ?? 0);
  }
});

test("whoever listens hears that nothing is found, and what another stock basis gives", async () => {
  const { page, push } = await openItem();
  // It is enough that the status is attached: a text for screen readers doesn't have to be
  // visible.
  const hears = (text: string) => page.getByRole("status").filter({ hasText: text }).waitFor({ state: "attached" });
  await push(noItems);
  await hears("No matching items. Try a shorter SKU or another word.");
  await push(itemsShowing("B30_WS"));
  await page.getByRole("radio", { name: "Accounting" }).press("Enter");
  // Pushing the new basis stands for the application's answer to the choice; the announcement is
  // expected after it.
  await push(itemsShowing("B30_WS", { detail: { basis: "accounting", available: "16" } }));
  await hears("Available for sale: 16");
});

test("what isn't there can't be copied", async () => {
  // The description still shows the word "None.", so the button has to go by the flag and not by
  // whether there is text.
  const detail = { sku: "", skuEmpty: true, description: "None.", descriptionEmpty: true };
  const { page } = await pages.open("panel", itemsShowing("B30_WS", { detail }));
  expect(await page.getByRole("button", { name: "Copy SKU" }).isDisabled()).toBe(true);
  expect(await page.getByRole("button", { name: "Copy description" }).isDisabled()).toBe(true);
  expect(await page.getByRole("img", { name: "No photo for 30″ White Shaker Base Cabinet" }).count()).toBe(1);
});

/**
 * These match the beginning of the name, so whatever follows in the name doesn't matter.
 */
const COPY_SKU = "role=button[name=/^Copy SKU/]";
const OTHER_ROW = "role=option[name=/^SB30/]";

test.each([
  { what: "a row", clicks: [OTHER_ROW], text: "w9" },
  { what: "an empty place", clicks: [".items-list .section-label"], text: "b30w9" },
  { what: "a button", clicks: [COPY_SKU], text: "w9" },
  { what: "a button and a row", clicks: [COPY_SKU, OTHER_ROW], text: "w9" },
  { what: "a choice", clicks: ["role=radio[name=Physical]"], text: "w9" },
  { what: "a text that can be copied", clicks: [".written"], text: "w9" },
])("after a click on $what one types on in the search field", async ({ clicks, text }) => {
  const { page } = await openItem();
  await page.keyboard.type("b30");
  for (const place of clicks) await page.click(place);
  await page.keyboard.type("w9");
  expect(await page.locator(".search-field").inputValue()).toBe(text);
});

test.each([
  { key: "Backspace", text: "" },
  { key: "-", text: "-" },
  { key: "Control+v", text: "w9" },
])("$key on a button changes the text of the search field", async ({ key, text }) => {
  const { page } = await openItem();
  await page.keyboard.type("w9");
  // This cuts "w9" to the clipboard and then types "b3". From the button, Backspace therefore
  // clears both characters, "-" replaces them and Control+V puts "w9" in their place.
  for (const cut of ["Control+a", "Control+x", "b", "3"]) await page.keyboard.press(cut);
  await page.click(COPY_SKU);
  await page.keyboard.press(key);
  expect(await page.locator(".search-field").inputValue()).toBe(text);
});

test("a space, or a letter with another key, begins no search", async () => {
  const panel = await openItem();
  // Space belongs to the button, and a letter with Control, Alt or Meta is a shortcut. None of
  // them may take the focus to the search field.
  for (const key of ["Space", "Control+c", "Alt+c", "Meta+c"]) await panel.page.locator(COPY_SKU).press(key);
  expect(await panel.lastReport()).toMatchObject({ search: false });
});

describe("the arrow keys", () => {
  // Reads from the last report whether the page keeps the arrow keys for the control in focus.
  const hasArrows = async ({ lastReport }: OpenPage) => ((await lastReport()) as { arrows: boolean }).arrows;

  test("belong to a menu while it has the focus, and to the list after a choice in it", async () => {
    const panel = await openItem();
    const category = panel.page.getByLabel("Category");
    // The focused menu changes its value without opening, which sends the first of the two
    // intents.
    await category.press("ArrowDown");
    expect(await hasArrows(panel)).toBe(true);
    await category.click();
    await panel.page.keyboard.press("Escape");
    // The report comes after the menu has closed, so it is polled. Leaving without a choice gives
    // the focus back to the search field and sends no intent.
    await expect.poll(panel.lastReport).toMatchObject({ menu: false, search: true });
    await category.click();
    expect(await panel.lastReport()).toMatchObject({ menu: true });
    for (const key of ["ArrowDown", "Enter"]) await panel.page.keyboard.press(key);
    await expect.poll(panel.lastReport).toMatchObject({ menu: false, search: true, arrows: false });
    // No new state is pushed after the first choice, and the second one ends on "base" again. The
    // Escape in between adds nothing.
    expect(await panel.intents()).toEqual([
      ["setCatalogCategory", "base"],
      ["setCatalogCategory", "base"],
    ]);
  });

  test("belong to choices that were reached by keyboard", async () => {
    const panel = await openItem();
    await panel.page.getByRole("radio", { name: "Accounting" }).click();
    // After a click with the mouse the arrows still move through the list; reaching a choice with
    // Shift+Tab hands them to it.
    expect(await hasArrows(panel)).toBe(false);
    await panel.page.keyboard.press("Shift+Tab");
    expect(await hasArrows(panel)).toBe(true);
  });
});

test("the filter keys step the filters that the mode has", async () => {
  // This mode has a primary filter but no secondary one, so Control+Shift with a bracket must do
  // nothing until the next push.
  const filterCycle = { primary: true, secondary: false };
  const panel = await pages.open("panel", itemsShowing("B30_WS", { panel: { filterCycle } }));
  const press = async (...keys: string[]) => {
    for (const key of keys) await panel.page.keyboard.press(key);
  };
  await press("Control+BracketRight", "Control+BracketLeft");
  // None of these may step a filter: a bracket alone is text, the second asks for the filter that
  // is missing, and the others carry Alt or Meta.
  await press("BracketLeft", "Control+Shift+BracketLeft", "Control+Alt+BracketRight", "Control+Meta+BracketRight");
  await panel.push(itemsShowing("B30_WS"));
  await press("Control+Shift+BracketRight");
  // The lone bracket is typed into the search field and sends setQuery, which is left out here.
  // The first argument of the rest tells the secondary filter from the primary.
  expect((await panel.intents()).filter(([name]) => name !== "setQuery")).toEqual([
    ["cycleSearchFilter", false, 1],
    ["cycleSearchFilter", false, -1],
    ["cycleSearchFilter", true, 1],
  ]);
});

test("the selected row stays in sight, and is what the search field speaks of", async () => {
  const panel = await pages.open("panel", manyMatches(0));
  const selected = panel.page.getByRole("listbox").getByRole("option", { selected: true });
  for (const state of [manyMatches(60), manyMatches(99), manyMatches(99, 90)]) {
    await panel.push(state);
    expect(await isInSight(selected)).toBe(true);
    // The focus stays in the search field, so aria-activedescendant has to name the selected row
    // for a screen reader to follow it.
    expect(await selected.getAttribute("id")).toBe(
      await panel.page.locator(".search-field").getAttribute("aria-activedescendant"),
    );
  }
});

test("another item is read from its top, the same one from where it was", async () => {
  const panel = await openItem("B30_WSx");
  const top = () => panel.page.locator(".detail").evaluate(detail => detail.scrollTop);
  await panel.page.keyboard.press("PageDown");
  // Scrolling takes a moment, so the position is polled before it is used as the starting point.
  await expect.poll(top).toBeGreaterThan(100);
  // The same item with a new stock figure is an update, and the reader keeps their place. Another
  // SKU is a new text and begins at 0.
  await panel.push(itemsShowing("B30_WSx", { detail: { available: "23" } }));
  expect(await top()).toBeGreaterThan(100);
  await panel.push(itemsShowing("B30_WS"));
  expect(await top()).toBe(0);
});

describe.each([
  { width: 940, height: 590 },
  { width: 720, height: 460 },
])("at $width × $height", viewport => {
  test("price and stock stand at the same place for every item", async () => {
    const { page, push } = await pages.open("panel", itemsShowing("B30_WS"), { viewport });
    // Takes the top left corner of each figure. Comparing the whole list also catches a figure
    // that is missing or added.
    const places = () =>
      page.locator(".metric strong").evaluateAll(figures =>
        figures.map(figure => {
          const { x, y } = figure.getBoundingClientRect();
          return [x, y];
        }),
      );
    const first = await places();
    for (const sku of ["B30_WSx", "W0936_WS", "TOUCHUP KIT_WS"]) {
      await push(itemsShowing(sku));
      expect(await places()).toEqual(first);
    }
  });

  test("the longest texts leave the figures in sight, and nothing spills over", async () => {
    const { page } = await pages.open("panel", longItem, { viewport });
    // The head and the figures must be visible as they are, without scrolling, however long the
    // other texts get.
    for (const part of await page.locator(".item-head, .metrics").all()) expect(await isInSight(part)).toBe(true);
    expect(await spilling(page)).toEqual([]);
  });
});
