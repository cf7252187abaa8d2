/*
 * Drives the records panel in a real page and checks what it asks for, where the keyboard rests
 * and what is in sight. A test opens the page in one state, acts through locators and then reads
 * the intents, the requests that the page has sent, or the last report of its focus. Later states
 * are pushed into the page that is already open. Intents are compared as a whole and in order, so
 * an extra or repeated request fails a test just as a missing one does.
 */
import { describe, expect, test } from "vitest";
import { LARGE_TEXT, NORMAL, SMALLEST } from "../../shot";
import {
  companyShowing,
  demoShowing,
  deniedList,
  deniedRecord,
  firstSyncOf,
  longestShowing,
  quoteCustomerShowing,
  RECORD_MODES,
} from "../../states/recordStates";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";
import { isInSight, spilling } from "../sight";

const pages = onePageForTests();

test("a customer's controls ask for what they say, and what isn't there can't be copied", async () => {
  const { page, intents } = await pages.open("panel", demoShowing("customers", "copper"));
  await page.getByLabel("Inactive").click();
  await page.getByRole("option").click();
  // The buttons are clicked in document order, which is the order of the copyField intents below.
  // A copy button for something the customer lacks would add an intent and fail the comparison.
  for (const button of await page.locator(".contact-card, .addresses").getByRole("button").all()) await button.click();
  await page.getByRole("button", { name: "Copy customer details" }).click();
  expect(await intents()).toEqual([
    ["setIncludeInactive", true],
    ["selectCustomer", "203"],
    ["copyField", "Casey Rivera", "Contact"],
    ["copyField", "casey@demo.example", "Email"],
    ["copyField", "(217) 555-0133", "Phone"],
    ["copyField", expect.stringMatching(/^903 Demo Avenue\nSpringfield/), "Billing address"],
    ["copySelection"],
  ]);
});

test("a click on Inactive leaves the keyboard to the search, and Space leaves it on the box", async () => {
  const { page, lastReport } = await pages.open("panel", demoShowing("customers", "copper"));
  await page.getByLabel("Inactive").click();
  // The report follows the click with a delay, so it is polled instead of read once.
  await expect.poll(lastReport).toMatchObject({ search: true });
  // press focuses the box before it sends the key, as it would be for someone who came there by
  // Tab.
  await page.getByLabel("Inactive").press("Space");
  await expect.poll(lastReport).toMatchObject({ control: true });
});

// Each state is a function, so it is built only when its own case runs. Some return a promise and
// some don't, and the await in the test takes both.
test.each([
  { name: "Add to quote", state: () => demoShowing("items"), intent: "addSelectedToQuote" },
  { name: "Use for quote", state: () => demoShowing("customers"), intent: "addSelectedToQuote" },
  { name: "Copy link", state: () => companyShowing("quotes"), intent: "copyCreatedQuoteLink" },
])(
  "$name leaves the keyboard to the search after a click, and keeps it after a key",
  async ({ name, state, intent }) => {
    const { page, intents, lastReport } = await pages.open("panel", await state());
    await page.getByRole("button", { name }).click();
    await expect.poll(lastReport).toMatchObject({ search: true });
    await page.getByRole("button", { name }).press("Space");
    await expect.poll(lastReport).toMatchObject({ control: true });
    // One intent comes from the click and one from Space, neither with an argument.
    expect(await intents()).toEqual([[intent], [intent]]);
  },
);

test("a quote of the demo has no link to copy", async () => {
  const { page } = await pages.open("panel", demoShowing("quotes"));
  expect(await page.getByRole("button", { name: "Copy link" }).isDisabled()).toBe(true);
});

test("all of an invoice's controls are reached and pressed by keyboard", async () => {
  const { page, intents } = await pages.open("panel", await longestShowing("invoices"));
  await page.getByRole("button", { name: "Sync this mode" }).press("Enter");
  // A single ArrowDown is enough to change the filter to overdue, the second intent below.
  await page.getByLabel("Status").press("ArrowDown");
  // This Tab moves on to a stop that isn't pressed, because the loop tabs once more before its
  // first Enter.
  await page.keyboard.press("Tab");
  // Fifteen stops give the last fifteen of the seventeen intents, one for each Enter. A control
  // added to or taken from the tab order shifts the list.
  for (let stop = 0; stop < 15; stop += 1) {
    await page.keyboard.press("Tab");
    expect(await isInSight(page.locator(":focus"))).toBe(true);
    await page.keyboard.press("Enter");
  }
  expect(await intents()).toEqual([
    ["syncActiveMode"],
    ["setStatusFilter", "overdue"],
    ["openSelectedInZoho"],
    ["syncPayments"],
    ["editInvoicePayment", "9", null],
    ["editInvoicePayment", "2", "9"],
    ["openRefund", "9"],
    ["showSquareSales", "sales"],
    ["openSquareClaim"],
    ["copySelection"],
    ["copyIdentifier"],
    ["editSelected"],
    ["showPdf"],
    ["messageDocument", "9", "email"],
    ["messageDocument", "9", "text"],
    ["takeMoneyStep", "9", "payments"],
    ["refreshSelected"],
  ]);
});

