import { expect, test } from "vitest";
import { company } from "../service/company";
import { LivePanel } from "./livePanel";
import { pagesForTests } from "./pagesForTests";
import { LateAnswers } from "./standing";

const pages = pagesForTests();

async function panelWith(answers: LateAnswers) {
  const at = await LivePanel.open(pages, company(40), { transport: answers.transport });
  await at.page.locator(".result[aria-selected=true]").waitFor();
  return at;
}

test.each(["customers", "invoices"] as const)(
  "letters typed while one of the %s is read are in the editor's first field",
  async mode => {
    const answers = new LateAnswers();
    const { app, page } = await panelWith(answers);
    app.search.search("", mode);
    if (mode === "invoices") app.documents.invoices.statusFilter = "draft";
    await expect.poll(() => app.search.records.selectedID).not.toBeNull();
    answers.hold();
    app.editors.editSelected();
    await page.locator("dialog[open]").waitFor();
    await page.keyboard.type("Oak");
    answers.release();
    await expect.poll(() => page.locator("dialog .field:focus").inputValue()).toContain("Oak");
  },
);

test("letters typed while a draft is written are in the box again", async () => {
  const answers = new LateAnswers();
  const { app, page } = await panelWith(answers);
  app.drafting.open();
  const box = page.locator("textarea:focus");
  await box.waitFor();
  await page.keyboard.type("two b30");
  answers.hold();
  await page.keyboard.press("Control+Enter");
  await page.locator("textarea:focus[readonly]").waitFor();
  await page.keyboard.type(" and a sink");
  answers.release();
  await expect.poll(() => page.locator("textarea:focus").inputValue()).toContain(" and a sink");
});

test("after a sheet that the palette has opened, one types on in the field where one was", async () => {
  const { app, page, windows } = await panelWith(new LateAnswers());
  app.quoteActions.startNewCustomerQuote();
  const name = page.getByRole("textbox", { name: "Deal name" });
  await name.click();
  await page.keyboard.type("Oak");
  windows.showPalette();
  await page.getByLabel("Search commands").and(page.locator(":focus")).waitFor();
  await page.keyboard.type("pickups\n");
  const sheet = page.getByRole("dialog", { name: "Pickups" });
  await sheet.waitFor();
  await page.keyboard.press("Escape");
  await sheet.waitFor({ state: "detached" });
  await page.keyboard.type(" kitchen");
  expect(await name.inputValue()).toBe("Oak kitchen");
});
