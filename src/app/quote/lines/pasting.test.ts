import { expect, test } from "vitest";
import { listRequests } from "../../../main/cabinetList/listRequests";
import { Quoting } from "../../../testing/people/quoting";
import { PRICE_LIST_RATES } from "../../../testing/service/quote/priceLists";
import { PRICE_LIST_IDS } from "../../../testing/service/zoho/zohoBooks";

async function composing(clipboard: string | Promise<string>) {
  const at = await Quoting.with("B30_WS");
  Object.assign(at.app.options.platform, { readText: async () => clipboard });
  const { pasting } = at.app;
  return { at, ask: listRequests(at.app), sheet: () => pasting.state && [pasting.state.text, pasting.state.holdsWork] };
}

test("only what the clipboard doesn't have is work that would be lost", async () => {
  const { at, sheet } = await composing("2 B30\r\nSB36");
  at.send.requestPasteList();
  await expect.poll(sheet).toEqual(["2 B30\nSB36", false]);
  for (const [typed, holdsWork] of [
    ["2 B30\nSB36\n1 W3030", true],
    ["2 B30\nSB36", false],
    [" \n", false],
  ] as const) {
    at.send.typePasted(typed);
    expect(sheet()).toEqual([typed, holdsWork]);
  }
});

test.each([
  { what: "Copy text", copy: "copyQuoteDraft" },
  { what: "Copy simple", copy: "copyQuoteSimpleText" },
  { what: "the details of a quote in Quotes", copy: "copySelection" },
  { what: "a customer's list", clipboard: "Quote for the Millers\n2 B30\nTotal: $378.00" },
] as const)(
  "a list opens without the last customer's quote, and Import with it: $what",
  async ({ copy, clipboard }) => {
    const { at, sheet } = await composing("");
    let copied = clipboard ?? "";
    const copies = async (text: string) => {
      copied = text.replaceAll("\n", "\r\n"); // Windows changes the line breaks.
    };
    Object.assign(at.app.options.platform, { copy: copies, readText: async () => copied });
    if (copy === "copySelection") {
      at.app.connection.useDemo();
      at.app.search.search("", "quotes");
    }
    if (copy) at.send[copy]();
    await expect.poll(() => copied).not.toBe("");
    at.send.requestQuoteImport();
    const text = copied.replaceAll("\r", "");
    await expect.poll(sheet).toEqual([text, false]);
    at.send.closePasted();
    at.send.requestPasteList();
    await expect.poll(sheet).toEqual([copy ? "" : text, false]);
  },
);

test("a list's text goes into its review and comes back from there, and one that isn't matched stays", async () => {
  const { at, ask, sheet } = await composing("Hello");
  at.send.requestPasteList();
  await expect.poll(sheet).toEqual(["Hello", false]);
  expect(ask.matchList("Hello", null, "list:1")).toMatch(/reads as an item/);
  at.send.typePasted("2 B30_WS");
  expect(ask.matchList("2 B30_WS", null, "list:1")).toBeNull();
  expect([sheet(), at.app.list.isOpen]).toEqual([null, true]);
  at.send.closeList();
  expect([sheet(), at.app.list.isOpen]).toEqual([["2 B30_WS", true], false]);
  expect([ask.cancelList(null), sheet()]).toEqual([true, null]);
});

test.each([
  { what: "its text", match: false },
  { what: "its review", match: true },
])("a list in $what waits for its customer while another one is served", async ({ match }) => {
  const { at, ask, sheet } = await composing("");
  await at.choose("Ann");
  at.send.requestPasteList();
  await expect.poll(sheet).toEqual(["", false]);
  at.send.typePasted("2 W3030_WS");
  if (match) ask.matchList("2 W3030_WS", null, "list:1");
  at.send.hideQuoteComposer();
  await at.choose("Bill");
  expect([at.app.covers.hasOpenSheet, at.app.pasting.heldWork]).toEqual([false, ["the pasted list for Ann Plain"]]);
  const [left] = at.state.leftWork;
  expect(left?.text).toBe("The pasted list for Ann Plain waits.");
  at.send.openLeft(left?.key);
  expect([at.pane.customer?.name, at.app.covers.hasSheetInSight, at.state.leftWork]).toEqual(["Bill Ohio", true, []]);
  expect(at.pane.listError).toBe("This list is for Ann Plain. Add it only if this quote is to have it too.");
  at.send.hideQuoteComposer();
  expect(at.waiting).toEqual(["The pasted list for Ann Plain waits."]);
  await at.choose("Ann");
  at.send.openLeft(at.state.leftWork[0]?.key);
  expect([at.pane.listError, at.app.list.isOpen, sheet()]).toEqual([null, match, match ? null : ["2 W3030_WS", true]]);
});

