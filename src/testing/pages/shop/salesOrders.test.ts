/*
 * Works through the sales order cards and the quote list in a Playwright page, and checks what the
 * page shows as well as what reaches the app and the service behind it. Most tests take a desk
 * from orderDesk or reviewing, tie it to the page with openComposer and then repeat one cycle:
 * press something, let answer and atRest finish, and look at the focus, the card or the requests
 * made. That order matters, since a look taken too early sees the page before the desk's reply.
 * The row test and the accessibility test push panel states into the page instead.
 */
import { expect, test } from "vitest";
import { seen } from "../../computer/seen";
import { SALES_ORDER, SALES_ORDERS } from "../../service/shop/salesOrders";
import { Documents } from "../../service/zoho/zohoDocuments";
import { WINDOWS } from "../../shot";
import { shown } from "../../states/quoteStates";
import { atRest, orderDesk, reviewing, SALES_ORDER_STATES } from "../../states/salesOrderStates";
import { barriers } from "../accessibility";
import { listen } from "../hands/listening";
import { onePageForTests } from "../onePage";
import { pagesForTests } from "../pagesForTests";
import { focused, openComposer, press } from "../quote/composerPage";
import { isInSight, spilling } from "../sight";

const pages = onePageForTests();
/**
 * The row test takes its page from here because it replaces performance.now, a change that would
 * outlast the test in a document that is used again.
 */
const newPages = pagesForTests();

/**
 * Matches the card that isn't inert. Playwright refuses to read an attribute when a locator
 * matches several elements, so reading through this also fails if two cards are active at once.
 */
const CARD = ".issue:not([inert])";

test("a quote is checked and put right by keyboard alone", async () => {
  const desk = await orderDesk();
  const { page, answer, lastReport } = await openComposer(pages, desk);
  // Answers on both sides of atRest: the desk can only come to rest from work it has been given,
  // and what that work changed still has to reach the page before the next look at it.
  const settle = async () => {
    await answer();
    await atRest(desk);
    await answer();
  };
  await page.getByRole("button", { name: "Check for a sales order" }).focus();
  await press(page, "Enter");
  await settle();
  expect(await focused(page)).toContain("Customer's email and phone");

  await press(page, "Enter");
  expect(await focused(page)).toBe("Phone");
  expect(await isInSight(page.locator(":focus"))).toBe(true);
  await page.keyboard.type("614 555 0100");
  await press(page, "ArrowLeft"); // Moves only the caret.
  await press(page, "Enter");
  await settle();
  // Reads the phone number from the app's state and not from the input, so text that had merely
  // stayed in the field wouldn't pass.
  expect(desk.app.salesOrders.reviews.of("501").view?.customer?.phone).toBe("614 555 0100");
  expect(await focused(page)).toContain("Shipping address");
  expect(await isInSight(page.locator(":focus"))).toBe(true);
  expect(await lastReport()).toMatchObject({ arrows: true }); // Keeps the arrow keys from switching search modes.

  // From Shipping address, the first step right passes Delivery method and the second reaches
  // Shipment date.
  await press(page, "ArrowRight ArrowRight");
  expect(await focused(page)).toContain("Shipment date");
  // The same arrow key does two things here. ArrowLeft goes back to the Delivery method card and
  // Enter opens it, after which ArrowRight moves between its radio buttons. The card's label below
  // shows that the carousel stayed where it was.
  await press(page, "ArrowLeft Enter ArrowRight");
  await settle();
  expect(await page.getByRole("radio", { checked: true }).innerText()).toBe("Own truck");
  expect(await page.locator(CARD).getAttribute("aria-label")).toBe("Delivery method");

  // A card that has passed can be opened again: Enter opens the passed checks, Tab goes to the
  // entry after the button, and Enter there puts the focus into the contact card's Email.
  await page.getByRole("button", { name: "checks passed" }).focus();
  await press(page, "Enter Tab Enter");
  expect(await focused(page)).toBe("Email");
});

