/*
 * Checks the composer's form for a new customer and the question it asks when a step in Zoho is
 * unconfirmed. Some tests join the page to a live app through openComposer, so requests take
 * effect in at and answer() carries the result back. Others open the panel with a fixed state and
 * push the next one, which shows how the page reacts to a change without any app behind it. Focus,
 * modality and announcements are checked beside the requests, as much of the behaviour is for
 * keyboard and screen reader.
 */
import { describe, expect, test } from "vitest";
import { Refusal } from "../../service/routes";
import { ZOHO_WRITE } from "../../service/zoho/zoho";
import { LARGE_TEXT, SMALLEST, WINDOWS } from "../../shot";
import { NEW_CUSTOMERS, newcomer } from "../../states/newCustomerStates";
import { inheriting, kitchen, shown } from "../../states/quoteStates";
import { statesOf } from "../../states/statesOf";
import { barriers } from "../accessibility";
import { listen } from "../hands/listening";
import { pagesForTests } from "../pagesForTests";
import { isInSight, isSeen, spilling } from "../sight";
import { focused, openComposer, press } from "./composerPage";

const pages = pagesForTests();

describe("the form", () => {
  test("is filled in from top to bottom, and created with the last letter, by keyboard alone", async () => {
    const at = await newcomer();
    const { page, answer, asked } = await openComposer(pages, at);
    // Holds the label of each field as the focus reaches it: five in the loop and the sixth after
    // it, which proves the Tab order.
    const stops = [];
    for (const text of ["Ann", "Lee", "ann@lee.example", "555", "Lee kitchen"]) {
      stops.push(await focused(page));
      await page.keyboard.type(text);
      await press(page, "Tab");
    }
    stops.push(await focused(page));
    await page.keyboard.type("950");
    // Pressed straight after the last digit, without leaving the field. The form's text has to be
    // sent before the draft is created, or the amount "950" would be missing from it.
    await press(page, "Control+Enter");
    expect(stops.join(", ")).toBe(
      "Customer first name, Customer last name, Email (optional), Phone (optional), Deal name, Deal amount",
    );
    expect((await asked()).slice(-2)).toEqual(["updateNewCustomer", "createOrOpenQuoteDraft"]);
    await answer();
    await at.atRest();
    expect(at.quote.newCustomer.current).toMatchObject({
      form: { firstName: "Ann", lastName: "Lee", email: "ann@lee.example", phone: "555", amount: "950" },
      progress: { linkVerified: true },
    });
  });

  test("doesn't hide in a low pane whose lines the quote has, and what takes them off", async () => {
    const at = await inheriting();
    at.send.startNewCustomerQuote();
    await at.atRest();
    const { page } = await pages.open("panel", { ...shown(at), ...LARGE_TEXT }, { viewport: SMALLEST });
    expect(await page.locator(".quote-create > p").count()).toBe(1); // The text that says why there is no quote yet takes room, too.
    await expect.poll(() => isSeen(page.getByRole("button", { name: "Take them off" }))).toBe(true);
  });

  test("takes the focus when it is new, and leaves it to the search when somebody comes back to it", async () => {
    const at = await kitchen();
    const { page, answer } = await openComposer(pages, at);
    await page.getByRole("button", { name: "New customer" }).press("Enter");
    await answer();
    expect(await focused(page)).toBe("Customer first name");
    await page.keyboard.type("Ann");
    await answer();
    // Two toggles, each answered, so the page really sees the composer go and come back.
    for (const _ of ["hidden", "shown"]) {
      at.send.toggleQuoteComposer();
      await answer();
    }
    expect(await focused(page)).toBe(shown(at).searchLabel);
  });

  test("takes it for each next customer, and not when somebody comes back to an earlier one", async () => {
    const at = await newcomer({ firstName: "Ann", lastName: "Lee", dealName: "Lee kitchen" });
    const { page, answer } = await openComposer(pages, at);
    await answer();
    // The write is to be refused, and only after a delay, so that the next customer's quote is
    // begun while this one is still being created.
    at.service.next(ZOHO_WRITE, { answer: new Refusal(403, { error: "No." }) });
    at.service.delay = () => 500;
    at.send.createOrOpenQuoteDraft();
    // Without this wait the next quote could begin before Zoho was asked, and there would be no
    // work to leave behind.
    await expect.poll(() => at.service.askedOf(ZOHO_WRITE)).toHaveLength(1);
    // The focus is parked in the search, so that the move to the first name can be told from a
    // focus that was there already.
    await page.getByLabel("Search items").focus();
    at.send.startNewCustomerQuote();
    await expect.poll(() => at.app.quotes.leftWork).toHaveLength(1);
    await answer();
    expect(await focused(page)).toBe("Customer first name");
    // Parked there again, but this time it has to stay, since Ann Lee's form isn't new.
    await page.getByLabel("Search items").focus();
    at.send.openLeft(at.app.quotes.all.at(-1)?.id);
    await answer();
    expect([at.quote.newCustomer.name, await focused(page)]).toEqual(["Ann Lee", "Search items"]);
  });

  test("isn't left by the second click on the button that began it", async () => {
    const { page, answer, asked } = await openComposer(pages, await newcomer());
    await page.getByRole("button", { name: "Existing customer" }).hover();
    // A clickCount of 2 makes this the second half of a double click, whose first half was on the
    // button that stood here before. The loop variable hides the imported press inside this line.
    for (const press of ["down", "up"] as const) await page.mouse[press]({ clickCount: 2 });
    await answer();
    expect(await asked()).toEqual([]);
  });

  test("keeps the focus while Zoho is at work, and takes no letter and no click", async () => {
    const { page, push, intents } = await pages.open("panel", await NEW_CUSTOMERS.filled());
    // Listening starts before the push, as the announcement is made when the new state arrives.
    const heard = await listen(page);
    await page.getByLabel("Customer last name").focus();
    await push(await NEW_CUSTOMERS.creating());
    await press(page, "x");
    // With force, Playwright clicks without waiting for the control to be enabled. The absent
    // Stage field then shows that the options stayed shut.
    await page.getByText("CRM deal options").click({ force: true });
    expect(await page.getByLabel("Stage").count()).toBe(0);
    expect([await focused(page), await intents()]).toEqual(["Customer last name", []]);
    expect(await page.locator(".new-customer-head").innerText()).toContain("Creating CRM lead…");
    await expect.poll(async () => (await heard()).join(" ")).toContain("Creating the customer and the quote…");
  });

  test("opens the deal's options when the pipeline has to be chosen again", async () => {
    const { page, push } = await pages.open("panel", await NEW_CUSTOMERS.filled());
    expect(await page.getByLabel("Pipeline").count()).toBe(0);
    await push(await NEW_CUSTOMERS.choicesGone());
    expect(await page.getByLabel("Pipeline").count()).toBe(1);
  });
});

