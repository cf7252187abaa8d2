/*
 * Works through claiming Square sales, the review list and held operations in a Playwright page,
 * mostly by keyboard, and checks focus, announcements and requests. Tests that need a service to
 * reply join atCounter to the page with openComposer, and wait with answer and atRest before they
 * look. The others push ready-made states into the panel, which lets them compare positions, sight
 * and accessibility from one state to the next. The tests share one source of pages.
 */
import { expect, test } from "vitest";
import { CLAIM_SALE, REVIEW_ACTION } from "../../service/money/squareSales";
import { LARGE_TEXT, SMALLEST, WINDOWS } from "../../shot";
import { atCounter, atRest, SQUARE_SALE_STATES } from "../../states/squareSaleStates";
import { barriers } from "../accessibility";
import { listen } from "../hands/listening";
import { onePageForTests } from "../onePage";
import { focused, openComposer, press } from "../quote/composerPage";
import { isInSight, spilling } from "../sight";

const pages = onePageForTests();

test("a sale is claimed by keyboard alone, once however long Enter is held, and the keyboard comes back", async () => {
  const at = await atCounter();
  const { page, answer, asked } = await openComposer(pages, at);
  const heard = await listen(page);
  await page.getByRole("button", { name: "Claim Square sale…" }).press("Enter");
  await answer();
  await atRest(at);
  await answer();
  await expect.poll(async () => (await heard()).join(" ")).toContain("Ann Smith. Still owed: $100.00.");
  await press(page, "Tab Tab Tab");
  expect(await focused(page)).toBe("Sale R1002 Claim this sale");
  await page.keyboard.down("Enter");
  // A second down without an up between them reaches the page as a key repeat, as from a key that
  // is held. Together with the separate press further down, it must still come to one
  // claimSquareSale and one CLAIM_SALE request.
  await page.keyboard.down("Enter");
  await page.keyboard.up("Enter");
  await answer();
  expect(await focused(page)).toBe("Sale R1002 Claim this sale");
  await press(page, "Enter");
  await atRest(at);
  await answer();
  expect([await page.getByRole("dialog").count(), await focused(page)]).toEqual([0, "Claim Square sale…"]);
  expect(await asked()).toEqual(["openSquareClaim", "claimSquareSale"]);
  expect(at.service.askedOf(CLAIM_SALE)).toHaveLength(1);
});

test("a sale that comes to more than is owed is claimed by nobody who can't have read both amounts", async () => {
  const at = await atCounter(({ send }) => send.openSquareClaim());
  const { page, answer } = await openComposer(pages, at);
  const sale = page.getByRole("listitem").filter({ hasText: "$425.00" });
  const claim = sale.getByRole("button", { name: "Claim this sale" });
  // Runs twice, once for each character. Neither press may send CLAIM_SALE, although the second
  // comes after the first has been answered in full.
  for (const _ of "12") {
    await claim.press("Enter");
    await answer();
    await atRest(at);
    await answer();
  }
  expect(at.service.askedOf(CLAIM_SALE)).toEqual([]);
  expect(await sale.innerText()).toContain("owes only $100.00, so this sale of $425.00 wasn't claimed for it");
  // This locator matches only when data-unread is gone from the button, so the press waits for
  // that. From then on the sale of $425.00 can be claimed although just $100.00 is owed.
  await claim.and(page.locator(":not([data-unread])")).press("Enter");
  await answer();
  await expect.poll(() => at.service.askedOf(CLAIM_SALE)).toHaveLength(1);
});

test("a review item's form keeps what was typed, waits for all that its action needs, and stays in its place until the list is read anew", async () => {
  const at = await atCounter(({ send }) => send.showSquareSales("review"));
  const { page, answer, asked } = await openComposer(pages, at);
  const payout = page.getByRole("listitem").filter({ hasText: "Payout" });
  await payout.getByRole("button", { name: "Resolve" }).press("Enter");
  await page.keyboard.type("Sent back");
  await press(page, "Escape");
  expect(await focused(page)).toMatch(/Resolve$/);
  // Goes to the item's next action. "Sent back", typed under Resolve, is carried over as the
  // reason, so the focus goes straight to the record field.
  await press(page, "Tab Enter");
  expect(await focused(page)).toBe("Zoho Books record");
  // A blank and one letter aren't enough of a record, so Enter sends nothing. With the rest typed,
  // the field holds " CN-00042 ", and the request carries "CN-00042" without the blanks.
  await page.keyboard.type(" C");
  await press(page, "Enter");
  expect(await asked()).toEqual([]);
  await page.keyboard.type("N-00042 ");
  // The second Enter follows at once and must not send the action again: the requests below are
  // compared with a list of one.
  await press(page, "Enter Enter");
  await answer();
  await atRest(at);
  await answer();
  expect(await payout.locator("[data-news]").innerText()).toBe("Marked as already in Zoho Books");
  expect(at.service.askedOf(REVIEW_ACTION).map(({ body }) => body)).toEqual([
    expect.objectContaining({ action: "already_in_books", reason: "Sent back", booksRecord: "CN-00042" }),
  ]);
  // The finished item keeps its place, so Tab leads on to the checkout after it. The item goes
  // away only after Refresh.
  await press(page, "Tab");
  expect(await focused(page)).toMatch(/^Checkout/);
  await page.getByRole("dialog").getByRole("button", { name: "Refresh" }).press("Enter");
  await answer();
  await payout.waitFor({ state: "detached" });
  await press(page, "Escape");
  expect((await asked()).at(-1)).toBe("closeSquareSales");
});