test("whoever checks a quote that has its sales order hears so, and whoever submits one hears it once", async () => {
  const { page, answer, turnTo } = await openComposer(pages, await orderDesk());
  const heard = await listen(page);
  // What was heard adds up over the whole test, so the lengths below are running totals: 1 after
  // the submitted quote is shown, 2 after the second is submitted, and still 2 after an unrelated
  // toast.
  const told = async () => (await heard()).filter(text => text.includes("is in Zoho Books"));
  await turnTo(await reviewing("submitted", "section"));
  await expect.poll(told).toHaveLength(1);

  const desk = await reviewing("ready", "section");
  await turnTo(desk);
  await page.getByRole("button", { name: "Submit sales order" }).press("Enter");
  await answer();
  await atRest(desk);
  await answer();
  await expect.poll(told).toHaveLength(2);
  // Gives the test something later to wait for. Once "Copied" is the last thing heard, a repeat of
  // the earlier message would have had its chance to appear, so the final count isn't just taken
  // too soon.
  desk.app.toast.show("Copied");
  await answer();
  await expect.poll(async () => (await heard()).at(-1)).toContain("Copied");
  expect(await told()).toHaveLength(2);
});

test("a quote becomes an order by Tab and Enter alone, with the figure that was typed", async () => {
  const desk = await orderDesk();
  const { page, answer } = await openComposer(pages, desk);
  // Tabs on until the focused button or input has the name in its aria-label, or in its text if it
  // has no label, then presses Enter and settles. The limit of 30 stops makes a name that can't be
  // reached fail at the expect below instead of tabbing for ever.
  const enter = async (name = "") => {
    const isThere = () =>
      page.evaluate(name => {
        const at = document.activeElement;
        return at?.matches("button, input") && (at.ariaLabel ?? at.textContent ?? "").includes(name);
      }, name);
    for (let stops = 0; stops < 30 && !(await isThere()); stops += 1) await press(page, "Tab");
    expect(await focused(page)).toContain(name);
    await press(page, "Enter");
    await answer();
    await atRest(desk);
    await answer();
  };
  await page.getByRole("button", { name: "All sales orders…" }).focus();
  await enter();
  await enter("QT-501");
  expect(await focused(page)).toContain("Customer's email and phone");
  await enter();
  await page.keyboard.type("614 555 0100");
  await enter();
  await enter("Shipping address");
  await enter("Same as billing");
  await enter("Save to customer");
  await enter("Delivery method");
  await enter("Own truck");
  await enter("Use this");
  await enter("Shipment date");
  await page.keyboard.type("1/5/2099");
  await press(page, "Control+KeyA");
  // Replaces the complete date, which Control+A has selected. Enter is then refused with a request
  // for a date, so the valid text typed earlier isn't quietly used. The focus stays in the field,
  // which lets the next Control+A and full date put it right.
  await page.keyboard.type("Jan 12");
  await enter();
  await seen(page.locator("dialog"), "Choose an expected shipment date").waitFor();
  await press(page, "Control+KeyA");
  await page.keyboard.type("1/5/2099");
  await enter();
  await enter("Shipping charge");
  await page.keyboard.type("125");
  await enter("Acknowledge and continue");
  await enter("Use what you typed");
  await enter("Submit sales order");
  expect(await page.locator("dialog .review-outcome").innerText()).toContain("is in Zoho Books");
  // Looks at the order as the service holds it. String lets the comparison hold whether the charge
  // is the number 125 or the text "125".
  const [order] = desk.service.zoho.of(Documents).all("salesOrders");
  expect(String(order?.shipping_charge)).toBe("125");
});

test("the cards follow the dots, the keys and whoever pushes them along", async () => {
  const desk = await reviewing("blocked", "section");
  const { page, answer, lastReport } = await openComposer(pages, desk);
  const [track, at] = [page.locator(".carousel-track"), page.locator(".carousel-bar > .caption")];
  // Waits for the caption, then, one animation frame at a time, until the active card is within 1
  // px of its parent's left edge. Without this the next key or click could land while the cards
  // are still sliding. The loop has no limit of its own, so a card that doesn't arrive runs into
  // the test's timeout.
  const shows = async (place: string) => {
    await at.getByText(place).waitFor();
    const card = page.locator(CARD);
    await card.evaluate(async card => {
      const distance = () =>
        Math.abs(card.getBoundingClientRect().left - (card.parentElement?.getBoundingClientRect().left ?? 0));
      while (distance() > 1) await new Promise(requestAnimationFrame);
    });
    return card.getAttribute("aria-label");
  };
  await track.focus();
  // One press more than the four steps from card 1 to card 5. The cards stop at the end, as going
  // round would show card 1 again.
  await press(page, "ArrowRight ArrowRight ArrowRight ArrowRight ArrowRight");
  expect(await shows("5 of 5")).toBe("Shipping charge");
  await page.getByRole("button", { name: "Card 2: Shipping address" }).click();
  expect(await shows("2 of 5")).toBe("Shipping address");
  await page.getByRole("button", { name: "Next" }).dblclick(); // A double click counts as two clicks.
  expect(await shows("4 of 5")).toBe("Shipment date");
  await page.getByRole("button", { name: "Previous" }).dblclick();
  expect(await shows("2 of 5")).toBe("Shipping address");
  expect(await lastReport()).toMatchObject({ arrows: true }); // Keeps the arrow keys from switching search modes.
  // Scrolls the track itself, without a button or key. Two widths on from card 2 is card 4, and
  // the caption and the active card have to follow.
  await track.evaluate(cards => cards.scrollBy({ left: 2 * cards.clientWidth }));
  expect(await shows("4 of 5")).toBe("Shipment date");

  // Next leads to card 5, and the delivery method is then chosen through the desk, not by a press
  // in the page. The page has to leave card 5 for the contact card.
  await page.getByRole("button", { name: "Next" }).click();
  desk.send.typeSalesOrderFix("501", "deliveryMethod", "Pickup");
  desk.send.chooseSalesOrder("501", "deliveryMethod");
  await atRest(desk);
  await answer();
  expect(await page.locator(CARD).getAttribute("aria-label")).toBe("Customer's email and phone");
});

