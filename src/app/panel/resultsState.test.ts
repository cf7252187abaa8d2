import { expect, test } from "vitest";
import { catalogOf } from "../../core/catalog/catalog";
import { joinPresent } from "../../core/values/text";
import { demoModel } from "../../testing/people/models";
import { atRest, lookUp, officeModel } from "../../testing/people/office";
import { available, item } from "../../testing/records/items";
import { company } from "../../testing/service/company/company";
import type { AppModel } from "../appModel";
import { panelState } from "./panelState";

function paneOf(app: AppModel) {
  const { items, customers, documents } = panelState(app, "1.0.0", null);
  const pane = items ?? customers ?? documents;
  if (!pane) throw new Error("Nothing is searched.");
  return pane;
}

const toldOf = (app: AppModel) => joinPresent([...paneOf(app).news, paneOf(app).found.text], "\n");
const selected = (app: AppModel) => paneOf(app).rows.find(row => row.selected)?.accessibility;

test.each([
  { mode: "items", typed: "w0936", says: "W0936_WS, 9″ × 36″ White Shaker Wall Cabinet, $179.00, Out of stock" },
  { mode: "customers", typed: "alder", says: "Alder Lane Kitchens · Demo, avery@demo.example" },
  {
    mode: "quotes",
    typed: "copper",
    says: /^QT-003, Copper Creek Remodeling · Demo, \$597.00, Sent, \d{4}-\d\d-\d\d$/,
  },
] as const)("a row of $mode says what the eye gets from it at a glance", ({ mode, typed, says }) => {
  const app = demoModel();
  app.search.search(typed, mode);
  expect(selected(app)).toEqual(typeof says === "string" ? says : expect.stringMatching(says));
});

test("a row says what the quote holds of it, its stock on the basis in use, and that it is inactive", () => {
  const app = demoModel();
  app.catalog.replace(catalogOf([item({ stock: available("18", "16") })]));
  for (const _ of [1, 2]) app.quoteActions.addSelectedToQuote();
  expect(selected(app)).toMatch(/, \$189.00, 18 available, 2 in the quote$/);
  app.preferences.change({ basis: "accounting" });
  expect(selected(app)).toMatch(/, \$189.00, 16 available, 2 in the quote$/);

  app.search.switchMode("customers");
  app.customers.includeInactive = true;
  app.quoteActions.addSelectedToQuote();
  expect(selected(app)).toMatch(/, Selected for the quote$/);
  expect(paneOf(app).rows.map(row => row.accessibility)).toContainEqual(expect.stringMatching(/, Inactive$/));
});

test("whoever listens is told of another filter and of nothing found, and nothing more for each letter", () => {
  const app = demoModel();
  const told: string[] = [];
  const hear = (act: () => void) => {
    act();
    const news = toldOf(app);
    if (news !== told.at(-1)) told.push(news);
  };
  const type = (...texts: readonly string[]) => {
    for (const text of texts) hear(() => app.search.search(text, "items"));
  };
  const base = () => app.preferences.change({ catalogCategory: "base" });
  type("b", "b3", "b30");
  hear(base);
  type("b3", "b30_", "b30_wal", "b30_waln", "b30");
  hear(() => app.search.cycleFilter(false, 1));
  type("inv-0", "inv-00", "inv-002");
  hear(() => app.search.searchNumberIn("invoices"));
  expect(told).toEqual([
    "",
    "Base, Unassembled cabinets, 2 shown",
    "",
    "No matching items\nTry a shorter SKU or another word.",
    "",
    "Wall, Unassembled cabinets, none shown\nA filter hides all matching items.",
    "No matching items\nCtrl+6 looks in Invoices",
    "",
  ]);
});

test("whoever asks for a record to be read again is told that it has been, but not of each read", async () => {
  const app = await lookUp(officeModel(company()), "quotes");
  expect(toldOf(app)).toBe("");
  for (const _ of [1, 2]) {
    app.search.records.refreshSelected();
    expect(toldOf(app)).toBe("");
    await atRest(app);
    expect(toldOf(app)).toBe("Refreshed");
  }
  app.search.records.moveSelection(1);
  await atRest(app);
  expect(toldOf(app)).toBe("");
});