test("what is held is sent again or cleared, once for a double click, and then its row has the keyboard", async () => {
  const { page, push, intents } = await pages.open("panel", await SQUARE_SALE_STATES.heldSales());
  await page.getByRole("button", { name: "Try again" }).click();
  await page.getByRole("button", { name: "Clear" }).first().dblclick();
  // Leaves out aimAtRow, which may come along with the clicks. What remains must hold one
  // forgetSquareOperation for the double click.
  expect((await intents()).filter(([name]) => name !== "aimAtRow")).toEqual([
    ["retrySquareOperation", "sq-1001"],
    ["forgetSquareOperation", "sq-1001"],
  ]);
  // Pushes a state in which the sales are no longer held, so the buttons that were pressed are
  // gone and the focus has to find the row instead.
  await push(await SQUARE_SALE_STATES.sales());
  expect(await page.locator(":focus strong").first().innerText()).toBe("Sale R1001");
});

test("whoever presses a button again without moving the mouse has meant it", async () => {
  const { page, answer } = await openComposer(pages, await atCounter(({ send }) => send.showSquareSales("review")));
  await page.clock.install();
  const button = page.getByRole("listitem").getByRole("button", { name: "Resolve" }).first();
  await button.hover();
  // Uses bare down and up because click would move the mouse first. The page's clock runs on by a
  // second after each press, so the second counts as a press of its own: the first opens the form
  // and the next closes it.
  for (const isOpen of ["true", "false"]) {
    await page.mouse.down();
    await page.mouse.up();
    await answer();
    await page.clock.runFor(1_000);
    expect(await button.getAttribute("aria-expanded")).toBe(isOpen);
  }
});

test("what went wrong is in sight wherever the list is scrolled to, and the other list begins at its top", async () => {
  const { page, push } = await pages.open("panel", await SQUARE_SALE_STATES.longItems(), { viewport: SMALLEST });
  const { squareSales, ...panel } = await SQUARE_SALE_STATES.longItems();
  await press(page, "PageDown PageDown");
  await push({ ...panel, squareSales: { ...squareSales, notice: "The Plandrel could not be reached." } });
  expect(await isInSight(page.locator(".list-notice"))).toBe(true);
  // Shows that the list really is scrolled down. Otherwise the notice could be in sight merely
  // because the top of the list is.
  expect(await isInSight(page.getByText("Waiting for a person"))).toBe(false);
  await push({ ...panel, squareSales: { ...squareSales, tab: "sales" } });
  expect(await isInSight(page.getByText("To claim a sale"))).toBe(true);
});

test("no sale that can be claimed moves when the list grows older", async () => {
  const { squareSales, ...panel } = await SQUARE_SALE_STATES.claim();
  const { page, push } = await pages.open("panel", panel, { viewport: SMALLEST });
  for (const worn of [{}, LARGE_TEXT]) {
    // Collects the different heights at which the first claim button is found. One entry after
    // three pushes means that neither the longer text nor the problem moved it. Each text size
    // gets its own set, since larger text may put the button elsewhere.
    const places = new Set<number | undefined>();
    for (const checked of [
      { text: "Checked just now", problem: null },
      { text: "Checked 3 h ago", problem: null },
      { text: "Checked 12 min ago", problem: "The Plandrel could not be reached." },
    ]) {
      await push({ ...panel, ...worn, squareSales: { ...squareSales, checked } });
      places.add((await page.getByRole("button", { name: "Claim this sale" }).first().boundingBox())?.y);
    }
    expect(places.size).toBe(1);
  }
});

test.each(WINDOWS)("with $what each state is whole and accessible", async ({ worn, ...options }) => {
  const { page, push } = await pages.open("panel", await SQUARE_SALE_STATES.banner(), {
    ...options,
    reducedMotion: "reduce",
  });
  expect(await barriers(page)).toEqual([]);
  for (const name of ["red", "heldSales", "claim", "heldClaim", "longSales", "review", "longItems"] as const) {
    await push({ ...(await SQUARE_SALE_STATES[name]()), ...worn });
    const action = page.locator("[data-row] [aria-expanded]").last();
    // Opens the last form that can be opened, so that it is measured too. Without the count, press
    // would wait for its timeout in a state that has none.
    if (await action.count()) await action.press("Enter");
    expect([await spilling(page), await barriers(page)], name).toEqual([[], []]);
  }
});
