import { expect, test } from "vitest";
import { company } from "../../service/company/company";
import { LivePanel } from "../livePanel";
import { LateAnswers } from "../look/standing";
import { onePageForTests } from "../onePage";

const pages = onePageForTests();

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

test("letters typed while an e-mail's recipient is filled in take their place", async () => {
  const answers = new LateAnswers();
  const { app, page } = await panelWith(answers);
  app.search.search("", "invoices");
  await expect.poll(() => app.search.records.selectedID).not.toBeNull();
  answers.hold();
  app.messages.messageDocument("email");
  await page.locator(".message-sheet input:focus").waitFor();
  await page.keyboard.type("bob@mail.example");
  answers.release();
  await expect.poll(() => app.messages.form?.to).toBe("bob@mail.example");
  await expect.poll(() => app.messages.form?.filledInFor).toContain("@");
  expect(app.messages.form?.to).toBe("bob@mail.example");
});

test("Tab among letters that wait for an editor leads to its next field", async () => {
  const answers = new LateAnswers();
  const { app, page } = await panelWith(answers);
  app.search.search("", "customers");
  await expect.poll(() => app.search.records.selectedID).not.toBeNull();
  const texts = () =>
    page.locator("dialog .field").evaluateAll(all => all.map(field => (field as HTMLInputElement).value));
  answers.hold();
  app.editors.editSelected();
  await page.locator("dialog[open]").waitFor();
  for (const key of ["O", "a", "k", "Enter", "Tab", "E", "l", "m"]) await page.keyboard.press(key);
  answers.release();
  await expect.poll(texts).toEqual(expect.arrayContaining([expect.stringContaining("Oak"), "Elm"]));
});

test("letters typed in an editor that takes none keep nobody from its buttons", async () => {
  const { app, page } = await panelWith(new LateAnswers());
  app.search.search("", "quotes");
  app.documents.quotes.statusFilter = "invoiced";
  await expect.poll(() => app.search.records.selectedID).not.toBeNull();
  app.editors.editSelected();
  await page.locator("dialog[open] .editor-fields:disabled").waitFor();
  await page.locator("dialog[open] [data-coming]").waitFor({ state: "detached" });
  await page.keyboard.type("Oak");
  await page.keyboard.press("Tab");
  await page.locator("dialog button:focus").waitFor();
});

test("a letter on a drop-down of the panel chooses there, and begins no search", async () => {
  const { app, page } = await panelWith(new LateAnswers());
  page.setDefaultTimeout(8_000);
  app.search.search("", "quotes");
  const status = page.locator("select").first();
  await status.focus();
  await page.keyboard.type("dr");
  await expect.poll(() => app.documents.quotes.statusFilter).toBe("draft");
  expect(await status.evaluate(field => field === document.activeElement)).toBe(true);
  await page.keyboard.press("Backspace");
  expect(await page.locator(".search-field:focus").inputValue()).toBe("");
});

test("letters typed while the clipboard is read are in the list's text", async () => {
  let give = (_: string) => {};
  const clipboard = new Promise<string>(resolve => (give = resolve));
  const platform = { openURL: async () => {}, readText: () => clipboard };
  const { app, page } = await LivePanel.open(pages, company(40), { platform });
  await page.locator(".result[aria-selected=true]").waitFor();
  app.quoteActions.requestPasteList();
  await page.locator(".quote-sheet").waitFor();
  for (const key of ["2", "Space", "b", "Enter", "3"]) await page.keyboard.press(key);
  give("");
  await expect.poll(() => page.locator("textarea:focus").inputValue()).toBe("2 b\n3");
  expect(app.search.records.query).toBe("");
});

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
