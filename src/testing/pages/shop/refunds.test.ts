import type { Locator } from "playwright-core";
import { expect, onTestFinished, test } from "vitest";
import type { PanelState } from "../../../core/panel/panelView";
import { planAnswer, refundOf } from "../../records/refunds";
import { company } from "../../service/company/company";
import { RefundBook } from "../../service/money/refundBook";
import { PLAN_REFUND } from "../../service/money/refunds";
import { LARGE_TEXT, NORMAL, SMALLEST } from "../../shot";
import { Counter, REFUND_STATES } from "../../states/refundStates";
import { barriers } from "../accessibility";
import { listen } from "../hands/listening";
import { LivePanel } from "../livePanel";
import { aim, LateAnswers, missed } from "../look/standing";
import { onePageForTests } from "../onePage";
import { pagesForTests } from "../pagesForTests";
import { openComposer } from "../quote/composerPage";
import { isInSight, spilling } from "../sight";

const pages = onePageForTests();
const otherPages = pagesForTests();

/** State that confirms every intent the page has sent. */
const answered = (state: PanelState) => ({ ...state, answered: 1_000 });

test("whoever opens a refund types the amounts of its lines one after the other", async () => {
  const { page, push, intents } = await pages.open("panel", await REFUND_STATES.offered(), { viewport: SMALLEST });
  await page.getByRole("button", { name: "Refund or exchange…" }).press("Enter");
  await push(await REFUND_STATES.planning());
  await page.keyboard.press("2"); // Typed before the lines are loaded, and kept for their first field.
  const longest = await REFUND_STATES.longest();
  await push(longest);
  for (const key of ["Tab", "Tab", "1", "Tab", "Tab", "Tab", "Tab", "1", ",", "5"]) await page.keyboard.press(key);
  const field = page.locator(":focus");
  expect(await isInSight(field)).toBe(true);
  await field.press("Enter");
  await push(answered(longest));
  expect(await field.inputValue()).toBe("");
  expect(await intents()).toEqual([
    ["openRefund", "501"],
    ["refundTyping", "501", "line:0:quantity", false, true],
    ["refundLine", "501", "0", "quantity", "2"],
    ["refundLine", "501", "0", "quantity", "2"], // Sent again, because the page wasn't told that the quantity was applied.
    ["refundTyping", "501", "line:0:returned", false, true],
    ["refundLine", "501", "0", "returned", "1"],
    ["refundLine", "501", "0", "returned", "1"],
    ["refundTyping", "501", "line:1:returned", false, true],
    ["refundLine", "501", "1", "returned", "1"],
    ["refundTyping", "501", "line:1:returned", true, false],
    ["refundTyping", "501", "line:1:returned", true, false],
    ["refundLine", "501", "1", "returned", "1,5"],
  ]);
});

test("a figure for a refund that is on its way isn't searched for by whoever goes on", async () => {
  const { page, push } = await pages.open("panel", await REFUND_STATES.offered(), { viewport: SMALLEST });
  await page.getByRole("button", { name: "Refund or exchange…" }).press("Enter");
  const planning = await REFUND_STATES.planning();
  await push(planning);
  await page.keyboard.press("2");
  const search = page.locator(".search-field");
  const before = await search.inputValue();
  await push({ ...planning, focusRequest: planning.focusRequest + 1 }); // Moves the focus to the search field, like Ctrl+2.
  await search.and(page.locator(":focus")).waitFor();
  expect(await search.inputValue()).toBe(before);
});

/** Selects a paid invoice by mouse, and returns the button that opens its refund. */
async function paidInvoice({ app, page }: LivePanel): Promise<Locator> {
  app.search.search("", "invoices");
  app.documents.invoices.statusFilter = "paid";
  const row = page.locator(".result", { hasText: "Paid" }).nth(2);
  await row.click();
  await row.and(page.locator("[aria-selected=true]")).waitFor();
  return page.getByRole("button", { name: "Refund or exchange…" });
}

