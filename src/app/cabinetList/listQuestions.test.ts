/*
 * Checks how the AI's suggestions reach a list under review, from the question to the rows and
 * messages that the person sees. Most tests open the same three-line review with `undecided()`,
 * queue, refuse or hold the service's answer, call `ask`, and compare the rows' marks afterwards.
 * Holding an answer leaves time to change the rows or the catalog while the question is pending.
 * The last test goes through the demo, which needs no service.
 */
import { expect, test } from "vitest";
import { catalogOf } from "../../core/catalog/catalog";
import type { InventoryItem } from "../../core/catalog/inventoryItem";
import { dec } from "../../core/values/decimal";
import { Listing } from "../../testing/people/listing";
import { cabinets } from "../../testing/records/cabinets";
import { ASSISTANT, ServiceAI } from "../../testing/service/quote/assistant";
import { Refusal } from "../../testing/service/routes";
import { pricedItems, reviewing } from "../../testing/states/listStates";
import { quoteListState } from "./listState";

/** Opens the review of a pasted list in which only the first of three lines was recognized without AI. */
async function undecided() {
  const at = await reviewing("B30\nzz15\nzz36");
  const { app, service } = at;
  const { list } = app;
  return {
    ...{ list, service },
    replaceCatalog(items: readonly InventoryItem[]) {
      app.catalog.replace(catalogOf(items));
      app.notify();
    },
    ai: service.zoho.of(ServiceAI),
    // Computed anew at each access, so read it after the change that is being checked.
    get pane() {
      const { list: pane } = quoteListState(app);
      if (!pane) throw new Error("No list is under review.");
      return pane;
    },
    // One string per row, such as "Suggested B15_WS", with "-" for a row without an item.
    get marks() {
      return quoteListState(app).list?.rows.map(({ statusLabel, choice }) => `${statusLabel} ${choice?.sku ?? "-"}`);
    },
    settled: () => expect.poll(() => list.questions.underWay).toBeNull(),
  };
}

/**
 * `line` numbers the lines that were asked about, not those of the list: "L1" is "zz15", the
 * list's second line, because "B30" was already matched.
 */
const suggestion = (line: string, sku: string) => ({ line, sku, reason: "It fits.", split: null, join: false });
const answer = (...answers: readonly object[]) => ({ text: JSON.stringify({ answers }) });

test("the AI suggests items for what is open, and the person's own picks stay", async () => {
  const at = await undecided();
  expect(at.pane.assist).toMatchObject({ title: "Ask Quorvel's AI about 2 lines", asking: null, message: null });
  at.ai.toSay.push(answer(suggestion("L1", "B15_WS"), suggestion("L2", "B36_WS")));
  at.list.ask();
  // Does nothing while the first question is under way, which is why the service has received a
  // single request at the end.
  at.list.ask();
  expect(at.pane.assist).toMatchObject({ title: null, asking: "Quorvel's AI is reading 2 lines…" });
  // Picking an item moves no rows, so the question goes on. The answer also suggests B36_WS for
  // this row, but the pick wins.
  at.list.choose(2, "W3036_WS");
  await at.settled();
  expect(at.marks).toEqual(["Matched B30_WS", "Suggested B15_WS", "Picked W3036_WS"]);
  expect(at.pane).toMatchObject({ addDisabled: false, counts: { suggested: 1, picked: 1 } });
  expect(at.pane.settled).toContain(
    "line 2, “zz15”, 1 B15_WS, $134.00, Suggested: Quorvel's AI: It fits\nline 3, “zz36”, 1 W3036_WS",
  );
  expect(at.service.askedOf(ASSISTANT)).toHaveLength(1);
});

test("a question that fails leaves every line as it was, and says why", async () => {
  const at = await undecided();
  const error = { error: "Quorvel's AI is busy. Try again in a minute.", code: "busy" };
  at.service.next(ASSISTANT, { answer: new Refusal(503, error) });
  // Taken before asking, so that the comparison covers all rows, including the matched one.
  const before = at.marks;
  at.list.ask();
  await at.settled();
  expect(at.marks).toEqual(before);
  expect(at.pane.assist).toMatchObject({ message: error.error, failed: true, title: "Ask Quorvel's AI about 2 lines" });
});

test("an answer about lines that are others by now lands nowhere", async () => {
  const at = await undecided();
  const late = at.service.hold(ASSISTANT);
  at.list.ask();
  // Makes sure that the request has reached the service before the rows change, so that an answer
  // is really pending.
  await expect.poll(() => at.service.askedOf(ASSISTANT)).toHaveLength(1);
  // Puts two rows in the place of one, so positions from before the split no longer fit. The
  // pending question is cancelled and a message asks the person to try again.
  at.list.split(1, ["B33", "zz15"], at.list.revision);
  const before = at.marks;
  late();
  expect(at.pane.assist).toMatchObject({
    asking: null,
    message: "The list changed while Quorvel's AI was reading it. Ask again.",
  });
  // Gives the released answer a turn of the event loop to arrive; comparing at once would prove
  // nothing.
  await new Promise(resolve => setTimeout(resolve));
  expect(at.marks).toEqual(before);
  at.list.ask();
  // Unlike a split, closing the list leaves no message behind.
  at.list.close();
  expect(at.list.questions).toMatchObject({ underWay: null, outcome: null });
});

test("an answer lands in the catalog as it is when it comes", async () => {
  const at = await undecided();
  at.ai.toSay.push(answer(suggestion("L1", "B15_WS"), suggestion("L2", "B36_WS")));
  const late = at.service.hold(ASSISTANT);
  at.list.ask();
  await expect.poll(() => at.service.askedOf(ASSISTANT)).toHaveLength(1);
  // While the answer is held, B36_WS disappears and B15_WS gets a new rate. The suggestion for the
  // missing item is dropped, so its row stays "Not found", and the other is priced at 1 x $7.00.
  const items = pricedItems().filter(({ sku }) => sku !== "B36_WS");
  at.replaceCatalog(items.map(item => (item.sku === "B15_WS" ? { ...item, rate: dec("7") } : item)));
  // Lets the changed catalog be prepared for matching before the answer is released.
  await at.list.preparation.settled;
  late();
  await at.settled();
  expect(at.marks).toEqual(["Matched B30_WS", "Suggested B15_WS", "Not found -"]);
  expect(at.pane.rows[1]?.lineTotal).toBe("$7.00");
});

// "w30" fits both cabinets, so the line stays open and can be asked about. `answerOf` takes the
// demo's answer from the review itself, without calling `ask` on the assistant.
test("the demo suggests what the rules found, and sends nothing", async () => {
  const at = Listing.against(cabinets("W3030_WS", "W3036_WS")).match("w30");
  expect(at.pane.assist.title).toBe("Ask the demo about 1 line");
  at.send.askListAssistant();
  await expect.poll(() => at.rows).toEqual([expect.stringMatching(/^Suggested 1 W30/)]);
});