test("the ways out of an empty list or a denied record are in sight in the smallest window", async () => {
  const { page, push, intents } = await pages.open("panel", firstSyncOf("invoices"), { viewport: SMALLEST });
  // While the first sync runs, the empty list offers no button.
  expect(await page.locator(".empty").getByRole("button").count()).toBe(0);
  // Each pair is a state and the name of the button that leads out of it. The states are shown in
  // turn in one page, so the intents below follow the order of this table.
  for (const [state, name] of [
    [demoShowing("items", "inv-002"), "Search Invoices for inv-002"],
    [demoShowing("quotes", "walnut", "draft"), "Show all statuses"],
    [await companyShowing("customers", "nobody"), "Sync customers"],
    [await deniedList("customers"), "Open connection settings"],
    [await deniedList("invoices"), "Open Settings"],
    [(await deniedRecord("customers")).denied, "Update connection access"],
  ] as const) {
    await push(state);
    // Looking only inside the list and the record keeps a button of the same name elsewhere in the
    // panel from being matched.
    const button = page.locator(":is(.scroller, .record)").getByRole("button", { name });
    expect(await isInSight(button)).toBe(true);
    await button.click();
  }
  expect(await intents()).toEqual([
    ["searchNumberIn", "invoices"],
    ["showAll"],
    ["syncActiveMode"],
    ["showSettings"],
    ["showSettings"],
    ["showSettings"],
  ]);
});

test.each([{ text: "ordinary" }, { text: "the largest", style: LARGE_TEXT }])(
  "with $text text a quote's buttons stand in one row of the pane, however wide that is",
  async ({ style }) => {
    // In the ordinary case style is undefined, and spreading undefined adds nothing to the state.
    const { page } = await pages.open("panel", { ...(await companyShowing("quotes", "accepted")), ...style });
    const buttons = page.locator(".detail-actions button");
    const heights: number[] = [];
    for (const width of [720, 820, 900, 940, 1200, 1400, 1420, 1600, 1920]) {
      await page.setViewportSize({ width, height: 700 });
      // Counts the different top edges among the buttons: 1 when they share a row, 2 or more as
      // soon as one wraps.
      heights.push(
        await buttons.evaluateAll(all => new Set(all.map(button => button.getBoundingClientRect().top)).size),
      );
    }
    // All nine widths must have given 1. A missing set of buttons would give 0 and fail too.
    expect(new Set(heights)).toEqual(new Set([1]));
  },
);

test.each([
  { what: "normal panel", viewport: NORMAL, lines: 5 },
  { what: "smallest panel", viewport: SMALLEST, lines: 3 },
  { what: "normal panel with the largest text", viewport: NORMAL, style: LARGE_TEXT, lines: 3 },
  { what: "smallest panel with the largest text", viewport: SMALLEST, style: LARGE_TEXT, lines: 1 },
])("$lines lines of a quote are in sight in the $what", async ({ viewport, style, lines }) => {
  const { page } = await pages.open("panel", { ...(await companyShowing("quotes")), ...style }, { viewport });
  const buttons = await page.locator(".detail-actions").boundingBox();
  // nth counts from zero, so for 5 lines this is the item at index 4, the last one that has to
  // fit.
  const line = await page
    .locator(".document-lines li")
    .nth(lines - 1)
    .boundingBox();
  // The bottom of that line may touch the top of the buttons but not pass it. If the quote has too
  // few lines, the value is null and the matcher rejects it.
  expect(line && line.y + line.height).toBeLessThanOrEqual(buttons?.y ?? 0);
});

test("in every mode the search field speaks of the selected row, whose record is read from its top", async () => {
  const { page, push } = await pages.open("panel", demoShowing("items"), { viewport: SMALLEST });
  for (const mode of RECORD_MODES) {
    // Scrolls before the next mode is pushed. A scroll position carried over from the mode before
    // would then hide the head of the new record and fail the last check of the loop.
    await page.keyboard.press("PageDown");
    await push(demoShowing(mode));
    const selected = page.getByRole("listbox").getByRole("option", { selected: true });
    const search = page.getByRole("combobox", { name: /^Search/, expanded: true });
    // The keyboard stays in the search field, so a screen reader learns of the selected row only
    // through this id.
    expect(await search.getAttribute("aria-activedescendant")).toBe(await selected.getAttribute("id"));
    expect(await search.getAttribute("aria-controls")).toBe(await page.getByRole("listbox").getAttribute("id"));
    expect(await isInSight(page.locator(".detail-head"))).toBe(true);
  }
});

describe.each([
  { viewport: { width: 940, height: 590 }, colorScheme: "light" },
  { viewport: SMALLEST, colorScheme: "dark" },
] as const)("at $viewport.width × $viewport.height, $colorScheme", options => {
  test("the longest texts leave the answer whole and in sight, and nothing spills over", async () => {
    const { page, push } = await pages.open("panel", demoShowing("items"), options);
    for (const mode of RECORD_MODES) {
      await push(await longestShowing(mode));
      // The answer is the tinted metric or, on a contact card, the phone number. One selector
      // serves all modes, but it must match a single element in each, or evaluate throws.
      const answer = page.locator(".metric.tinted strong, .contact-card .contact:has-text('Phone') strong");
      // The mode is passed as the message, since a failure inside the loop wouldn't tell which
      // mode it came from.
      expect(await isInSight(answer), mode).toBe(true);
      // Text wider than its box makes scrollWidth exceed clientWidth, which shows a cut that being
      // in sight alone wouldn't reveal.
      expect(await answer.evaluate(({ scrollWidth, clientWidth }) => scrollWidth <= clientWidth), mode).toBe(true);
      expect(await spilling(page), mode).toEqual([]);
    }
  });

  test.each([
    { what: "a customer", state: quoteCustomerShowing },
    { what: "a paid invoice", state: () => companyShowing("invoices", "INV-0028") },
    { what: "a denied invoice", state: async () => (await deniedRecord("invoices")).denied },
  ])("$what is accessible", async ({ state }) => {
    const { page } = await pages.open("panel", await state(), options);
    expect(await barriers(page)).toEqual([]);
  });
});
