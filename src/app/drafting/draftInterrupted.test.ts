import { expect, test } from "vitest";
import { add, Describing, set } from "../../testing/people/describing";
import { lineID, Quoting } from "../../testing/people/quoting";
import { MemoryService } from "../../testing/service/memoryService";
import { ASSISTANT } from "../../testing/service/quote/assistant";
import { ZohoRecords, zohoItem } from "../../testing/service/zoho/zoho";
import { PRICE_LIST_IDS } from "../../testing/service/zoho/zohoBooks";

/** Draft whose tax exemption can't be applied: Books has two, and the customer has neither. */
const EXEMPT = { lines: [add("W3030_WS", 2)], pricing: { tax: "exempt" } };

test("what couldn't be applied is told, also when Ctrl+Z was pressed while the draft waited", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  await on.say("two w3030, tax exempt", EXEMPT);
  at.send.closeDescribe();
  at.send.setQuantity(lineID("B30_WS"), "5"); // Typed by mistake.
  await at.atRest();
  at.send.undoQuote();
  await at.atRest();
  at.send.openDescribe();
  await on.apply();
  expect(at.lines).toEqual(["1 B30_WS 100.00", "2 W3030_WS 50.00"]);
  expect(on.sheet.reply ?? "").toContain("the tax wasn't changed");
  expect(on.sheet.applied).toMatchObject({ undo: true });
});

test("what couldn't be applied is told, also when the draft waited for the next quote", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  await on.say("two w3030, tax exempt", EXEMPT);
  at.send.closeDescribe();
  at.send.clearQuote();
  at.send.openDescribe();
  await on.apply();
  expect(at.lines).toEqual(["2 W3030_WS 50.00"]);
  expect(on.sheet.reply ?? "").toContain("the tax wasn't changed");
});

test("what only the first of two answers had is in the draft, or is said to be missing", async () => {
  const on = await Describing.with("TK8_WS");
  on.answers({
    lines: [add("W3030_WS", 2), add("B33_WS"), set("TK8_WS", 0)],
    pricing: { discountPercent: 10, delivery: 150 },
    customer: { name: "Pat Lee" },
  });
  await on.say("two w3030, one b33, take the tk8 off, 10% off, delivery 150, for pat lee", {
    lines: [add("W3030_WS", 2), add("B30_WS")],
  });
  const { proposal, history } = on.sheet;
  const told = JSON.stringify([proposal?.details, proposal?.areas, proposal?.problems, history.at(-1)?.leftOut]);
  const isTold = ["10%", "$150.00", "Pat Lee", "TK8_WS"].map(part => [part, told.includes(part)]);
  expect(isTold).toEqual(isTold.map(([part]) => [part, true]));
});

test("a cabinet that only the first of two answers had isn't passed over", async () => {
  const on = await Describing.with("TK8_WS");
  on.answers({ lines: [add("W3030_WS", 2), add("B30_WS", 3), add("B33_WS")] });
  await on.say("two w3030, three b30, one b33", { lines: [add("W3030_WS", 2)] });
  const { proposal, history } = on.sheet;
  expect(JSON.stringify([proposal, history.at(-1)?.leftOut])).toContain("B30_WS");
});

test("what the first turn left out is still in sight when the draft is applied", async () => {
  const on = await Describing.with("B30_WS");
  const first = { lines: [add("W3030_WS", 2), add("B33_WS")] };
  on.answers(first);
  await on.say("two w3030 and a b33", first);
  expect(on.sheet.proposal?.problems).toEqual(["Left out B33_WS: not in the catalog."]);
  for (const count of [3, 4, 5, 6]) await on.say(`make the w3030 ${count}`, { lines: [set("W3030_WS", count)] });
  expect(on.sheet.history.at(-1)?.leftOut).toContain("B33_WS");
  await on.say("then a b30 more", { lines: [add("B30_WS")] });
  expect(on.sheet.history.at(-1)?.leftOut).toBe("");
});

test("another customer who was asked for is offered, or it is said that the quote stays the first one's", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  await at.choose("Ann");
  at.send.openDescribe();
  await on.say("sorry, this is for bill ohio, use his zoho record", {
    customer: { name: "Bill Ohio", zohoCustomer: "Bill Ohio" },
  });
  expect(on.sheet.proposal?.details).toContain("Zoho customer Bill Ohio");
  await on.apply();
  // The quote stays Ann's, so the sheet must not only say "For Bill Ohio."
  expect(at.quote.draft.customer?.name).toBe("Ann Plain");
  expect(`${on.sheet.applied?.customer} ${on.sheet.reply}`).toMatch(/Zoho|Customers|Ann/);
});

