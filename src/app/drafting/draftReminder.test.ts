import { expect, test } from "vitest";
import { add, Describing, set } from "../../testing/people/describing";
import { ASSISTANT } from "../../testing/service/quote/assistant";

const WAITING = "A drafted change is waiting for review. It isn't on the quote yet.";

test("a draft that isn't applied is named once before the quote goes out, and not to the next customer", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  await at.choose("Ann");
  at.send.openDescribe();
  await on.say("two more b30", { lines: [add("B30_WS", 2)] });
  at.send.closeDescribe();
  const copy = async () => {
    await at.copy();
    await new Promise(resolve => setTimeout(resolve, 450)); // Enough time to read the question.
    return at.notice ?? "";
  };
  const asked = `${WAITING} Copy again if that's right.`;
  expect([await copy(), await copy(), await copy()]).toEqual([asked, WAITING, WAITING]);
  at.send.openDescribe();
  await on.say("three", { lines: [set("B30_WS", 4)] });
  at.send.closeDescribe();
  expect(await copy()).toBe(asked);
  await at.choose("Bill");
  expect(await copy()).not.toContain("drafted change");
});

test("a change that is still being drafted is named before the quote goes out, and not on the next quote", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  on.answers({ lines: [add("B30_WS", 2)] });
  let arrive = () => {};
  at.service.next(ASSISTANT, { late: new Promise<void>(resolve => (arrive = resolve)) });
  at.send.draftQuote("two more b30");
  at.send.closeDescribe();
  await at.copy();
  expect(at.notice).toBe("A change is still being drafted. It isn't on the quote yet. Copy again if that's right.");
  at.send.clearQuote();
  arrive();
  await on.settled();
  await at.add("W3030_WS");
  expect(at.notice ?? "").not.toContain("drafted");
});

test("a change is named while it is being drafted, also after a draft for the former customer", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  await at.choose("Ann");
  at.send.openDescribe();
  await on.say("two more b30", { lines: [add("B30_WS", 2)] });
  await on.apply();
  at.send.closeDescribe();
  await at.choose("Bill");
  at.send.openDescribe();
  const answer = at.service.hold(ASSISTANT);
  at.send.draftQuote("and a w3030");
  at.send.closeDescribe();
  expect(at.notice).toContain("A change is still being drafted.");
  answer();
  await on.settled();
});

test("a waiting draft is named again when the cleared quote is back", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  await on.say("two more b30", { lines: [add("B30_WS", 2)] });
  at.send.closeDescribe();
  at.send.clearQuote();
  expect(at.notice ?? "").not.toContain(WAITING);
  at.send.undoQuote();
  await at.atRest();
  expect(at.notice).toContain(WAITING);
});

test("nothing is said of a draft whose changes the person has made by hand", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  await on.say("a w3030 and 10% off", { lines: [add("W3030_WS")], pricing: { discountPercent: 10 } });
  at.send.closeDescribe();
  await at.add("W3030_WS");
  expect(at.notice).toContain(WAITING);
  at.takePercentOff("10");
  await at.atRest();
  expect(at.notice ?? "").not.toContain(WAITING);
});

test("a question that the AI has asked is still open when the sheet is closed", async () => {
  const on = await Describing.with("B30_WS");
  const question = { question: "Which pantry?", options: ["18 wide", "24 wide"] };
  await on.say("and a pantry", { questions: [question] });
  on.at.send.closeDescribe();
  expect(on.at.notice).toContain(WAITING);
});

test("an answer without a draft is told until it is read", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  on.answers({ message: "There is no B33 in the catalog." });
  at.send.draftQuote("swap the b30 for a b33");
  at.send.closeDescribe();
  await on.settled();
  const unread = "What you described changed nothing on the quote. Open Describe… to see why.";
  expect(at.notice).toContain(unread);
  at.send.openDescribe();
  at.send.closeDescribe();
  expect(at.notice ?? "").not.toContain(unread);
});
