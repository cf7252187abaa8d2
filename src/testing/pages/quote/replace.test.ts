/*
 * Plays a salesperson who replaces or combines quote lines mostly from the keyboard, and compares
 * what the page shows with the quote model behind it. Most tests build a quote state and hand it
 * to openComposer, which ties it to a page; keys then go to the page, and answer() is awaited
 * where the next step depends on the reply. Focus is checked as closely as the lines, because the
 * next key lands wherever it was left. The last test bypasses the model and pushes prepared states
 * straight into the panel to measure layout and accessibility.
 */
import { expect, test } from "vitest";
import { PRICE_LIST_RATES } from "../../service/quote/priceLists";
import { LARGE_TEXT, SMALLEST } from "../../shot";
import { atTradePrices, kitchen, quoting } from "../../states/quoteStates";
import { REPLACING, replacing } from "../../states/replaceStates";
import { statesOf } from "../../states/statesOf";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";
import { isInSight, spilling } from "../sight";
import { focused, openComposer, press } from "./composerPage";

const pages = onePageForTests();
const SEARCH = "Search the catalog for a replacement";

test("Tab goes round it in a few stops however long the quote is, and the arrows go through lines and results", async () => {
  // Two hundred lines make the point: if each line were a Tab stop, seven presses could not come
  // round to the search field again.
  const at = replacing(await quoting(200), 120, "b18");
  const { page, answer } = await openComposer(pages, at);
  const line = page.locator(".replace-lines :focus");
  expect(await isInSight(page.locator(".replace-lines :checked"))).toBe(true);
  const stops = [];
  while (stops.length < 7) {
    await press(page, "Tab");
    // Inside the list of lines the tick is recorded instead of the label, which shows that Tab
    // lands on the ticked line and not simply on the first one.
    stops.push((await line.count()) > 0 ? `ticked ${await line.isChecked()}` : await focused(page));
  }
  expect(stops.join(", ")).toBe(
    `B18_WS, Cancel, Replace line, ticked true, Quantity of B18_WS, B18_WS Take B18_WS off the replacement, ${SEARCH}`,
  );
  await press(page, "ArrowDown ArrowRight Enter Shift+Tab");
  await answer();
  await press(page, "Enter");
  await answer();
  expect([at.pane.replace?.picks.map(pick => pick.label), await focused(page)]).toEqual([["B18_WSx"], SEARCH]);
  await press(page, "Shift+Tab Shift+Tab Shift+Tab ArrowDown ArrowDown Space Shift+Tab");
  await answer();
  expect(await focused(page)).toBe("Combine 2 lines");
  expect(at.pane.replace?.lines[122]?.ticked).toBe(true);
});

test("what is typed faster than it is answered is picked and applied as typed", async () => {
  const at = replacing(await kitchen(), 2);
  const { page, answer } = await openComposer(pages, at);
  await page.keyboard.type("b15\ndb18\n");
  await press(page, "Control+Enter");
  await answer();
  expect(at.lines.slice(2)).toEqual(["3 B15_WS 134.00", "3 DB18_WS 164.00"]);
});

// "from" is the zero-based place of the button that opens the sheet. In the last case four Tabs
// lead from the search field past the result, Cancel and Replace to the ticked line; ArrowUp and
// Space add the line above it.
test.each([
  { what: "two Escapes", from: 1, keys: "Escape Escape", on: "W3030_WS Replace" },
  { what: "its line was replaced", from: 1, keys: "Control+Enter", on: "B18_WS, White" },
  { what: "Enter in a quantity", from: 0, keys: "Shift+Tab Shift+Tab 4 Enter", on: "B18_WS, White" },
  {
    what: "the last lines were combined",
    from: 2,
    keys: "Tab Tab Tab Tab ArrowUp Space Control+Enter",
    on: "B18_WS, White",
  },
])("after $what the focus is on $on…", async ({ from, keys, on }) => {
  const { page, answer } = await openComposer(pages, await kitchen());
  await page.getByRole("button", { name: "Replace or combine lines" }).nth(from).press("Enter");
  await answer();
  await page.keyboard.type("b18\n");
  await answer();
  await press(page, keys);
  await answer();
  expect(await focused(page)).toContain(on);
});

test("a held Enter picks nothing, and the focus stays where it is while Books prices", async () => {
  const at = await atTradePrices();
  const { page, answer, asked } = await openComposer(pages, at);
  await page.getByRole("button", { name: "Replace or combine lines" }).first().focus();
  await page.keyboard.down("Enter");
  await answer();
  // A second down without an up arrives as a key repeat. The sheet has opened by then, so a repeat
  // that counted would pick a result.
  await page.keyboard.down("Enter");
  await page.keyboard.up("Enter");
  expect(await asked()).toEqual(["openReplace"]);
  // Holding the rates keeps the pricing pending, so the "x" below is pressed while it runs and
  // must leave "b18" as it is.
  at.service.hold(PRICE_LIST_RATES);
  await page.keyboard.type("b18\n");
  await press(page, "Control+Enter");
  await answer();
  await press(page, "x");
  expect([await focused(page), await page.getByLabel(SEARCH).inputValue()]).toEqual([SEARCH, "b18"]);
});

test.each([
  { what: "light", colorScheme: "light", worn: {} },
  { what: "dark", colorScheme: "dark", worn: {} },
  { what: "large text", colorScheme: "light", worn: LARGE_TEXT },
] as const)("in $what each state fits the smallest window, and is accessible", async ({ colorScheme, worn }) => {
  const options = { viewport: SMALLEST, colorScheme, reducedMotion: "reduce" } as const;
  const { page, push } = await pages.open("panel", { ...(await REPLACING.opened()), ...worn }, options);
  // "long" is taken out here so that the loop skips it; the remaining states have to fit without
  // scrolling.
  const { long, ...short } = REPLACING;
  for (const [name, state] of await statesOf(short)) {
    await push({ ...state, ...worn });
    const overflow = await page.locator(".replace-sheet").evaluate(sheet => sheet.scrollHeight - sheet.clientHeight);
    expect([overflow, await spilling(page)], name).toEqual([0, []]);
    if (worn !== LARGE_TEXT) expect(await barriers(page), name).toEqual([]);
  }
});
