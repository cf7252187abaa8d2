import type { Locator, Page } from "playwright-core";
import { expect, test } from "vitest";
import type { SearchMode } from "../../../core/panel/searchMode";
import { seen } from "../../computer/seen";
import { company } from "../../service/company/company";
import { LivePanel } from "../livePanel";
import { onePageForTests } from "../onePage";

const pages = onePageForTests();

interface Work {
  readonly what: string;
  /** Search mode with the record that the work belongs to. */
  readonly mode: SearchMode;
  readonly open: (at: LivePanel) => unknown;
  /** Reopens the work. Default: `open`. */
  readonly back?: (at: LivePanel) => unknown;
  readonly field: (page: Page) => Locator;
  readonly text: string;
  /** True if the text is kept when its form closes, so that Escape asks nothing. */
  readonly isKept?: true;
  /** True if the text is stored only when the field loses the focus. */
  readonly isStoredOnBlur?: true;
}

const QUESTION = "Press Esc again to drop your changes";

const WORK: readonly Work[] = [
  {
    what: "a quote's edits",
    mode: "quotes",
    open({ app }) {
      app.documents.quotes.statusFilter = "draft"; // Billed quotes can't be edited.
      app.editors.editSelected();
    },
    field: page => page.getByLabel("Customer notes"),
    text: "Until Friday",
    isKept: true,
  },
  {
    what: "a customer's edits",
    mode: "customers",
    open: ({ app }) => app.editors.editSelected(),
    field: page => page.getByLabel("Company", { exact: true }),
    text: "Maple Interiors",
    isKept: true,
  },
  {
    what: "an item's edits",
    mode: "items",
    open: ({ app }) => app.editors.editSelected(),
    field: page => page.getByLabel("Name", { exact: true }),
    text: "Sink base",
    isKept: true,
  },
  {
    what: "a payment's edits",
    mode: "paymentsReceived",
    open: ({ app }) => app.editors.editSelected(),
    field: page => page.getByLabel("Notes", { exact: true }),
    text: "By check",
    isKept: true,
  },
  {
    what: "a rewritten e-mail",
    mode: "invoices",
    open: ({ app }) => app.messages.messageDocument("email"),
    field: page => page.getByLabel("Message", { exact: true }),
    text: "Until Friday",
    isKept: true,
  },
  {
    what: "a length of toe kick",
    mode: "items",
    open({ app }) {
      app.quoteActions.addSelectedToQuote();
      app.trim.open(false);
    },
    field: page => page.getByLabel("Toe kick length in inches"),
    text: "120",
  },
  {
    what: "what comes in the place of a line",
    mode: "items",
    async open({ app, page }) {
      app.quoteActions.addSelectedToQuote();
      app.quoteActions.showQuoteComposer();
      await page.getByRole("button", { name: "Replace or combine lines" }).click();
      await page.getByLabel("Search the catalog for a replacement").fill("B30");
      await page.keyboard.press("Enter");
    },
    field: page => page.getByRole("dialog").getByLabel(/^Quantity of/),
    text: "4",
  },
  {
    what: "an amount for combined quotes",
    mode: "quotes",
    async open({ app, page }) {
      app.documents.quotes.statusFilter = "accepted"; // Selects a customer with several quotes.
      app.quotePackage.begin();
      await page.getByRole("dialog").getByRole("checkbox", { checked: false }).first().click();
    },
    field: page => page.getByLabel(/^Due now for quote/).first(),
    text: "25",
  },
  {
    what: "a quote's text in Import",
    mode: "items",
    open: ({ app }) => app.quoteActions.requestQuoteImport(),
    field: page => page.getByLabel("Copied quote text"),
    text: "Quote for Ann",
    isKept: true,
  },
  {
    what: "a list's text",
    mode: "items",
    open: ({ app }) => app.quoteActions.requestPasteList(),
    field: page => page.getByLabel("Cabinet list", { exact: true }),
    text: "2 B30",
    isKept: true,
  },
  {
    what: "a list under review",
    mode: "items",
    async open({ app, page }) {
      app.quoteActions.requestPasteList();
      await page.getByRole("button", { name: "Match to catalog" }).click();
    },
    field: page => page.getByRole("textbox", { name: /^Quantity for/ }).first(),
    back: ({ app }) => app.quoteActions.showQuoteComposer(),
    text: "12",
    isKept: true,
    isStoredOnBlur: true,
  },
  {
    what: "a job in one's own words",
    mode: "items",
    open: ({ app }) => app.drafting.open(),
    field: page => page.getByLabel("The quote, in your words"),
    text: "Two sink bases",
    isKept: true,
  },
  {
    what: "a refund",
    mode: "invoices",
    open: ({ app }) => app.refunds.open(),
    field: page => page.getByLabel("Reason", { exact: true }),
    text: "Damaged",
    isKept: true,
    isStoredOnBlur: true,
  },
];

test.each(WORK)(
  "$what stays through Escape, another mode, a new page, an ended sign-in and the demo",
  async ({ mode, open, back = open, field, text, isKept, isStoredOnBlur }) => {
    const at = await LivePanel.open(pages, company(40));
    at.clipboard = "3 B30";
    const { app, page } = at;
    page.setDefaultTimeout(8_000);
    app.search.search("", mode);
    await page.locator(".result[aria-selected=true]").waitFor();
    await open(at);
    await field(page).fill(text);
    if (isStoredOnBlur) await page.keyboard.press("Tab");
    const isThere = () => expect.poll(() => field(page).inputValue()).toBe(text);
    await page.keyboard.press("Escape");
    if (isKept) {
      app.search.switchMode("customers");
      await field(page).waitFor({ state: "detached" });
      app.search.switchMode(mode);
      await back(at);
    } else await seen(page, QUESTION).waitFor();
    await isThere();
    await at.restartPage();
    await isThere();
    await at.signInAgain();
    await isThere();
    app.connection.useDemo();
    await field(page).waitFor({ state: "detached" });
    app.connection.returnToConnectedCatalog();
    await isThere();
    if (isKept) return;
    await field(page).focus();
    await page.keyboard.press("Escape");
    await page.keyboard.press("Escape");
    await field(page).waitFor({ state: "detached" });
  },
);

test("a quantity that nobody has finished isn't lost with the page, nor with the sign-in", async () => {
  const at = await LivePanel.open(pages, company(40));
  const { app, page } = at;
  page.setDefaultTimeout(4_000);
  app.search.search("", "items");
  await page.locator(".result[aria-selected=true]").waitFor();
  app.quoteActions.addSelectedToQuote();
  app.quoteActions.showQuoteComposer();
  const quantity = page.getByLabel(/^Quantity of/);
  await quantity.fill("12");
  await at.restartPage();
  await expect.poll(() => quantity.inputValue()).toBe("12");
  await quantity.fill("13");
  await at.signInAgain();
  await page.locator(".result").first().waitFor();
  app.quoteActions.showQuoteComposer();
  await expect.poll(() => quantity.inputValue()).toBe("13");
});
