import { expect, test } from "vitest";
import { NetworkError, type Transport } from "../../../core/http/transport";
import type { SearchMode } from "../../../core/panel/searchMode";
import { fetchTransport } from "../../computer/nodeNetwork";
import { seen } from "../../computer/seen";
import { Quoting } from "../../people/quoting";
import { company } from "../../service/company/company";
import { Documents } from "../../service/zoho/zohoDocuments";
import { LivePanel } from "../livePanel";
import { LateAnswers } from "../look/standing";
import { onePageForTests } from "../onePage";
import { openComposer } from "../quote/composerPage";

const pages = onePageForTests();
const QUESTION = "Press Esc again to drop your changes";

async function panelIn(mode: SearchMode, transport = fetchTransport): Promise<LivePanel> {
  const at = await LivePanel.open(pages, company(40), { transport });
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

test("a colleague's quote takes nobody along who has scrolled away, and the next search brings its best match", async () => {
  const { app, page, service } = await panelIn("quotes");
  const field = page.locator(".search-field");
  const selected = page.locator(".result[aria-selected=true]");
  const isInSight = () =>
    selected.evaluate(row => {
      const [list, { top, bottom }] = [row.closest(".scroller"), row.getBoundingClientRect()];
      const sight = list?.getBoundingClientRect();
      return sight !== undefined && bottom > sight.top && top < sight.bottom;
    });
  const list = page.locator(".results-found");
  // Scrolls at once, because a turn of the mouse wheel would still be scrolling after the next letter.
  const scrollAway = () => list.evaluate(list => list.scrollBy(0, 900));
  await list.hover();
  await scrollAway();
  await expect.poll(isInSight).toBe(false);
  const documents = service.zoho.of(Documents);
  documents.add("quotes", { ...documents.all("quotes")[0], ...documents.next("quotes") });
  app.search.records.sync();
  await seen(page, "41 indexed").waitFor();
  expect(await isInSight()).toBe(false);
  await field.fill("QT");
  await expect.poll(isInSight).toBe(true);
  await scrollAway();
  await expect.poll(isInSight).toBe(false);
  await field.fill("QT-");
  await expect.poll(isInSight).toBe(true);
});

test("a search brings its best match also when that has been read in the same moment", async () => {
  const answers = new LateAnswers();
  answers.hold("path=estimates/");
  const { app, page } = await panelIn("quotes", answers.transport);
  const { quotes } = app.documents;
  await page.locator(".to-come").first().waitFor({ state: "attached" });
  const list = page.locator(".results-found");
  await list.hover();
  await list.evaluate(list => list.scrollBy(0, 900));
  app.subscribe(() => {
    if (quotes.selected?.isDetail) quotes.query = "QT";
  });
  answers.release();
  await expect.poll(() => list.evaluate(list => list.scrollTop)).toBe(0);
});

test("the second click ticks no box that lay under the button, and a third one does", async () => {
  const { page } = await panelIn("items");
  await page.evaluate(() => {
    const place = "position: fixed; top: 0; left: 0; width: 40px; height: 40px; z-index: 9";
    const [box, button] = [document.createElement("input"), document.createElement("button")];
    box.type = "checkbox";
    for (const control of [box, button]) control.style.cssText = place;
    button.addEventListener("click", () => button.remove());
    document.body.append(box, button);
  });
  await page.mouse.move(20, 20);
  const ticked: boolean[] = [];
  for (const clickCount of [1, 2, 3]) {
    await page.mouse.down({ clickCount });
    await page.mouse.up({ clickCount });
    ticked.push(await page.locator("body > input").isChecked());
  }
  expect(ticked).toEqual([false, false, true]);
});

test("the second click on New customer leaves the keyboard in the form", async () => {
  const { app, page } = await panelIn("items");
  app.quoteActions.showQuoteComposer();
  await page.getByRole("button", { name: "New customer" }).hover();
  await page.mouse.down();
  await page.mouse.up();
  const firstName = page.getByLabel("Customer first name");
  await expect.poll(() => firstName.evaluate(field => field === document.activeElement)).toBe(true);
  await page.mouse.down({ clickCount: 2 });
  await page.mouse.up({ clickCount: 2 });
  await page.keyboard.type("Ann");
  expect(await firstName.inputValue()).toBe("Ann");
});

/** Closes an email's form while the email is being sent. `lose` makes the request fail. */
async function afterAnEmail() {
  let lose = () => {};
  const lost = new Promise<never>((_, reject) => (lose = () => reject(new NetworkError("Lost."))));
  const transport: Transport = request => (String(request.body).includes("/email") ? lost : fetchTransport(request));
  const at = await panelIn("invoices", transport);
  at.app.messages.messageDocument("email");
  const sheet = at.page.getByRole("dialog");
  await sheet.getByRole("button", { name: "Send email" }).click();
  await expect.poll(() => at.app.messages.form?.isGoingOut).toBe(true);
  await sheet.getByRole("button", { name: "Cancel" }).click();
  await sheet.waitFor({ state: "detached" });
  return { ...at, sheet, lose };
}

test("an email that failed while the panel was away takes no letter of the next search", async () => {
  const { app, page, sheet, windows, showSearch, lose } = await afterAnEmail();
  windows.hideSearch();
  lose();
  await expect.poll(() => app.messages.settled).toBeNull();
  await showSearch();
  await page.keyboard.type("b30", { delay: 100 });
  expect(await page.locator(".search-field").inputValue()).toBe("b30");
  await seen(sheet, "may have been").waitFor();
});

test("an email that failed comes back under no click and no word", async () => {
  const { app, page, sheet, lose } = await afterAnEmail();
  app.search.search("", "items");
  app.quoteActions.addSelectedToQuote();
  app.quoteActions.showQuoteComposer();
  await page.getByLabel(/^Quantity of/).click();
  await page.keyboard.type("7");
  lose();
  await seen(page, /^Email to .* may have been/).waitFor();
  await page.getByRole("button", { name: "Remove line" }).hover();
  await page.mouse.down();
  await page.evaluate(() => new Promise(resolve => setTimeout(resolve, 100))); // A real click takes at least this long.
  await page.mouse.up();
  await expect.poll(() => app.quote.draft.lines).toEqual([]);
  await seen(sheet, "may have been").waitFor();
});

test("words that come without a key answer the question too", async () => {
  const { app, page } = await panelIn("items");
  app.quoteActions.addSelectedToQuote();
  app.trim.open(false);
  await page.getByLabel("Toe kick length in inches").fill("12");
  await page.keyboard.press("Escape");
  await seen(page, QUESTION).waitFor();
  await page.keyboard.insertText("0");
  await seen(page, QUESTION).waitFor({ state: "detached" });
});

test("Escape gives up a figure before its sheet, and what is typed then takes the figure's place", async () => {
  const at = await panelIn("items");
  const { app, page } = at;
  at.clipboard = "3 B30";
  app.quoteActions.requestPasteList();
  await page.getByRole("button", { name: "Match to catalog" }).click();
  const quantity = page.getByRole("textbox", { name: /^Quantity for/ }).first();
  await page.locator(".pasted-list:has(.list-row):not([data-unread])").waitFor();
  await quantity.focus();
  await page.keyboard.type("12");
  await page.keyboard.press("Escape");
  expect(await quantity.inputValue()).toBe("3");
  await page.keyboard.type("4");
  await page.keyboard.press("Enter");
  await expect.poll(() => app.list.holdsWork).toBe(true);
  await page.keyboard.press("Escape");
  await quantity.waitFor({ state: "detached" });
  app.quoteActions.toggleQuoteComposer();
  await expect.poll(() => quantity.inputValue()).toBe("4");
});

test("Ctrl+Z takes back what was typed, and not letter by letter", async () => {
  const at = await Quoting.with("B30_WS");
  at.app.options.platform.readText = async () => "";
  at.app.quoteActions.requestQuoteImport();
  await expect.poll(() => at.app.pasting.state).not.toBeNull();
  const { page } = await openComposer(pages, at); // Uses a page without other changes, because Chromium ends an undo step at each change.
  const field = page.getByLabel("Copied quote text");
  await field.click();
  await page.keyboard.type("quick brown fox", { delay: 5 });
  await page.keyboard.press("Control+z");
  expect(await field.inputValue()).toBe("");
});

test("Enter for a field that goes in that moment presses no button that has come in its place, and says so", async () => {
  const { page } = await panelIn("items");
  await page.evaluate(() => {
    const [field, button] = [document.createElement("input"), document.createElement("button")];
    button.textContent = "Pick it";
    button.addEventListener("click", () => button.remove());
    document.body.append(field);
    field.focus();
    // Replaces the field before it gets the key, like a state that arrived just before.
    const draw = () => {
      field.replaceWith(button);
      button.focus();
    };
    addEventListener("keydown", draw, { capture: true, once: true });
  });
  await page.keyboard.press("Enter");
  await page.getByText("That was too quick to count.").first().waitFor();
  const button = page.getByRole("button", { name: "Pick it" });
  expect(await button.count()).toBe(1);
  await page.keyboard.press("Enter");
  await button.waitFor({ state: "detached" });
});
