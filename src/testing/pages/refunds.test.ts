/*
 * Drives the refund section by keyboard and mouse and checks which requests leave the page, above
 * all that none goes out twice or by accident. Nothing answers the page by itself, so a test
 * pushes the next state from REFUND_STATES at the point where an answer would come. The intents at
 * the end cover the whole test, including the presses that must send nothing.
 */
import { expect, test } from "vitest";
import type { PanelState } from "../../core/panel/panelView";
import { barriers } from "./accessibility";
import { pagesForTests } from "./pagesForTests";
import { REFUND_STATES } from "./refundStates";
import { isInSight, spilling } from "./sight";

const pages = pagesForTests();
const SMALLEST = { width: 720, height: 460 };

/** A state that knows of all that the page has sent. */
const answered = (state: PanelState) => ({ ...state, answered: 1_000 });

test("whoever opens a refund types the amounts of its lines one after the other", async () => {
  const { page, push, intents } = await pages.open("panel", REFUND_STATES.offered(), { viewport: SMALLEST });
  await page.getByRole("button", { name: "Refund or exchange…" }).press("Enter");
  // The plan arrives after the screen has opened. The test then types without focusing anything,
  // so the first quantity must have taken the focus itself.
  await push(REFUND_STATES.planning(), REFUND_STATES.longLines());
  // The second Tab reaches the returned amount of the same line, and ArrowDown the same column one
  // line below. An amount is sent when its field is left or Enter is pressed, not at each key. The
  // flag of refundTyping is false for the first key in a field and true for the next ones.
  for (const key of ["2", "Tab", "Tab", "1", "ArrowDown", "1", ",", "5"]) await page.keyboard.press(key);
  const field = page.locator(":focus");
  expect(await isInSight(field)).toBe(true);
  await field.press("Enter");
  await push(answered(REFUND_STATES.longLines()));
  expect(await field.inputValue()).toBe("");
  expect(await intents()).toEqual([
    ["openRefund", "501"],
    ["refundTyping", "line:0:quantity", false],
    ["refundLine", "0", "quantity", "2"],
    ["refundTyping", "line:0:returned", false],
    ["refundLine", "0", "returned", "1"],
    ["refundTyping", "line:1:returned", false],
    ["refundTyping", "line:1:returned", true],
    ["refundTyping", "line:1:returned", true],
    ["refundLine", "1", "returned", "1,5"],
  ]);
});

test("cash that wasn't handed back is asked about by keyboard, and no press of Enter confirms it", async () => {
  const { page, push, intents } = await pages.open("panel", REFUND_STATES.handBackNow(), { viewport: SMALLEST });
  const button = page.getByRole("button", { name: "Cash wasn't handed back…" });
  const focus = page.locator(":focus");
  await button.press("Enter");
  // The question opens on the answer that changes nothing, so a second Enter backs out.
  expect(await focus.innerText()).toBe("Keep the note");
  await focus.press("Enter");
  expect(await focus.innerText()).toBe("Cash wasn't handed back…");
  await focus.press("Enter");
  // Confirming takes a deliberate Tab to the other button.
  await page.keyboard.press("Tab");
  await page.keyboard.press("Enter");
  expect(await focus.innerText()).toBe("Cash wasn't handed back…");
  await push(REFUND_STATES.handBackAsked());
  expect(await focus.innerText()).toContain("Has this cash been handed back");
  // The new question has the focus as a whole, not its button, so this Enter must send nothing.
  await page.keyboard.press("Enter");
  expect(await intents()).toEqual([["abandonHandBack", "r1", "p1"]]);
});

test("money goes out once, however long or often a button is pressed", async () => {
  const { page, push, intents } = await pages.open("panel", REFUND_STATES.chosen());
  const start = page.getByRole("button", { name: "Refund $756.00" });
  // The double click counts as one startRefund. The second one comes from the first press of Enter
  // below, and its repeat adds none.
  await start.dblclick();
  await start.focus();
  await page.keyboard.down("Enter");
  await page.keyboard.down("Enter");
  await push(REFUND_STATES.handBackAsked());
  // Enter is still held when the question appears, and this repeat must not confirm it.
  await page.keyboard.down("Enter");
  await page.getByRole("button", { name: "Yes, confirm it" }).dblclick();
  expect(await intents()).toEqual([["startRefund"], ["startRefund"], ["confirmRefund", "r1", "p1"]]);
});

test("a refund is closed in review once everything about its payments has been said", async () => {
  const { page, intents } = await pages.open("panel", REFUND_STATES.longest());
  await page.getByRole("button", { name: "Close in review…" }).press("Enter");
  const form = page.getByRole("group", { name: "Close this refund in review" });
  const close = form.getByRole("button", { name: "Close it" });
  await page.keyboard.type("Paid by check");
  // force skips Playwright's wait for an enabled button. The form isn't complete yet, so this
  // click must leave no intent.
  await close.click({ force: true });
  await form.getByRole("radio", { name: "Not handed back" }).click();
  // 1300 is more than the 1200 of the cash payment and so brings up the message about the most
  // that can be said.
  await form.getByRole("textbox", { name: /Cash/ }).fill("1300");
  await form.getByRole("textbox", { name: /Card/ }).fill("0");
  expect(await form.innerText()).toContain("At most $1,200.00 of that payment can be said repaid.");
  // Without exact the name would also match "Not handed back".
  await form.getByRole("radio", { name: "Handed back", exact: true }).click();
  await close.click();
  // The answers are keyed by payment and hand-back key, joined by a bar. The card p3 has no such
  // key, so its own ends with the bar.
  expect(await intents()).toEqual([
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
  const { page, push } = await pages.open("panel", REFUND_STATES.offered(), options);
  for (const name of ["exchange", "longLines", "handBackNow", "longest"] as const) {
    await push(REFUND_STATES[name]());
    // The form for closing is hidden until asked for, so it is opened to be checked along with the
    // rest.
    if (name === "longest") await page.getByRole("button", { name: "Close in review…" }).click();
    expect(await barriers(page), name).toEqual([]);
    expect(await spilling(page), name).toEqual([]);
  }
});
