import { expect, test } from "vitest";
import { add, Describing, set } from "../../testing/people/describing";
import { lookUp } from "../../testing/people/office";
import { lineID, type ShopSKU } from "../../testing/people/quoting";
import { PRICE_LIST_IDS } from "../../testing/service/zoho/zohoBooks";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";

/** Quote with a price list, so that each line change has to wait for a price. */
async function withList(...skus: readonly ShopSKU[]): Promise<Describing> {
  const on = await Describing.with(...skus);
  on.at.send.selectPriceList(PRICE_LIST_IDS.trade);
  await on.at.atRest();
  return on;
}

/** Line changes of the draft, such as "2 → 0 B30_WS". */
function changes({ session }: Describing): readonly string[] {
  return (session.proposal?.changes ?? []).map(({ before, after, sku }) => `${before} → ${after} ${sku}`);
}

for (const next of ["another quote from Books", "an empty one"] as const) {
  test(`a draft for Pat Lee never lands on ${next} that was asked for before Apply`, async () => {
    const on = await withList("B30_WS", "TK8_WS");
    const { at } = on;
    const items = [{ name: "Shelf", quantity: 2, rate: "10.00", item_total: "20.00" }];
    const quote = { customer_id: "11", customer_name: "Ann Plain", total: 20, line_items: items };
    at.service.zoho.of(Documents).set("quotes", [zohoDocument("quotes", "501", quote)]);
    await on.say("two w3030 for pat lee, 617 555 0134, 10% off, delivery 150", {
      lines: [add("W3030_WS", 2)],
      customer: { name: "Pat Lee", phone: "617 555 0134" },
      pricing: { discountPercent: 10, delivery: 150 },
    });
    at.send.closeDescribe();
    await lookUp(at.app, "quotes", "501");
    at.app.quoteActions.showQuoteComposer();
    at.service.delay = () => 500;
    at.send.setQuantity(lineID("TK8_WS"), "5"); // Everything after this change waits for its price.
    if (next === "an empty one") at.send.clearQuote();
    else {
      at.app.search.switchMode("quotes");
      at.send.addSelectedToQuote();
      at.app.quoteActions.showQuoteComposer();
    }
    at.send.openDescribe();
    await on.apply();
    await at.atRest();
    const { sheet, draft } = at.quote.state;
    expect([sheet.prospectName, sheet.phone, draft.discount]).toEqual(["", "", null]);
  });
}

for (const [second, answer] of [
  ["says that the old one stays", { lines: [], message: "There is no B33, so I left the B30 on." }],
  ["keeps the old one", { lines: [set("B30_WS", 1)], message: "There is no B33, so I left the B30 on." }],
] as const) {
  test(`the B30 isn't taken off for a B33 that the catalog lacks, when the AI's second answer ${second}`, async () => {
    const on = await Describing.with("B30_WS", "TK8_WS");
    on.answers({ lines: [set("B30_WS", 0), add("B33_WS")] });
    await on.say("swap the b30 for a b33", answer);
    expect(changes(on)).toEqual([]);
  });
}

test("an upper that only the first answer had isn't lost when the second has as many pieces", async () => {
  const on = await Describing.with("TK8_WS");
  on.answers({ lines: [add("B60_WS"), add("W3030_WS")] });
  await on.say("60 inches of bases and a w3030", { lines: [add("B30_WS", 2)] });
  const { proposal, history } = on.sheet;
  expect(JSON.stringify([proposal, history.at(-1)?.leftOut])).toContain("W3030_WS");
});

test("what the second answer puts right isn't on the draft twice", async () => {
  const on = await Describing.with("TK8_WS");
  on.answers({ lines: [add("B30_WS", 2), add("B33_WS", 2)] });
  await on.say("two b30 assembled and two b33", { lines: [add("B30_WSx", 2)], message: "There is no B33." });
  expect(changes(on)).toEqual(["0 → 2 B30_WSx"]);
});

test("a discount that the second answer puts right is the second's", async () => {
  const on = await Describing.with("B30_WS");
  on.answers({ lines: [add("W3030_WS", 2), add("B33_WS")], pricing: { discountPercent: 10 } });
  await on.say("two w3030, a b33, 10 off", { lines: [add("W3030_WS", 2)], pricing: { discountAmount: 10 } });
  expect(on.sheet.proposal?.details).toEqual(["$10.00 off"]);
});

for (const way of ["Ctrl+Z", "Undo in the sheet"] as const) {
  test(`a draft that landed in part and was taken back by ${way} is whole again, or says what is missing`, async () => {
    const on = await withList("B30_WS");
    const { at } = on;
    at.send.typeWords("two w3030, ten b30", "description");
    await on.say("two w3030, ten b30", { lines: [add("W3030_WS", 2), set("B30_WS", 10)] });
    on.losesPrices();
    await on.apply();
    expect(at.lines).toEqual(["1 B30_WS 90.00", "2 W3030_WS 45.00"]);
    if (way === "Ctrl+Z") {
      at.send.closeDescribe();
      at.send.undoQuote();
      await at.atRest();
      at.send.openDescribe();
    } else await on.undo();
    expect(at.lines).toEqual(["1 B30_WS 90.00"]);
    const { proposal, reply, words } = on.sheet;
    expect(JSON.stringify([proposal, reply, words]).toUpperCase()).toContain("W3030");
  });
}

