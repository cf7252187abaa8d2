import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { refundCounter } from "../../testing/people/refundCounter";
import { START_REFUND } from "../../testing/service/money/refunds";
import { Refusal } from "../../testing/service/routes";
import { ZOHO } from "../../testing/service/zoho/zoho";

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

type Counter = Awaited<ReturnType<typeof refundCounter>>;
const later = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000);
const SAID = "Refund of INV-501: The card expired.";

/** A refund was started, and its answer is on its way: the card has expired. */
async function refusedLate() {
  const at = await refundCounter();
  await at.choose();
  at.service.next(START_REFUND, { answer: new Refusal(409, { error: "The card expired." }) });
  const answer = at.service.hold(START_REFUND);
  await at.send("startRefund", "501");
  return { at, answer };
}

test.each<{ to: string; goOn: (at: Counter) => void; back?: (at: Counter) => void }>([
  { to: "another record", goOn: at => at.press("selectDocument", "502") },
  { to: "another tab", goOn: at => at.press("switchMode", "customers") },
  { to: "the next customer's quote", goOn: at => at.press("toggleQuoteComposer") },
  { to: "another program", goOn: at => at.app.hidden(), back: at => at.app.shown() },
])("whoever has gone on to $to has a refusal waiting until they have been there", async ({ goOn, back }) => {
  const { at, answer } = await refusedLate();
  goOn(at);
  answer();
  await later(600);
  back?.(at);
  if (back) at.press("selectDocument", "502");
  at.press("switchMode", "items");
  at.press("switchMode", "quotes");
  await later(600);
  expect(at.waiting()).toEqual([SAID]);
  at.press("openLeft", "Refund 501");
  expect([at.section.invoiceID, at.section.editor?.problem, at.waiting()]).toEqual(["501", "The card expired.", []]);
  at.press("switchMode", "items");
  expect(at.waiting()).toEqual([]);
});

test("a refusal that somebody saw for a blink waits, and one that they could read doesn't", async () => {
  const { at, answer } = await refusedLate();
  answer();
  await later(0.3);
  expect([at.section.editor?.problem, at.waiting()]).toEqual(["The card expired.", []]);
  at.press("selectDocument", "502");
  expect(at.waiting()).toEqual([SAID]);
  at.press("selectDocument", "501");
  await later(5);
  at.press("selectDocument", "502");
  expect(at.waiting()).toEqual([]);
});

test("a refusal that somebody hadn't read is there again once they have signed in, or ends when they drop it", async () => {
  const { at, answer } = await refusedLate();
  at.press("selectDocument", "502");
  answer();
  await later(1);
  at.app.connection.useDemo();
  expect(at.waiting()).toEqual([]);
  at.app.connection.returnToConnectedCatalog();
  await later(5);
  expect(at.waiting()).toEqual([SAID]);
  at.press("dropLeft", "Refund 501");
  expect(at.waiting()).toEqual([]);
});

test("a quote that couldn't be loaded is told to whoever has gone on, and ends where it is said", async () => {
  const at = await refundCounter();
  at.press("switchMode", "quotes");
  await later(1);
  at.press("selectDocument", "701");
  at.service.always(`${ZOHO}?path=estimates/701`, { answer: new Refusal(404, { message: "Gone." }) });
  at.press("addSelectedToQuote");
  at.press("switchMode", "customers");
  await later(30);
  expect(at.waiting()).toHaveLength(1);
  const [said = ""] = at.waiting();
  at.press("openLeft", said);
  expect([at.app.quote.notice?.text, at.waiting()]).toEqual([said, []]);
});