test("nothing of a refund moves when an answer comes, from its lines to its money", async () => {
  const answers = new LateAnswers();
  const at = await LivePanel.open(pages, company(40), { transport: answers.transport });
  const { page } = at;
  const start = await paidInvoice(at);
  const steps = [
    { act: () => start.click(), comes: page.getByRole("button", { name: "Refund $0.00" }) },
    {
      act: () =>
        page
          .getByRole("textbox", { name: /^Refund quantity/ })
          .first()
          .fill("1"),
      comes: page.getByRole("button", { name: /^Refund \$[1-9]/ }),
    },
  ];
  for (const { act, comes } of steps) {
    answers.hold();
    await act();
    await page.getByRole("progressbar", { name: "Working out the refund" }).waitFor();
    await aim(page);
    answers.release();
    await comes.waitFor();
    expect(await missed(page)).toEqual([]);
  }
});

test("a colleague's refund of the same invoice comes above a half-done one, which stays where the hand is", async () => {
  const at = await LivePanel.open(pages, company(40));
  const { app, page, service } = at;
  await (await paidInvoice(at)).click();
  const field = page.getByRole("textbox", { name: /^Refund quantity/ }).first();
  await field.fill("1");
  await page.getByRole("button", { name: /^Refund \$[1-9]/ }).waitFor();
  await field.hover();
  await aim(page);
  const { id = "", number = "", lines = [] } = app.shownDocument ?? {};
  const all = lines.map(line => ({ lineItemId: line.id, quantity: Number(line.quantity) }));
  service.zoho.of(RefundBook).all = [
    refundOf({ invoiceId: id, invoiceNumber: number, state: "completed", lines: all }),
  ];
  const foot = page.locator(".refund-step");
  await foot.getByText("This invoice has been refunded meanwhile").waitFor();
  expect(await missed(page)).toEqual([]);
  await page.getByRole("button", { name: "Try again" }).click();
  await foot.getByText("so the 1 typed became 0").waitFor();
  expect(await field.inputValue()).toBe("");
});

test("no letter typed at one of its buttons leaves a refund that is being put together", async () => {
  const { page, push, intents } = await pages.open("panel", await REFUND_STATES.chosen());
  await page.getByRole("button", { name: "Everything" }).focus();
  for (const key of ["b", "5", "Backspace", "Control+v"]) await page.keyboard.press(key);
  await page.locator(".refund-money").click();
  await page.keyboard.press("b");
  expect(await intents()).toEqual([]);
  await page.getByRole("button", { name: "Cancel" }).click();
  await push(await REFUND_STATES.offered());
  await page.keyboard.press("b");
  expect(await intents()).toEqual([
    ["closeRefund", "501"],
    ["setQuery", "b"],
  ]);
});

test("a refund's total is heard as it changes, and then what goes back and by which way", async () => {
  const { page, push } = await pages.open("panel", await REFUND_STATES.offered());
  const heard = page.getByRole("status");
  await push(await REFUND_STATES.planned());
  await push(await REFUND_STATES.chosen());
  await heard.getByText(/^\$756\.00 back\.$/).waitFor();
  await push(await REFUND_STATES.handBackAsked());
  await heard.getByText("$756.00 back to the customer: Waiting for staff to hand the money back.").waitFor();
  await heard.getByText("Card · $656.00: Pending in Square.").waitFor();
  await push(await REFUND_STATES.complete());
  await heard.getByText("$50.00 back to the customer: Refund complete. Card · $50.00: Refunded.").waitFor();
});

test("no press that goes on from Start says that its cash was handed back, however late the refund comes", async () => {
  const { page, push, intents } = await otherPages.open("panel", await REFUND_STATES.chosen());
  await page.locator(".refund-step > .primary:not([data-unread])").waitFor();
  await page.clock.install({ time: 0 });
  await page.clock.pauseAt(1_000); // Makes pauses exact, even on a slow machine.
  onTestFinished(() => page.context().clock.resume()); // Other pages share this clock.
  /** Puts both buttons in one place, as happens at many window sizes. */
  const inPlace = (name: string | RegExp) =>
    page.getByRole("button", { name }).evaluate(({ style }) => {
      Object.assign(style, { position: "fixed", zIndex: 1, left: "300px", top: "200px", width: "120px" });
    });
  await inPlace(/^Refund \$/);
  await page.mouse.move(340, 210);
  let place = 340;
  const press = async (pause: number) => {
    await page.clock.runFor(pause);
    place = 686 - place; // Moves the mouse a little, as a hand does.
    await page.mouse.move(place, 210);
    await page.mouse.down();
    await page.mouse.up();
    await page.clock.runFor(50);
    return (await intents()).map(([name]) => name);
  };
  expect(await press(0)).toEqual(["startRefund"]);
  const drawn = push(await REFUND_STATES.handBackAsked());
  await page.clock.runFor(3_000);
  await drawn;
  await inPlace("Yes, confirm it");
  await page.locator("button:hover", { hasText: "Yes, confirm it" }).waitFor();
  for (const pause of [500, 250, 900]) expect(await press(pause)).toEqual(["startRefund"]);
  expect(await press(1_200)).toEqual(["startRefund", "confirmRefund"]);
});