for (const [what, press, own] of [
  ["a count", ({ at }: Describing) => at.send.setQuantity(lineID("TK8_WS"), "5"), "5 TK8_WS 20.00"],
  ["the customer", ({ at }: Describing) => at.pick("Ann"), "Ann Plain"],
  ["another price list", ({ at }: Describing) => at.send.selectPriceList(""), "no list"],
] as const) {
  test(`Ctrl+Z after Apply leaves ${what} that was still on its way when Apply was pressed`, async () => {
    const on = await withList("B30_WS", "TK8_WS");
    const { at } = on;
    await on.say("two w3030", { lines: [add("W3030_WS", 2)] });
    at.send.closeDescribe();
    at.service.delay = () => 300;
    if (what === "another price list") at.send.setQuantity(lineID("TK8_WS"), "3");
    await press(on);
    at.send.openDescribe();
    await on.apply();
    expect(on.sheet.reply).toContain("has changed since");
    await on.apply();
    await at.atRest();
    const seen = () => [...at.lines, at.quote.draft.customer?.name, at.quote.draft.priceList ? "list" : "no list"];
    expect(seen()).toContain(own);
    at.quote.undo();
    await at.atRest();
    expect(at.notice).toBe("Undid: Applied the draft.");
    expect(seen()).toContain(own);
  });
}

test("a count that was typed right before Apply isn't written over without a word", async () => {
  const on = await withList("B30_WS");
  const { at } = on;
  await on.say("one more b30", { lines: [add("B30_WS")] });
  at.send.closeDescribe();
  at.service.delay = () => 300;
  at.send.setQuantity(lineID("B30_WS"), "5");
  at.send.openDescribe();
  await on.apply();
  await at.atRest();
  expect(at.lines).toEqual(["5 B30_WS 90.00"]);
});

test("an item that was added right before Apply isn't said to have changed in the catalog", async () => {
  const on = await withList("B30_WS");
  const { at } = on;
  await on.say("a w3030", { lines: [add("W3030_WS")] });
  at.send.closeDescribe();
  at.service.delay = () => 300;
  at.press("W3030_WS");
  at.app.quoteActions.showQuoteComposer();
  at.send.openDescribe();
  await on.apply();
  await at.atRest();
  expect(on.sheet.reply).not.toContain("changed in the catalog");
});

test("after a slip and its Ctrl+Z, both still on their way at Apply, the draft is a step of its own", async () => {
  const on = await withList("B30_WS", "TK8_WS");
  const { at } = on;
  await on.say("two w3030", { lines: [add("W3030_WS", 2)] });
  at.send.closeDescribe();
  at.service.delay = () => 300;
  at.send.setQuantity(lineID("TK8_WS"), "5");
  at.send.undoQuote();
  at.send.openDescribe();
  await on.apply();
  await at.atRest();
  if (on.sheet.failed) await on.apply();
  expect(on.sheet.applied?.undo).toBe(true);
  expect(at.quote.edits.undoTitle).toBe("Applied the draft");
  await on.undo();
  expect(at.lines).toEqual(["1 B30_WS 90.00", "1 TK8_WS 20.00"]);
});

test("after Ctrl+Z the sheet doesn't say that the draft is on the quote, and the words are back", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  at.send.typeWords("two w3030 for pat lee", "description");
  await on.say("two w3030 for pat lee", { lines: [add("W3030_WS", 2)], customer: { name: "Pat Lee" } });
  await on.apply();
  at.send.closeDescribe();
  at.send.undoQuote();
  await at.atRest();
  at.send.openDescribe();
  expect(at.lines).toEqual(["1 B30_WS 100.00"]);
  expect([on.sheet.reply ?? "", on.sheet.words]).toEqual([
    expect.not.stringContaining("Added 1 line"),
    "two w3030 for pat lee",
  ]);
});

for (const [question, option, answer] of [
  ["Add delivery for $150?", "No, pickup", { pricing: { delivery: 150 } }],
  ["Start the quote over?", "No, add to it", { startOver: true }],
  ["Use Ann Plain's record in Zoho?", "No, a new customer", { customer: { zohoCustomer: "Ann Plain" } }],
] as const) {
  test(`“${question}” “${option}” lets nothing of it through`, async () => {
    const on = await Describing.with("B30_WS");
    await on.say("two w3030 for ann", {
      lines: [add("W3030_WS", 2)],
      questions: [{ question, options: ["Yes", option] }],
    });
    on.answers(answer);
    on.at.send.answerDraftQuestion(option, question);
    await on.settled();
    expect(on.session.proposal).toMatchObject({ pricing: {}, startOver: null, zohoCustomer: null });
    expect(on.session.proposal?.pricing).toEqual({});
  });
}

test("what was said for one customer isn't in the next one's box while their quote is created", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  await at.choose("Ann");
  at.send.openDescribe();
  at.send.typeWords("two w3030", "description");
  await on.say("two w3030", { lines: [add("W3030_WS", 2)] });
  await on.apply();
  expect(on.sheet.words).toBe("");
  at.send.closeDescribe();
  at.service.delay = () => 300;
  at.send.createOrOpenQuoteDraft();
  at.app.quoteActions.showQuoteComposer();
  at.send.clearQuote();
  at.send.openDescribe();
  expect([on.sheet.words, on.sheet.applied, on.sheet.history, at.lines]).toEqual(["", null, [], []]);
});

test("a draft that no way leads back from is still on the quote", async () => {
  const on = await Describing.with("B30_WS");
  const { at } = on;
  at.send.typeWords("two w3030", "description");
  await on.say("two w3030", { lines: [add("W3030_WS", 2)] });
  await on.apply();
  at.quote.edits.endUndo(); // Happens when Zoho starts to create a new customer.
  at.app.notify();
  expect([on.sheet.words, on.sheet.applied?.summary, on.sheet.applied?.undo]).toEqual(["", "Added 1 line.", false]);
});
