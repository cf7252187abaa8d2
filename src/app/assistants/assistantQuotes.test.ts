/*
 * Tests what happens to a quote that an AI assistant sends while the person has another quote
 * open. It waits in `state` under an ID; taking it up by that ID moves it to `review`, either to
 * import it or to add its lines through Paste a list. Answers carry the review's serial, or null
 * for a list of the person's own, and a wrong one is refused.
 */
import { afterEach, expect, test, vi } from "vitest";
import { plainText } from "../../core/quote/quoteText";
import { dec } from "../../core/values/decimal";
import { listRequests } from "../../main/cabinetList/listRequests";
import { importRequests } from "../../main/quote/importRequests";
import { lineID, Quoting } from "../../testing/people/quoting";
import { clock } from "../http/runtime";

const OPENING = "list:review:1";
// One test replaces the clock, which must not carry over into the next.
afterEach(() => void vi.restoreAllMocks());

/** Composer with one B30_WS, after an AI assistant has sent a quote of two W3030_WS. */
async function sent(rate = "50") {
  // Builds the request from a real draft, then clears it, so the text has the form that the app
  // itself writes. With the default rate of 50, W3030_WS has the price that a pasted list gives it
  // too; another rate can be kept only by importing.
  const at = await Quoting.with("W3030_WS");
  at.send.setRate(lineID("W3030_WS"), rate);
  at.send.setQuantity(lineID("W3030_WS"), "2");
  const request = { quoteText: plainText(at.quote.draft, "USD"), lines: [{ sku: "W3030_WS", quantity: dec("2") }] };
  at.send.clearQuote();
  await at.add("B30_WS");
  expect(at.app.assistantQuotes.receive(request)).toEqual({ status: "shown" });
  return {
    at,
    ask: { ...importRequests(at.app, async () => null), ...listRequests(at.app) },
    quotes: at.app.assistantQuotes,
  };
}

test("an assistant's quote replaces the quote only when the person imports it, and as it was sent", async () => {
  const { at, ask, quotes } = await sent();
  expect(quotes.state).toMatchObject({ id: 1, title: "An AI assistant sent a quote with 1 line.", canAdd: true });
  expect(quotes.state?.detail).toContain("to add to the 1 line on the quote.");
  // No quote waits under 7, so nothing comes under review.
  at.send.reviewHandOff(7, "import");
  expect(quotes.review).toBeNull();
  at.send.reviewHandOff(1, "import");
  // Taking up the quote empties `state` and fills `review`, but the person's lines stay until the
  // import itself.
  expect([quotes.state, quotes.review?.serial, at.lines]).toEqual([null, 1, ["1 B30_WS 100.00"]]);
  expect(ask.importQuoteText("Something else", 2)).toMatch(/no longer under review/);
  // The text passed here isn't what gets imported. The quote goes in as it was sent, which is why
  // the lines below are W3030_WS.
  expect(ask.importQuoteText("Something else", 1)).toBeNull();
  expect([at.lines, quotes.review]).toEqual([["2 W3030_WS 50.00"], null]);
  // The import ended the review, so the same serial can't be used twice.
  expect(ask.importQuoteText("Something else", 1)).toMatch(/no longer under review/);
});

test("its lines are added through Paste a list, which answers for nothing else meanwhile", async () => {
  const { at, ask, quotes } = await sent();
  at.send.reviewHandOff(1, "list");
  const text = quotes.review?.text ?? "";
  // While the list belongs to review 1, an answer with null is refused, and `addList` with null
  // adds nothing.
  expect(ask.matchList(text, null, OPENING)).toMatch(/no longer open/);
  expect(ask.matchList(text, 1, OPENING)).toBeNull();
  at.send.addList(null, OPENING);
  expect(at.lines).toEqual(["1 B30_WS 100.00"]);
  at.send.addList(1, OPENING);
  await at.atRest();
  expect([at.lines, quotes.review, at.app.list.isOpen]).toEqual([["1 B30_WS 100.00", "2 W3030_WS 50.00"], null, false]);
});