test("whoever comes back to a half-done refund goes on searching", async () => {
  const refund = await REFUND_STATES.chosen();
  const { page, push, intents } = await pages.open("panel", { ...refund, documents: null });
  await page.locator(".search-field").focus();
  await push(refund);
  await page.keyboard.press("b");
  expect(await intents()).toEqual([["setQuery", "b"]]);
});

test("cash that wasn't handed back is asked about by keyboard, and no press of Enter confirms it", async () => {
  const { page, push, intents } = await pages.open("panel", await REFUND_STATES.handBackNow(), { viewport: SMALLEST });
  const focus = page.locator(":focus");
  await page.getByRole("button", { name: "Cash wasn't handed back…" }).press("Enter");
  expect(await focus.innerText()).toBe("Keep the note");
  await focus.press("Enter");
  expect(await focus.innerText()).toBe("Cash wasn't handed back…");
  await focus.press("Enter");
  await page.keyboard.press("Tab");
  await page.keyboard.press("Enter");
  expect(await focus.innerText()).toBe("Cash wasn't handed back…");
  await push(await REFUND_STATES.handBackAsked());
  expect(await focus.innerText()).toContain("Has this cash been handed back");
  await page.keyboard.press("Enter");
  const presses = (await intents()).filter(([name]) => name !== "seeUnread");
  expect(presses).toEqual([["abandonHandBack", expect.any(String), "801"]]);
});

test("money goes out once, however long or often a button is pressed, and the cash is in sight then", async () => {
  const { page, push, intents } = await pages.open("panel", await REFUND_STATES.chosen(), { viewport: SMALLEST });
  const start = page.getByRole("button", { name: "Refund $756.00" });
  await start.dblclick();
  await page.keyboard.down("Enter");
  await page.keyboard.down("Enter");
  await push(await REFUND_STATES.handBackAsked());
  await page.keyboard.down("Enter");
  const confirm = page.getByRole("button", { name: "Yes, confirm it" });
  expect(await isInSight(confirm)).toBe(true);
  await confirm.dblclick();
  expect(await intents()).toEqual([
    ["startRefund", "501"],
    ["startRefund", "501"],
    ["confirmRefund", expect.any(String), "801"],
  ]);
});

test("whoever has started a long refund is asked about its cash next, and has the keyboard there", async () => {
  const { page, push, intents } = await pages.open("panel", await REFUND_STATES.longest(), { viewport: SMALLEST });
  await page.getByRole("button", { name: "Refund $236,250.00" }).focus();
  await push(await REFUND_STATES.handBackLongest());
  const focus = page.locator(":focus");
  expect(await focus.innerText()).toContain("Has this cash been handed back to the customer?");
  expect(await isInSight(focus)).toBe(true);
  await page.keyboard.press("Enter");
  await page.keyboard.press("Tab");
  await page.keyboard.press("Enter");
  expect(await intents()).toEqual([["confirmRefund", "r1", "p2"]]);
});

test("a refund is closed in review once everything about its payments has been said", async () => {
  const { page, intents } = await pages.open("panel", await REFUND_STATES.inReview());
  await page.getByRole("button", { name: "Close in review…" }).press("Enter");
  const form = page.getByRole("group", { name: "Close this refund in review" });
  const close = form.getByRole("button", { name: "Close it" });
  await page.keyboard.type("Paid by check");
  await close.click({ force: true });
  await form.getByRole("radio", { name: "Not handed back" }).click();
  await form.getByRole("textbox", { name: /Cash/ }).fill("1300");
  await form.getByRole("textbox", { name: /Card/ }).fill("0");
  expect(await form.innerText()).toContain("At most $1,200.00 of that payment can be said repaid.");
  await form.getByRole("radio", { name: "Handed back", exact: true }).click();
  await close.click();
  expect((await intents()).filter(([name]) => name !== "keepUnsent")).toEqual([
    [
      "closeRefundReview",
      "r1",
      { reason: "Paid by check", handbacks: { "p1|key": "handed_back" }, repaid: { "p1|key": "1300", "p3|": "0" } },
    ],
  ]);
});

