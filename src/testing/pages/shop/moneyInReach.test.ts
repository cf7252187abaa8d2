/*
 * Checks that the money part of a long record can be reached with one press and that the press
 * does no more than lead there. The tests run a live app on an in-memory company; two of them hold
 * the service's answers back, act while the record is still being read, then release the answers
 * and look again. Focus, visibility and the app's own state are compared, because a page could
 * look right while a checkout had been started.
 */
import { expect, test } from "vitest";
import { atRest } from "../../people/office";
import { company } from "../../service/company/company";
import { Documents } from "../../service/zoho/zohoDocuments";
import { LivePanel } from "../livePanel";
import { LateAnswers } from "../look/standing";
import { onePageForTests } from "../onePage";
import { isInSight } from "../sight";

const pages = onePageForTests();

/** Company with one quote, which is unpaid and has 80 lines. */
function longQuote() {
  const zoho = company(40);
  const documents = zoho.of(Documents);
  const [quote] = documents.all("quotes").filter(({ status }) => status === "sent");
  const [line] = Array.isArray(quote?.line_items) ? quote.line_items : [];
  // The copies share everything but the id, which runs from 7000 to 7079, so that no two lines are
  // taken for one.
  const line_items = Array.from({ length: 80 }, (_, at) => ({ ...line, line_item_id: `${7000 + at}` }));
  documents.set("quotes", [{ ...quote, line_items }]);
  return zoho;
}

test("the payment of a long quote is one press away, also while it is being read, and no press goes on from it", async () => {
  const answers = new LateAnswers();
  const at = await LivePanel.open(pages, longQuote(), { transport: answers.transport });
  const { app, page } = at;
  app.search.search("", "quotes");
  await page.locator(".result[aria-selected=true]").waitFor();
  await atRest(app);
  const focus = page.locator(":focus");
  const checkout = page.getByRole("heading", { name: "In-person checkout" });
  const start = page.getByRole("button", { name: "Checkout on Square Register" });
  // Holding has to come before the refresh. Otherwise the quote could be read before the button is
  // pressed.
  answers.hold();
  app.search.records.refreshSelected();
  await page.getByRole("button", { name: "Payment", exact: true }).press("Enter");
  await page.locator("#checkout:focus").waitFor();
  // The focus is on the section itself, not on its button, so this Enter must start no checkout.
  // The null sale below proves it.
  await page.keyboard.press("Enter");
  answers.release();
  await atRest(app);
  expect([await isInSight(checkout), await isInSight(start)]).toEqual([true, true]);
  expect([await focus.getAttribute("id"), app.checkouts.sale(app.shownQuote?.id ?? "")]).toEqual(["checkout", null]);

  // Focus and scroll position are put back first, so that the next step has to bring both to the
  // payment again.
  await page.locator(".search-field").focus();
  await page.locator(".detail").evaluate(detail => detail.scrollTo(0, 0));
  app.moneySteps.take(); // The command palette calls this.
  await page.locator("#checkout:focus").waitFor();
  expect(await isInSight(checkout)).toBe(true);
  // The next stop of the Tab key has to be inside the section, which shows that the keyboard goes
  // on from there and not from the search.
  await page.keyboard.press("Tab");
  expect(await focus.evaluate(control => control.closest("section")?.id)).toBe("checkout");
});

test("whoever is led to a quote's payment stays there when its lines come", async () => {
  const answers = new LateAnswers();
  const { app, page } = await LivePanel.open(pages, company(40), { transport: answers.transport });
  app.search.search("", "quotes");
  app.documents.quotes.statusFilter = "sent";
  await atRest(app);
  const payment = page.getByRole("button", { name: "Payment", exact: true });
  await payment.waitFor();
  answers.hold();
  // The second result is chosen while answers are held, so its lines are still to come when the
  // payment is pressed.
  await page.locator(".result").nth(1).click();
  // Being attached is enough, as the placeholder may lie outside the visible part.
  await page.locator(".to-come").first().waitFor({ state: "attached" });
  await payment.click();
  await page.locator("#checkout:focus").waitFor();
  answers.release();
  await atRest(app);
  expect(await isInSight(page.getByRole("button", { name: "Checkout on Square Register" }))).toBe(true);
});

test("the refund of a paid invoice begins at its foot, where a second press starts nothing", async () => {
  const { app, page } = await LivePanel.open(pages, company(40));
  app.search.search("", "invoices");
  app.documents.invoices.statusFilter = "paid";
  await atRest(app);
  // The first click opens the refund, and the second must hit nothing that acts: editing is still
  // on at the end and no email button has come.
  await page.locator(".detail-actions").getByRole("button", { name: "Refund", exact: true }).dblclick();
  const field = page.getByRole("textbox", { name: /^Refund quantity/ }).first();
  await field.and(page.locator(":focus")).waitFor();
  await page.keyboard.type("1");
  await page.keyboard.press("Tab");
  // The first digit can't be zero, so this waits until the typed quantity has been turned into an
  // amount.
  const start = page.locator(".detail-actions").getByRole("button", { name: /^Refund \$[1-9]/ });
  await start.waitFor();
  expect([await isInSight(field), await page.getByRole("button", { name: "Email…" }).count()]).toEqual([true, 0]);
  expect(app.refunds.isEditing).toBe(true);
});