test("a save that is answered late moves no card that somebody is at", async () => {
  const desk = await reviewing("blocked", "section");
  const { page, answer } = await openComposer(pages, desk);
  page.setDefaultTimeout(8_000);
  const [card, at] = [page.locator(CARD), page.locator(".carousel-bar > .caption")];
  // Lets a held reply go and waits until its effects have reached the page. The tests below call
  // answer once before this, so that the save is already on its way.
  const answered = async (release: () => void) => {
    release();
    await atRest(desk);
    await answer();
  };
  await card.getByRole("button", { name: "Customer's email and phone" }).press("Enter");
  await page.keyboard.type("614 555 0100");
  // The hold has to be in place before the Enter that saves, or the reply could arrive before the
  // user has moved on to the next card.
  let release = desk.service.hold(SALES_ORDER);
  await press(page, "Enter");
  await answer();
  await page.getByRole("button", { name: "Next" }).click();
  await card.getByRole("button", { name: "Shipping address" }).press("Enter");
  await page.keyboard.type("Attn Bob");
  // The reply to the phone number comes in the middle of a line. If it moved the cards or the
  // focus, the rest of the typing would miss the Attention field.
  await answered(release);
  await page.keyboard.type(" Miller, side door");
  expect(await card.getByLabel("Attention").inputValue()).toBe("Attn Bob Miller, side door");
  // The contact card has passed and is gone: five cards less one leaves four, and Shipping
  // address, which was second, is now first.
  expect(await at.innerText()).toBe("1 of 4");

  // A saved card stays open while the user types on in it.
  await card.getByRole("button", { name: "Same as billing" }).click();
  release = desk.service.hold(SALES_ORDER);
  await card.getByRole("button", { name: "Save to customer" }).click();
  await answer();
  await card.getByLabel("Attention").fill("Attn Bob");
  await answered(release);
  // fill leaves the field focused, so these keys go on from "Attn Bob", provided that the reply
  // neither put back the saved text nor took the focus.
  await page.keyboard.type(" Miller");
  expect(await card.getByLabel("Attention").inputValue()).toBe("Attn Bob Miller");
  expect(await card.innerText()).toContain("Passed");
  // The words typed after the first save need a save of their own, and only now does the focus go
  // on to Delivery method.
  await press(page, "Enter");
  await answer();
  await atRest(desk);
  await answer();
  expect(await focused(page)).toContain("Delivery method");
  expect(desk.app.salesOrders.reviews.of("501").view?.customer?.shipping.attention).toBe("Attn Bob Miller");
});

test("an error is passed over only for a reason", async () => {
  const desk = await reviewing("unpaid", "sheet");
  const { page, asked, answer } = await openComposer(pages, desk);
  const sheet = page.getByRole("dialog");
  await sheet.getByRole("button", { name: "Retainer" }).click();
  const reason = sheet.getByRole("textbox", { name: "Reason for overriding Retainer" });
  const override = sheet.getByRole("button", { name: "Override Retainer" });
  // Two letters between blanks aren't enough of a reason, so the button stays disabled.
  await reason.fill(" ok ");
  expect(await override.isDisabled()).toBe(true);
  await reason.fill("She pays in cash on Monday.");
  await override.click();
  await answer();
  await atRest(desk);
  await answer();
  expect(await sheet.locator("footer .review-left").innerText()).toContain("All clear.");
  expect(await asked()).toEqual(["overrideSalesOrder"]);
});