test("a quote that was made for somebody new has a line in sight in the smallest window", async () => {
  const { page } = await pages.open("panel", await NEW_CUSTOMERS.created(), { viewport: SMALLEST });
  expect(await isInSight(page.getByLabel("Quantity of").first())).toBe(true);
});

describe("an unconfirmed step", () => {
  const ask = "I checked Zoho…";

  test("is in sight, wherever the quote was scrolled to, and moves no field", async () => {
    const { page, push } = await pages.open("panel", await NEW_CUSTOMERS.creating(), { viewport: SMALLEST });
    // The box is measured against the viewport, so a field that was pushed down or scrolled would
    // give other numbers.
    const place = () => page.getByLabel("Deal name").boundingBox();
    const before = await place();
    await push(await NEW_CUSTOMERS.unconfirmed());
    expect(await place()).toEqual(before);
    await page.locator(".quote-sheet").evaluate(sheet => sheet.scrollTo(0, sheet.scrollHeight));
    // A trial click checks that the button can be hit, with nothing covering it, but doesn't press
    // it.
    await page.getByRole("button", { name: ask }).click({ trial: true });
  });

  // The focus starts on Cancel, so the number of Tabs picks the answer: none cancels, one sends
  // findSeenStep and two send retryCheckedStep. Null keys stand for a mouse click near the
  // window's corner.
  test.each([
    { by: "Cancel", keys: "Enter", sent: [] },
    { by: "Escape", keys: "Escape", sent: [] },
    { by: "a press outside", keys: null, sent: [] },
    { by: "what is there", keys: "Tab Enter", sent: [["findSeenStep"]] },
    { by: "what isn't", keys: "Tab Tab Enter", sent: [["retryCheckedStep"]] },
  ])("is asked about, and $by closes only the question", async ({ keys, sent }) => {
    const { page, intents, lastReport } = await pages.open("panel", await NEW_CUSTOMERS.unconfirmed());
    await page.getByRole("button", { name: ask }).press("Enter");
    expect([await focused(page), await lastReport()]).toEqual(["Cancel", expect.objectContaining({ modal: true })]);
    if (keys) await press(page, keys);
    else await page.mouse.click(5, 5);
    expect(await page.getByRole("dialog").count()).toBe(0);
    // Once the question is closed, the focus must be back on the button that opened it, and the
    // panel no longer modal.
    expect([await focused(page), await lastReport()]).toEqual([ask, expect.objectContaining({ modal: false })]);
    expect(await intents()).toEqual(sent);
  });

  test("is no longer asked about when there is none", async () => {
    const { page, push } = await pages.open("panel", await NEW_CUSTOMERS.unconfirmed());
    await page.getByRole("button", { name: ask }).click();
    // This state has no unconfirmed step, so the open question must go by itself.
    await push(await NEW_CUSTOMERS.refused());
    expect(await page.getByRole("dialog").count()).toBe(0);
  });
});

test.each(WINDOWS)("with $what each state of the form is whole and accessible", async ({ worn, ...options }) => {
  const first = await NEW_CUSTOMERS.filled();
  const { page, push } = await pages.open("panel", first, { ...options, reducedMotion: "reduce" });
  await page.getByRole("button", { name: "CRM deal options" }).press("Enter");
  for (const [name, state] of await statesOf(NEW_CUSTOMERS)) {
    // worn is spread last, so that it wins over the same fields in the state.
    await push({ ...state, ...worn });
    const cut = (await spilling(page)).filter(box => !box.startsWith("<input")); // Input fields scroll their text.
    expect(cut, name).toEqual([]);
    // Compared by identity: the row in WINDOWS must hold the LARGE_TEXT object itself, as a copy
    // would bring the accessibility check back for it.
    if (worn !== LARGE_TEXT) expect(await barriers(page), name).toEqual([]);
  }
});
