/*
 * Pastes cabinet lists into a live panel and settles the doubtful rows from the keyboard. The
 * first test delays its requests at random, answers the questions in `STOPS` in order and compares
 * the draft quote with `ON_THE_QUOTE`, so the pasted text, the answers and the expected lines have
 * to change together. The second checks that the focused row stays visible in a small window, and
 * that two presses with the same time settle one row. Both wait for the focus before they press
 * keys, because a key goes to whatever has it.
 */
import { setTimeout as sleep } from "node:timers/promises";
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { Transport } from "../../../core/http/transport";
import { fetchTransport } from "../../computer/nodeNetwork";
import { onScreen } from "../../computer/seen";
import { company } from "../../service/company/company";
import { SMALLEST } from "../../shot";
import { LivePanel } from "../livePanel";
import { onePageForTests } from "../onePage";
import { isInSight } from "../sight";

const pages = onePageForTests();

const TWENTY_ROWS = `2 B30_WS
SB36
B18 x2
W3036 12
lazy susan 36
W3030 x 2
B20
W1830 and W2130
BBC42 left
base 12 x 2
W3612 over fridge
hood liner 30 stainless
toe kick 20 ft
soffit trim 96
W2730 x?
BF3 5
b15/b12 2 each
DB24 (2)
W0930
touch up kit`;

/** Questions that the salesperson reads, with the keys that answer them. */
const STOPS = [
  { line: 4, reads: "“12” may be the quantity", keys: "1 2 Enter" },
  { line: 4, reads: "Pick an item · White Shaker Wall Cabinet W3036", keys: "Enter" },
  { line: 7, reads: "Pick the nearest size", keys: "ArrowRight Enter" },
  { line: 12, reads: "Not in the catalog", keys: "Delete" },
  { line: 14, reads: "Search for the item", keys: "Enter w 3 0 1 5 Enter" },
  { line: 14, reads: "Pick an item · White Shaker Wall Cabinet W3015", keys: "Enter" },
  { line: 15, reads: "“x?” isn't accounted for", keys: "3 Enter" },
  { line: 15, reads: "Pick an item · White Shaker Wall Cabinet W2730", keys: "Enter" },
];

/**
 * Not one line per pasted row: the hood liner is deleted, “W1830 and W2130” becomes two lines, and
 * “b15/b12 2 each” adds its two B12 to those of “base 12 x 2”, which makes 4 B12_WS.
 */
const ON_THE_QUOTE = `2 B30_WS
1 SB36_WS
2 B18_WS
12 W3036_WS
1 LS36_WS
2 W3030_WS
1 B21_WS
1 W1830_WS
1 W2130_WS
1 BBC42-18_WS
4 B12_WS
1 W3612_WS
3 TK8_WS
1 W3015_WS
3 W2730_WS
5 BF3_WS
2 B15_WS
2 DB24_WS
1 W0930_WS
1 TOUCHUP KIT_WS`;

/**
 * Waits from 100 to just under 900 ms, differently for each request, so that answers may come in
 * another order than their requests.
 */
const slow: Transport = async request => {
  await sleep(100 + Math.random() * 800);
  return fetchTransport(request);
};

/** Waits until the review accepts keys, which it does a moment after it appears. */
const readable = (page: Page) => page.locator(".pasted-list:has(.list-row):not([data-unread])").waitFor();

test("twenty mixed rows are settled by twenty keys, while Zoho takes its time", async () => {
  const at = await LivePanel.open(pages, company(40), { transport: slow });
  const { app, page } = at;
  app.search.search("", "items");
  await expect.poll(() => app.catalog.hasCatalog).toBe(true);
  at.clipboard = TWENTY_ROWS;
  app.quoteActions.requestPasteList();
  const sheet = page.getByRole("dialog", { name: "Paste a cabinet list" });
  await sheet.getByLabel("Cabinet list", { exact: true }).and(page.locator(":focus")).waitFor();
  await page.keyboard.press("Control+Enter");
  await readable(page);
  // The answers take 18 presses. With Control+Enter before the loop and Enter after it, that makes
  // the twenty keys of the test's name.
  for (const { line, reads, keys } of STOPS) {
    const row = sheet.getByRole("listitem", { name: `Line ${line}`, exact: true });
    // The row must have the focus and show the expected question, or the keys could answer the row
    // before it.
    await row.and(page.locator(":focus-within")).getByRole("paragraph").getByText(reads).waitFor();
    await onScreen(page);
    for (const key of keys.split(" ")) await page.keyboard.press(key);
  }
  await sheet
    .getByRole("button", { name: /^Add \d+ items/, disabled: false })
    .and(page.locator(":focus"))
    .waitFor();
  await onScreen(page);
  await page.keyboard.press("Enter");
  await sheet.waitFor({ state: "detached" });
  expect(app.quote.draft.lines.map(({ sku, quantity }) => `${quantity} ${sku}`).join("\n")).toBe(ON_THE_QUOTE);
});

test("the line with the keyboard stays in sight, and two quick presses settle only what was on the screen", async () => {
  const at = await LivePanel.open(pages, company(40));
  const { app, page } = at;
  await page.locator(".result[aria-selected=true]").waitFor();
  // Twenty rows, with the three unusual ones at places 9 to 11, so that there are rows above and
  // below them when the window shrinks.
  at.clipboard = [...Array(8).fill("2 B30"), "W3036 12", "W3030 15", "W2730 x?", ...Array(9).fill("SB36")].join("\n");
  app.quoteActions.requestPasteList();
  await page.locator("dialog textarea:focus").waitFor();
  await page.keyboard.press("Control+Enter");
  const row = page.locator(".list-row.open:focus-within");
  await row.waitFor();
  await readable(page);
  await page.setViewportSize(SMALLEST); // Leaves less room for the lines, like a longer message above them.
  await expect.poll(() => isInSight(row)).toBe(true);

  const open = page.locator(".list-row.open");
  const before = await open.count();
  // Both events are dispatched in one script run and carry the same time, so no frame can come
  // between them.
  await page.evaluate(() => {
    // Both keys were pressed before the page could draw anything.
    const timeStamp = performance.now();
    for (const _ of "12") {
      const press = new KeyboardEvent("keydown", { key: "Enter", bubbles: true, cancelable: true });
      Object.defineProperty(press, "timeStamp", { value: timeStamp });
      document.activeElement?.dispatchEvent(press);
    }
  });
  // One row is settled, not two. The next Enter comes after `onScreen`, and settles another.
  await expect.poll(() => open.count()).toBe(before - 1);
  await onScreen(page);
  await page.keyboard.press("Enter");
  await expect.poll(() => open.count()).toBe(before - 2);
});