for (const [words, question, option, answer, found] of [
  ["two w3030, no toe kick", "Take the TK8 off the quote?", "Take it off", { lines: [set("TK8_WS", 0)] }, "TK8_WS"],
  ["two w3030", "Take the TK8 off the quote?", "Yes, take it off", { lines: [set("TK8_WS", 0)] }, "TK8_WS"],
  [
    "a new kitchen, two w3030",
    "Add to the quote's lines or replace them?",
    "Replace the lines",
    { startOver: true },
    "replaces the quote's lines",
  ],
  [
    "two w3030 for the oak job",
    "Is the project Oak Hill or Oak Park?",
    "Oak Hill",
    { customer: { project: "Oak Hill" } },
    "Project Oak Hill",
  ],
  [
    "two w3030 for ann, use her zoho record",
    "Which Ann?",
    "Ann Plain",
    { customer: { zohoCustomer: "Ann Plain" } },
    "Zoho customer Ann Plain",
  ],
] as const) {
  test(`a pressed answer counts: “${question}” “${option}”`, async () => {
    const on = await Describing.with("B30_WS", "TK8_WS");
    await on.say(words, { lines: [add("W3030_WS", 2)], questions: [{ question, options: [option, "Other"] }] });
    on.answers(answer);
    on.at.send.answerDraftQuestion(option, question);
    await on.settled();
    const { proposal } = on.sheet;
    expect(proposal?.problems).toEqual([]);
    expect(JSON.stringify([proposal?.title, proposal?.details, proposal?.areas])).toContain(found);
  });
}

test("“actually RTA” takes back “assembled”", async () => {
  const on = await Describing.with("B30_WS");
  await on.say("assembled please, and one more b30", { assembly: "assembled", lines: [add("B30_WS")] });
  await on.say("actually rta", { dropAssembly: true });
  expect(on.sheet.proposal?.details ?? []).not.toContain("Assembled");
});

const FOR_ANN = {
  lines: [add("W3030_WS", 2)],
  customer: { name: "Ann Plain", zohoCustomer: "Ann Plain" },
  // biome-ignore lint/suspicious/noThenProperty: the name is the answer's own
  then: ["make picture"],
};
const FOR_ANN_WORDS = "two w3030 for ann plain, use her zoho record, then make a picture";

test("the customer and the picture that were asked for are still offered after one more change", async () => {
  const on = await Describing.with("B30_WS");
  await on.say(FOR_ANN_WORDS, FOR_ANN);
  await on.apply();
  expect(on.sheet.applied).toMatchObject({ customer: expect.stringContaining("Ann Plain"), followUps: [{}] });
  await on.say("and 10% off", { pricing: { discountPercent: 10 } });
  await on.apply();
  expect(on.sheet.applied).toMatchObject({ customer: expect.stringContaining("Ann Plain"), followUps: [{}] });
});

test("they are still offered after a slip on the quote was undone", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  await on.say(FOR_ANN_WORDS, FOR_ANN);
  await on.apply();
  at.send.closeDescribe();
  at.send.setQuantity(lineID("B30_WS"), "5");
  await at.atRest();
  at.send.undoQuote();
  at.send.openDescribe();
  expect(on.sheet.applied).toMatchObject({ customer: expect.stringContaining("Ann Plain"), followUps: [{}] });
});

test("a search that was asked for is still offered after the next turn", async () => {
  const on = await Describing.with("B30_WS");
  await on.say("two w3030, and find the last invoice for ann plain", {
    lines: [add("W3030_WS", 2)],
    commands: ["find invoice for Ann Plain"],
  });
  expect(on.sheet.proposal?.lookups).toHaveLength(1);
  await on.say("and 10% off", { pricing: { discountPercent: 10 } });
  expect(on.sheet.proposal?.lookups).toHaveLength(1);
});

test("nothing of the last customer is offered on the next one's quote, after a draft that had waited", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  await on.say(FOR_ANN_WORDS, FOR_ANN);
  await on.apply();
  await on.say("and a toe kick", { lines: [add("TK8_WS")] });
  at.send.closeDescribe();
  at.send.clearQuote();
  await at.add("B30_WS");
  at.send.openDescribe();
  await on.say("two toe kicks", { lines: [add("TK8_WS")] });
  at.send.discardDraft();
  expect(on.sheet.applied).toBeNull();
});

