/*
 * Sends intents by name through the panel's whole table, as the page does, and then reads the
 * models. The tests cover arguments that must be ignored, choices that must arrive, figures typed
 * into a quote's line, and intents that depend on the mode shown. Each test starts from its own
 * model, mostly with the demo data, because the records and numbers expected here come from there.
 */
import { expect, test } from "vitest";
import { dec } from "../../core/values/decimal";
import { testModel, testWindows } from "../../testing/people/models";
import { item } from "../../testing/records/items";
import { runIntent } from "../bridge/dispatch";
import { panelIntents } from "./panelIntents";

test("intents with wrong arguments change nothing", () => {
  const app = testModel();
  const intents = panelIntents(app, testWindows());
  runIntent(intents, "tryDemo", []);
  runIntent(intents, "selectItem", ["104"]);
  // Copies the fields after the set-up, so that a field assigned later shows up as a difference.
  const before = { ...app.search, ...app.items };
  const { current } = app.preferences;
  // "toString" is a name that plain objects inherit, so a check for modes with `in` would let it
  // through.
  for (const [name, ...args] of [
    ["setQuery"],
    ["setQuery", 30],
    ["switchMode", "orders"],
    ["switchMode", "toString"],
    ["selectItem", "111"],
    ["selectItem"],
    ["setCatalogCategory", "Base"],
    ["setCatalogAssembly", null],
    ["setStockBasis", "imaginary"],
  ]) {
    // The result is true even for wrong arguments, so only the comparisons after the loop show
    // that nothing changed.
    expect(runIntent(intents, name, args)).toBe(true);
  }
  expect({ ...app.search, ...app.items }).toEqual(before);
  expect(app.preferences.current).toEqual(current);
});

test("the page's choices reach the models", () => {
  const app = testModel();
  const intents = panelIntents(app, testWindows());
  // An offset of 2 counts as a single step forward. The assembly was set to "assembled" but ends
  // as "unassembled", because a filter step comes after it.
  for (const [name, ...args] of [
    ["tryDemo"],
    ["setCatalogAssembly", "assembled"],
    ["setStockBasis", "accounting"],
    ["cycleSearchFilter", false, 2],
    ["cycleSearchFilter", true, -1],
    ["setQuery", "b18"],
  ]) {
    runIntent(intents, name, args);
  }
  expect(app.preferences.current).toMatchObject({
    basis: "accounting",
    catalogAssembly: "unassembled",
    catalogCategory: "base",
  });
  expect(app.items.selected?.sku).toBe("B18_WS");
});

test("a quote that wasn't copied because of a figure is a problem that is said", () => {
  const app = testModel();
  runIntent(panelIntents(app, testWindows()), "refuseFigure", []);
  expect(app.toast).toMatchObject({ text: "That figure isn't a number. Check it, then try again.", isFailure: true });
});

// The line starts with quantity 1 and rate 189, so these figures in a row mean that the text was
// refused. In the last row the quantity becomes 3 although the rate is refused: each figure is
// judged alone.
test.each([
  { typed: ["5 pcs", "$500"], figures: ["5", "500"], said: null },
  { typed: ["2 dozen"], figures: ["1", "189"], said: "“2 dozen” isn't a number. The quantity is as it was." },
  { typed: [""], figures: ["1", "189"], said: "A line needs a quantity. The quantity is as it was." },
  { typed: ["3", "189,50"], figures: ["3", "189"], said: "“189,50” isn't a number. The rate is as it was." },
])("a quote's line understands $typed, or says that it doesn't", ({ typed: [quantity, rate], figures, said }) => {
  const app = testModel();
  const intents = panelIntents(app, testWindows());
  runIntent(intents, "tryDemo", []);
  app.quote.lines.add(item({ id: "1", rate: dec("189") }));
  runIntent(intents, "setQuantity", ["1", quantity]);
  if (rate !== undefined) runIntent(intents, "setRate", ["1", rate]);
  const [line] = app.quote.draft.lines;
  expect([line?.quantity, line?.rate].map(String)).toEqual(figures);
  // A toast that isn't a failure counts as nothing said.
  expect(app.toast.isFailure ? app.toast.text : null).toBe(said);
});

test("an intent is for the mode and the record that are shown when it arrives", async () => {
  const copied: string[] = [];
  const app = testModel({ copied });
  const intents = panelIntents(app, testWindows());
  for (const [name, ...args] of [
    ["tryDemo"],
    ["setStatusFilter", "sent"],
    ["setQuery", "inv-002"],
    ["searchNumberIn", "quotes"],
    ["searchNumberIn", "orders"],
    ["searchNumberIn", "invoices"],
    ["copyIdentifier"],
    ["switchMode", "quotes"],
    ["selectDocument", "501"],
    ["copyIdentifier"],
    ["setStatusFilter", "sent"],
    ["setStatusFilter", null],
    ["switchMode", "customers"],
    ["selectDocument", "502"],
    ["setIncludeInactive", true],
    ["selectCustomer", "206"],
    ["copyIdentifier"],
    ["copyField", 5, "Phone"],
    ["copyField", "555-0101", "Phone"],
  ]) {
    runIntent(intents, name, args);
  }
  // Copying ends later than the intent, hence the polling. Five intents ask for a copy but four
  // texts arrive, because 5 isn't a text.
  await expect.poll(() => copied).toEqual(["INV-002", "QT-001", "drew@demo.example", "555-0101"]);
  // The filter `null` is ignored, so "sent" stays. "502" arrives while customers are shown and
  // doesn't touch the selected quote.
  expect(app.documents.quotes).toMatchObject({ query: "", statusFilter: "sent", selectedID: "503" });
});