test.each([
  { viewport: { width: 940, height: 590 }, colorScheme: "light" },
  { viewport: SMALLEST, colorScheme: "dark" },
] as const)("at $viewport.width × $viewport.height, $colorScheme, everybody can use it", async options => {
  const { page, push } = await pages.open("panel", await REFUND_STATES.offered(), options);
  for (const name of ["exchange", "longest", "handBackNow", "handBackUnanswered", "inReview"] as const) {
    await push(await REFUND_STATES[name]());
    if (name === "inReview") await page.getByRole("button", { name: "Close in review…" }).click();
    expect(await barriers(page), name).toEqual([]);
    expect(await spilling(page), name).toEqual([]);
  }
});

test("an amount is typed to its end, whatever is worked out meanwhile, also where no line is left to refund", async () => {
  const counter = new Counter();
  await counter.arrive();
  const plan = { lines: [], tenders: [{ paymentId: "802", kind: "card", refundable: 836, share: 0 }] };
  counter.answer(PLAN_REFUND, { plan: planAnswer(plan) });
  const { page, answer } = await openComposer(pages, counter.desk);
  await page.getByRole("button", { name: "Refund or exchange…" }).click();
  await answer();
  await counter.planned();
  await answer();
  const amount = page.getByRole("textbox", { name: "Shipping or goodwill amount" });
  await amount.click();
  for (const digit of "100") {
    await page.keyboard.press(digit);
    await answer(); // The refund is being calculated.
  }
  expect(await amount.inputValue()).toBe("100");
  await counter.planned();
  expect((await counter.until(() => true)).editor?.charges).toBe("100");
});

test("what is heard last of a payment's cash is what stands there", async () => {
  const counter = new Counter();
  await counter.arrive();
  await counter.start();
  const { page, answer } = await openComposer(pages, counter.desk);
  const heard = await listen(page);
  const cash = page.locator(".refund-tenders > li", { hasText: "Cash" });
  const steps = [
    { press: "Not yet: I'm handing it back now", says: "Hand $100.00 back to the customer now, then confirm it." },
    { press: "Cash wasn't handed back…", says: "Cash · $100.00: Only if the customer didn't get this cash." },
    { press: "It wasn't handed back", says: "Has this cash been handed back to the customer?" },
  ];
  for (const { press, says } of steps) {
    await page.getByRole("button", { name: press }).press("Enter");
    await answer(); // At first, the page says that other devices are being notified.
    await expect.poll(() => answer().then(async () => (await heard()).at(-1))).toContain(says);
    if (!press.endsWith("…")) expect(await cash.innerText()).toContain(says);
  }
});

test.each([
  { viewport: NORMAL, worn: {}, what: "a normal window" },
  { viewport: SMALLEST, worn: {}, what: "the smallest window" },
  { viewport: SMALLEST, worn: LARGE_TEXT, what: "large text" },
])("with $what a refund's lines never lie over the buttons of its invoice", async ({ viewport, worn }) => {
  const { documents, ...panel } = await REFUND_STATES.longest();
  const detail = documents?.detail && { ...documents.detail, isPartial: false }; // Uses complete details, because the buttons then have their final place.
  const { page } = await pages.open("panel", { ...panel, ...worn, documents: { ...documents, detail } }, { viewport });
  const covered = await page.evaluate(async () => {
    const pane = document.querySelector(".detail");
    const buttons = [...document.querySelectorAll(".detail-actions button")];
    const found = new Set<string>();
    if (!pane || buttons.length === 0) return ["nothing to look at"];
    for (let top = 0; top < pane.scrollHeight; top += 9) {
      pane.scrollTo({ top, behavior: "instant" });
      await new Promise(requestAnimationFrame);
      const { top: edge, bottom } = pane.getBoundingClientRect();
      for (const button of buttons) {
        const { x, y, width, height } = button.getBoundingClientRect();
        const [left, middle] = [x + width / 2, y + height / 2];
        if (middle <= edge || middle >= bottom) continue;
        const met = document.elementFromPoint(left, middle);
        if (!button.contains(met)) found.add(`${button.ariaLabel} under ${met?.className}`);
      }
    }
    return [...found];
  });
  expect(covered).toEqual([]);
});