test("nothing of the last customer is offered on the next one's quote, after an answer that came late", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  await on.say(FOR_ANN_WORDS, FOR_ANN);
  await on.apply();
  const answer = at.service.hold(ASSISTANT);
  on.answers({ message: "The catalog has no 34 inch sink base." });
  at.send.draftQuote("and a 34 sink base");
  at.send.closeDescribe();
  at.send.clearQuote();
  answer();
  await on.settled();
  at.send.openDescribe();
  expect(on.sheet.applied).toBeNull();
});

test("a draft that was applied while its quote was created, and taken back, leaves one quote in Books", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  await at.choose("Ann");
  at.send.openDescribe();
  await on.say("two w3030", { lines: [add("W3030_WS", 2)] });
  at.service.delay = () => 200;
  at.send.closeDescribe();
  at.send.createOrOpenQuoteDraft();
  at.app.quoteActions.showQuoteComposer();
  at.send.openDescribe();
  at.send.applyDraft();
  await on.settled();
  await at.atRest();
  at.app.quoteActions.showQuoteComposer();
  at.send.openDescribe();
  await on.undo();
  at.send.closeDescribe();
  // Books already has exactly this quote, so Create must not make a second one.
  expect(at.lines).toEqual(["1 B30_WS 100.00"]);
  await at.pressCreate();
  expect(at.inBooks).toHaveLength(1);
});

test("a line that a draft loses to a change by hand is named", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  const answer = at.service.hold(ASSISTANT);
  on.answers({ lines: [add("W3030_WS", 2), add("TK8_WS", 3)] });
  at.send.draftQuote("two w3030, three tk8");
  at.send.closeDescribe();
  await at.add("TK8_WS"); // Added while the AI is drafting.
  answer();
  await on.settled();
  at.send.openDescribe();
  const { proposal, reply } = on.sheet;
  expect(JSON.stringify([proposal, reply])).toContain("TK8_WS");
});

test("a draft of which nothing is left doesn't go without a word", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  await on.say("two w3030", { lines: [add("W3030_WS", 2)] });
  at.send.closeDescribe();
  await at.add("W3030_WS");
  expect(at.notice).toContain("A drafted change is waiting for review.");
  at.send.openDescribe();
  expect(on.sheet.proposal ?? on.sheet.reply).not.toBeNull();
});

test("all that was said is back when a draft of two turns is taken back", async () => {
  const on = await Describing.with("B30_WS");
  const { send } = on.at;
  send.typeWords("two w3030", "description");
  await on.say("two w3030", { lines: [add("W3030_WS", 2)] });
  send.typeWords("and 10% off", "change");
  await on.say("and 10% off", { pricing: { discountPercent: 10 } });
  await on.apply();
  await on.undo();
  expect(on.sheet.words).toContain("two w3030");
  expect(on.sheet.words).toContain("10% off");
});

test("one Ctrl+Z takes back a whole kitchen of fifty cabinets", async () => {
  const skus = Array.from({ length: 50 }, (_, place) => `B${place + 10}_WS`);
  const items = skus.map((sku, place) => zohoItem(`${place + 1}`, sku, 5, { rate: 100 }));
  const on = await Describing.at(await new Quoting(new MemoryService(new ZohoRecords(items))).ready());
  const { at } = on;
  await on.say("all of them, 10% off", { lines: skus.map(sku => add(sku)), pricing: { discountPercent: 10 } });
  await on.apply();
  expect(at.lines).toHaveLength(50);
  at.send.closeDescribe();
  at.send.undoQuote();
  expect([at.notice, at.lines.length]).toEqual(["Undid: Applied the draft.", 0]);
});

test("Undo takes back both parts of a draft, also when something was said in between", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  await at.atRest();
  at.send.typeWords("two w3030, ten b30", "description");
  await on.say("two w3030, ten b30", { lines: [add("W3030_WS", 2), set("B30_WS", 10)] });
  on.losesPrices();
  await on.apply();
  expect(on.sheet.proposal?.title).toBe("The rest of the draft");
  await on.say("and 5 off", { pricing: { discountAmount: 5 } });
  await on.apply();
  await on.undo();
  // The text is restored for another draft. If Undo left the two W3030, that draft would add two more.
  expect([on.sheet.words, on.sheet.reply]).toEqual([
    "two w3030, ten b30\nand 5 off",
    "The quote is as it was before the draft.",
  ]);
  expect(at.lines).toEqual(["1 B30_WS 90.00"]);
});
