import { expect, test } from "vitest";
import { add, Describing, set } from "../../testing/people/describing";
import { Listing } from "../../testing/people/listing";
import { Trimming } from "../../testing/people/trimming";
import { finishInTessan } from "../../testing/service/quote/plandrelPage";

const UPPERS = { W3036: 3, W2436: 2, W1836: 1, W1536: 2, W3618: 1, WDC243612: 1, WMC2736: 1, WBC2736: 1 };
const LOWERS = {
  B30: 2,
  B24: 1,
  B18: 2,
  B15: 1,
  DB18: 1,
  DB24: 1,
  SB36: 1,
  LS36: 1,
  B18GC: 1,
  B12POUT: 1,
  PB185424: 1,
};
const MORE = { BF6: 2, BF3: 2, BEP: 1, CM4: 4, TK8: 3, SHOE: 2 };
const KITCHEN = { ...UPPERS, ...LOWERS, ...MORE };

function inColour(line: string, quantities: Record<string, number>): Record<string, number> {
  return Object.fromEntries(Object.entries(quantities).map(([core, quantity]) => [`${core}_${line}`, quantity]));
}

const linesOf = (quantities: Record<string, number>) =>
  Object.entries(quantities).map(([sku, quantity]) => `${quantity} ${sku}`);

/** White kitchen of 25 lines, without toe kick and molding. */
async function atKitchen(): Promise<Trimming> {
  const at = await Trimming.over(inColour("WS", KITCHEN));
  at.send.closeTrim();
  return at;
}

async function trimmed(at: Trimming): Promise<readonly string[]> {
  at.send.openTrim("shortcut");
  await at.set();
  return at.quantities.filter(line => /TK8|CM4|SHOE/.test(line));
}

test("words turn the lower cabinets gray, and their toe kick follows", async () => {
  const at = await atKitchen();
  const describing = Describing.at(at);
  const lines = Object.entries(LOWERS).flatMap(([core, count]) => [set(`${core}_WS`, 0), add(`${core}_GS`, count)]);
  await describing.say("uppers stay white, lowers turn gray", { lines });
  await describing.apply();
  at.send.closeDescribe();
  const { CM4, ...low } = MORE;
  const [white, gray] = [inColour("WS", { ...UPPERS, CM4 }), inColour("GS", { ...LOWERS, ...low })];
  expect(at.quantities.toSorted()).toEqual([...linesOf(white), ...linesOf(gray)].toSorted());
  expect(await trimmed(at)).toEqual(["4 CM4_WS", "4 TK8_GS", "4 SHOE_GS"]);
});

test("no old cabinet stays beside the new one where the AI had to be asked again", async () => {
  const at = await atKitchen();
  const describing = Describing.at(at);
  describing.answers({ lines: [set("B30_WS", 0), add("B30_GS", 2), add("B99_GS")] });
  await describing.say("the b30s in gray", { lines: [add("B30_GS", 2)] });
  await describing.apply();
  expect(at.quantities.filter(line => line.includes("B30_"))).toEqual(["2 B30_GS"]);
});

test("a new list turns the whole kitchen navy", async () => {
  const at = await atKitchen();
  const list = new Listing(at.app);
  const navy = linesOf(inColour("NS", KITCHEN));
  list.match(...navy).send.setListReplacing(true);
  list.add();
  await at.atRest();
  expect(at.quantities).toEqual(navy);
});

test("so does a new design, whose exact counts come in the new color", async () => {
  const at = await atKitchen();
  at.finishDesign(finishInTessan(inColour("NS", KITCHEN)));
  await at.atRest();
  expect(at.quantities).toEqual(linesOf(inColour("NS", KITCHEN)));
  at.send.openTrim("shortcut");
  await at.askDesign();
  await at.set();
  expect(at.quantities.filter(line => /TK8|CM4|SHOE/.test(line))).toEqual(["4 CM4_NS", "3 TK8_NS", "3 SHOE_NS"]);
});

test("a line is replaced by one of its own color, unless another is typed", async () => {
  const at = await atKitchen();
  for (const [typed, sku] of [
    ["b21", "B21_WS"],
    ["b21 gray", "B21_GS"],
  ]) {
    at.send.openReplace(at.idOf("B18_WS"));
    at.send.searchReplacement(typed);
    at.send.pickFirstReplacement();
    expect(at.pane.replace?.picks).toMatchObject([{ label: sku }]);
    at.send.closeReplace();
  }
});

test("a cabinet that is searched for has the quote's color, and the list stays as it is while more is added", async () => {
  const at = await atKitchen();
  at.app.search.search("b21", "items");
  const listed = () => at.app.items.results.slice(0, 3).map(({ sku }) => sku);
  expect(listed()).toEqual(["B21_WS", "B21_WSx", "B21_GS"]);
  at.send.clearQuote();
  at.app.items.updateResults();
  expect(listed()).toEqual(["B21_WS", "B21_WSx", "B21_GS"]);
});

test("cabinets of every color are assembled together, and those that can't be are named", async () => {
  const at = await Trimming.over({ B30_WS: 1, B30_GS: 2, TK8_GS: 1, HINGE_SC: 4 });
  at.send.closeTrim();
  at.send.convertQuoteAssembly("assembled");
  await at.atRest();
  expect(at.quantities).toEqual(["1 B30_WSx", "2 B30_GSx", "1 TK8_GS", "4 HINGE_SC"]);
  at.finishDesign(finishInTessan({ B30_WS: 1, B12_NS: 1, B15_NS: 1, B18_NS: 1, B21_NS: 1 }));
  await at.atRest();
  at.send.convertQuoteAssembly("assembled");
  await at.atRest();
  expect(at.quantities[0]).toBe("1 B30_WS");
  expect(at.notice).toContain("no single active item for B12_NSx, B15_NSx, B18_NSx and 1 more.");
});