test("it is open from the wish for it on, and a clipboard that answers after it was closed opens nothing", async () => {
  let answer = (_text: string) => {};
  const { at, sheet } = await composing(
    new Promise(resolve => {
      answer = resolve;
    }),
  );
  at.send.requestQuoteImport();
  expect([at.app.covers.hasSheetInSight, sheet()]).toEqual([true, null]);
  at.send.closePasted();
  answer("Quote");
  await at.atRest();
  expect([at.app.covers.hasSheetInSight, sheet()]).toEqual([false, null]);
});

test.each(["requestQuoteImport", "requestPasteList"] as const)(
  "what was typed after %s is there again after the demo, and under a hidden composer",
  async wish => {
    const { at, sheet } = await composing("");
    at.send[wish]();
    await expect.poll(sheet).toEqual(["", false]);
    at.send.typePasted("2 B30");
    await at.lookAtDemo();
    await expect.poll(sheet).toEqual(["2 B30", true]);
    expect([at.lines, at.app.covers.hasSheetInSight]).toEqual([["1 B30_WS 100.00"], true]);
    at.send.switchMode("customers");
    at.send[wish]();
    expect([sheet(), at.app.covers.hasSheetInSight]).toEqual([["2 B30", true], true]);
  },
);

const NEXT = ["3 W3030", false];

test.each<{ what: string; copied?: string; act?: (at: Quoting) => void; shows: "found items" | readonly unknown[] }>([
  { what: "its text", shows: NEXT },
  { what: "found items", act: match, shows: NEXT },
  {
    what: "found items, while the composer is in sight",
    act: at => [match(at), at.app.quoteActions.showQuoteComposer()],
    shows: NEXT,
  },
  { what: "found items, copied once more", act: match, copied: "2 B30_WS", shows: "found items" },
  { what: "found items, while nothing is copied", act: match, copied: "", shows: "found items" },
  {
    what: "found items, back in its text",
    act: at => [match(at), at.send.closeList()],
    copied: "",
    shows: ["2 B30_WS", false],
  },
  { what: "work of the user", act: at => at.send.typePasted("SB36"), shows: ["SB36", true] },
])("Ctrl+Alt+V beside a list with $what shows $shows", async ({ copied = "3 W3030", act, shows }) => {
  const { at, sheet } = await composing("2 B30_WS");
  at.send.requestPasteList();
  await expect.poll(sheet).toEqual(["2 B30_WS", false]);
  at.send.hideQuoteComposer();
  act?.(at);
  Object.assign(at.app.options.platform, { readText: async () => copied });
  at.send.requestPasteList();
  await at.atRest();
  expect([sheet() ?? "found items", at.app.covers.hasSheetInSight]).toEqual([shows, true]);
});

function match(at: Quoting): void {
  listRequests(at.app).matchList("2 B30_WS", null, "list:1");
}

test("Ctrl+Alt+V says that something else was copied if the open list has work of the user", async () => {
  const { at, sheet } = await composing("2 B30_WS");
  at.send.requestPasteList();
  await expect.poll(sheet).toEqual(["2 B30_WS", false]);
  at.send.typePasted("SB36");
  at.send.requestPasteList();
  await at.atRest();
  expect(at.pane.listError).toBeNull();
  Object.assign(at.app.options.platform, { readText: async () => "3 W3030" });
  at.send.requestPasteList();
  await expect.poll(() => at.pane.listError).toMatch(/^Something else was copied since/);
  expect(sheet()).toEqual(["SB36", true]);
});

test("Ctrl+Alt+V while a hidden list is being added opens the next one, and each is added once", async () => {
  const { at, ask, sheet } = await composing("2 B30_WS");
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  await at.atRest();
  const release = at.service.hold(PRICE_LIST_RATES);
  at.send.requestPasteList();
  await expect.poll(sheet).toEqual(["2 B30_WS", false]);
  ask.matchList("2 B30_WS", null, "list:1");
  at.send.addList(null, "list:1");
  at.send.hideQuoteComposer();
  Object.assign(at.app.options.platform, { readText: async () => "3 B30_WS" });
  at.send.requestPasteList();
  at.send.addList(null, "list:1");
  expect(at.pane.list?.adding).toBe(true);
  release();
  await at.atRest();
  expect([at.lines, sheet()]).toEqual([["3 B30_WS 90.00"], ["3 B30_WS", false]]);
});