test("another quote from an assistant doesn't end the list that somebody is settling", async () => {
  const { at, ask, quotes } = await sent();
  at.send.reviewHandOff(1, "list");
  ask.matchList("2 W3030\n1 TK8", 1, OPENING);
  // Gives the first row a quantity that neither the text nor the assistant's quote has, so the
  // result shows whether this work survived.
  at.send.setListQuantity(0, "12", at.app.list.revision);
  at.send.hideQuoteComposer();
  vi.spyOn(clock, "now").mockReturnValue(clock.now() + 60_000); // A second quote within 5 s would be refused.
  const request = { quoteText: plainText(at.quote.draft, "USD"), lines: [{ sku: "B30_WS", quantity: dec("1") }] };
  expect(quotes.receive(request)).toEqual({ status: "shown" });
  at.send.reviewHandOff(2, "import");
  at.send.handOffReviewClosed(2);
  // The second review has ended the first, but its list stayed open. It now counts as the person's
  // own, so null is the right answer, and the 12 is still there.
  at.send.addList(null, OPENING);
  await at.atRest();
  expect(at.lines).toEqual(["1 B30_WS 100.00", "12 W3030_WS 50.00", "1 TK8_WS 20.00"]);
});

test("a price that the person gave their assistant isn't lost in Paste a list", async () => {
  const { at, ask, quotes } = await sent("40");
  expect(quotes.state).toMatchObject({ canAdd: false, note: expect.stringContaining("W3030_WS is at $40.00") });
  expect(quotes.state?.detail).not.toContain("Add to this quote");
  // A list would add W3030_WS at its usual price and lose the 40, so this is refused. The quote
  // goes on waiting, and the import below can still take it.
  at.send.reviewHandOff(1, "list");
  expect(quotes.review).toBeNull();
  at.send.reviewHandOff(1, "import");
  ask.importQuoteText("", 1);
  expect(at.lines).toEqual(["2 W3030_WS 40.00"]);
});

test("what waits and what is under review outlast a look at the demo", async () => {
  const { at, ask, quotes } = await sent();
  at.send.reviewHandOff(1, "import");
  at.send.tryDemo();
  expect(quotes.review).toBeNull();
  at.app.connection.returnToConnectedCatalog();
  // The demo only hid the review. It returns under its old serial, and the import then works as
  // before.
  expect([quotes.review?.serial, at.lines]).toEqual([1, ["1 B30_WS 100.00"]]);
  expect(ask.importQuoteText("", 1)).toBeNull();
  expect(at.lines).toEqual(["2 W3030_WS 50.00"]);
});

test("a list that was opened for one comes back as the person's own", async () => {
  const { at, ask, quotes } = await sent();
  at.send.reviewHandOff(1, "list");
  await at.lookAtDemo();
  expect(quotes.review).toBeNull();
  // After the demo the list no longer belongs to a review, so null is accepted where serial 1 was
  // needed before.
  expect(ask.matchList(at.app.pasting.state?.text, null, OPENING)).toBeNull();
  at.send.addList(null, OPENING);
  await at.atRest();
  expect(at.lines).toEqual(["1 B30_WS 100.00", "2 W3030_WS 50.00"]);
});

test.each([
  ["Import is closed", ({ at }: Awaited<ReturnType<typeof sent>>) => at.send.handOffReviewClosed(1), "import"],
  ["the list is cancelled", ({ ask }: Awaited<ReturnType<typeof sent>>) => ask.cancelList(1), "list"],
  ["the person signs out", ({ at }: Awaited<ReturnType<typeof sent>>) => at.app.connection.disconnect(), "list"],
] as const)("a review ends when %s, and the quote isn't touched", async (_what, end, kind) => {
  const review = await sent();
  review.at.send.reviewHandOff(1, kind);
  // Some endings may take time, while others return at once; awaiting works for both.
  await end(review);
  expect(review.quotes.review).toBeNull();
  // Serial 1 is refused afterwards for reviews of both kinds.
  expect(await review.ask.importQuoteText("", 1)).toMatch(/no longer under review/);
});

test("a list that an assistant sent is the person's own after the demo, and can still be added", async () => {
  const { at, ask } = await sent();
  at.send.reviewHandOff(1, "list");
  await at.lookAtDemo();
  expect(ask.matchList(at.app.pasting.state?.text ?? "", null, OPENING)).toBeNull();
  at.send.addList(null, OPENING);
  // Adding may still be going on when `addList` returns, so the lines are read once everything has
  // settled.
  await at.atRest();
  expect(at.lines).toEqual(["1 B30_WS 100.00", "2 W3030_WS 50.00"]);
});
