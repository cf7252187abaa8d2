import { expect, test } from "vitest";
import type { SearchMode } from "../../core/panel/searchMode";
import { company } from "../service/company";
import { LivePanel } from "./livePanel";
import { pagesForTests } from "./pagesForTests";

const pages = pagesForTests();
const QUESTION = "Press Esc again to drop your changes";

async function panelIn(mode: SearchMode): Promise<LivePanel> {
  const at = await LivePanel.open(pages, company(40));
  at.page.setDefaultTimeout(8_000);
  at.app.search.search("", mode);
  await at.page.locator(".result[aria-selected=true]").waitFor();
  return at;
}

test("the second click on Cancel chooses no record that lay under it", async () => {
  const { app, page } = await panelIn("invoices");
  const before = app.documents.invoices.selectedID;
  app.messages.messageDocument("email");
  const sheet = page.getByRole("dialog");
  await sheet.getByRole("button", { name: "Cancel" }).dblclick({ delay: 50 });
  await sheet.waitFor({ state: "detached" });
  await page.evaluate(() => new Promise(requestAnimationFrame));
  expect(app.documents.invoices.selectedID).toBe(before);
});

test("words that come without a key answer the question too", async () => {
  const { app, page } = await panelIn("items");
  app.editors.editSelected();
  await page.getByLabel("Name", { exact: true }).fill("Base");
  await page.keyboard.press("Escape");
  await page.getByText(QUESTION).waitFor();
  await page.keyboard.insertText(" cabinet");
  await page.getByText(QUESTION).waitFor({ state: "detached" });
});

test("a figure goes on after Escape has asked", async () => {
  const at = await panelIn("items");
  const { app, page } = at;
  at.clipboard = "3 B30";
  app.quoteActions.requestPasteList();
  await page.getByRole("button", { name: "Match to catalog" }).click();
  const quantity = page.getByLabel(/^Quantity/).first();
  await quantity.focus();
  await page.keyboard.type("12");
  await page.keyboard.press("Escape");
  await page.getByText(QUESTION).waitFor();
  await page.keyboard.type("0");
  expect(await quantity.inputValue()).toBe("120");
});

test("Ctrl+Z takes back what was typed, and not letter by letter", async () => {
  const { app, page } = await panelIn("items");
  app.quoteActions.requestQuoteImport();
  const field = page.getByLabel("Copied quote text");
  await field.click();
  await page.keyboard.type("quick brown fox", { delay: 5 });
  await page.keyboard.press("Control+z");
  expect(await field.inputValue()).toBe("");
});