test("Escape leads from a quote to its row in the list, and from there out", async () => {
  const desk = await orderDesk();
  const { page, answer, asked } = await openComposer(pages, desk);
  const settle = async () => {
    await answer();
    await atRest(desk);
    await answer();
  };
  // Keeps the list from arriving, so that the sheet is first seen without rows. The focus has to
  // find row 501 once they come.
  const release = desk.service.hold(SALES_ORDERS);
  await page.getByRole("button", { name: "All sales orders…" }).press("Enter");
  await answer(); // The sheet opens before its list is loaded.
  release();
  await settle();
  expect(await page.locator(":focus").getAttribute("data-row")).toBe("501");
  const number = page.getByRole("textbox", { name: "Quote number" });
  // A number of nothing but blanks opens no quote: the requests compared at the end contain a
  // single openSalesOrder, and that one comes from the row below.
  await number.fill("  ");
  await press(page, "Enter");
  await number.fill("QT-502");
  // ArrowDown leaves the field for the list, so Enter opens the row of QT-501 and not the QT-502
  // that was typed. Escape comes back to that row, with QT-502 still in the field.
  await press(page, "ArrowDown Enter");
  await settle();
  await press(page, "Escape");
  await settle();
  expect([await focused(page), await number.inputValue()]).toEqual([expect.stringContaining("QT-501"), "QT-502"]);
  await press(page, "Escape");
  await settle();
  expect(await page.getByRole("dialog").count()).toBe(0);
  expect(await asked()).toEqual(["showSalesOrders", "openSalesOrder", "backToSalesOrders", "closeSalesOrders"]);
  expect(await focused(page)).toBe("All sales orders…");
});

test("a row opens its quote though it has only just got new words", async () => {
  const state = await SALES_ORDER_STATES.list();
  const { salesOrders } = state;
  if (!salesOrders) throw new Error("The list isn't open.");
  const { page, push, intents } = await newPages.open("panel", state);
  // Stops the page's performance.now before the new words are pushed. By that clock the click
  // comes at the very moment they appear, however slowly the test runs.
  await page.evaluate(() => {
    const now = performance.now();
    performance.now = () => now;
  });
  // Changes only the time text. The ids stay as they were, so the click must still ask for the
  // first entry's id.
  const entries = salesOrders.entries.map(entry => ({ ...entry, when: "a moment ago" }));
  await push({ ...state, salesOrders: { ...salesOrders, entries } });
  await page.getByText("a moment ago").first().click();
  expect(await intents()).toContainEqual(["openSalesOrder", entries[0]?.id]);
});

test.each(WINDOWS)("with $what all of it is whole and accessible", async ({ worn, ...options }) => {
  const { page, push } = await pages.open("panel", shown(await orderDesk()), {
    reducedMotion: "reduce", // Contrast can't be measured during a fade.
    ...options,
  });
  const isTrack = (html: string) => html.startsWith('<div class="carousel-track"'); // Scrolls on purpose.
  // Gives two lists, elements that spill over and accessibility barriers, so a state without
  // problems compares equal to [[], []].
  const problems = async () => [(await spilling(page)).filter(html => !isTrack(html)), await barriers(page)];
  for (const name of ["unchecked", "list", "notFound"] as const) {
    await push({ ...(await SALES_ORDER_STATES[name]()), ...worn });
    expect(await problems(), name).toEqual([[], []]);
  }
  for (const [name, cards] of [
    ["submitted", 0],
    ["unpaid", 1],
    ["longest", 1],
    ["blocked", 5],
  ] as const) {
    await push({ ...shown(await reviewing(name, "sheet")), ...worn });
    // A locator is looked up anew at each use, so after ArrowRight this same constant stands for
    // the next card's face. In "blocked" it goes through five cards that way.
    const face = page.locator(`dialog ${CARD} .issue-face`);
    for (let card = 1; card <= cards; card += 1) {
      await face.press("Enter");
      expect(await problems(), `${name} ${card}`).toEqual([[], []]);
      // press focuses the face first, so the arrow moves the cards and not a caret inside the card
      // that was just opened.
      await face.press("ArrowRight");
    }
  }
});
