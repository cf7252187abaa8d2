/*
 * Drives models through searches, quote edits and toasts, and reads the footer again after each
 * step. The footer is computed anew on every call, so each expectation describes the model at that
 * moment.
 */
import { expect, test } from "vitest";
import { demoModel } from "../../testing/people/models";
import { lookUp, officeModel } from "../../testing/people/office";
import { company } from "../../testing/service/company/company";
import type { AppModel } from "../appModel";
import { footer } from "./footerState";

const labels = (app: AppModel) => footer(app).hints.map(({ label }) => label);

test("the composer's footer has its total, and offers to undo only what took something away", () => {
  const app = demoModel();
  const { quote, quoteActions } = app;
  quoteActions.showQuoteComposer();
  quoteActions.addSelectedToQuote();
  quote.edits.settleEdits();
  // `undo` is null although an item was just added, because adding takes nothing away.
  expect(footer(app)).toMatchObject({ undo: null, right: "Estimated total · $200.81", rightIsTotal: true });

  quote.clear();
  expect(footer(app).toast).toBeNull(); // A toast such as "1 in quote" would be wrong now.
  expect(footer(app).undo).toEqual({ hasKeys: true, title: "Cleared the quote", disabled: false, redo: null });
  // The first undo brings the cleared lines back, and the second takes back the added item.
  // Nothing is left to undo then, so the title is null and redo names the addition.
  quote.undo();
  quote.undo();
  expect(footer(app).undo).toEqual({
    hasKeys: true,
    title: null,
    disabled: true,
    redo: { title: "Added B30_WS", disabled: false },
  });

  // Hiding the composer removes the undo offer even though there is still something to redo.
  quoteActions.hideQuoteComposer();
  expect(footer(app)).toMatchObject({ undo: null, right: "Tessan · Zoho Inventory", rightIsTotal: false });
});

test("only what is done looks done", () => {
  const app = demoModel();
  for (const [text, toastRuns] of [
    ["Matching Ann in Zoho Books…", true],
    ["Customer matched.", false],
  ] as const) {
    app.toast.show(text);
    expect(footer(app)).toMatchObject({ toastRuns });
  }
});

test("a link is hinted at where there is one to copy", async () => {
  const app = await lookUp(officeModel(company()), "quotes");
  const keys = ["Select", "Copy details", "Load quote", "Copy link", "Open in Zoho"];
  expect(labels(app)).toEqual([...keys, "Mode"]);

  app.search.records.query = "QT";
  expect(labels(app)).toEqual(keys); // No "Mode", because Left and Right move the text cursor.

  app.quoteActions.showQuoteComposer();
  // Looks at the end of the list only, because hints for a selected item may come first.
  expect(labels(app).slice(-3)).toEqual(["Copy text", "Picture", "Create & open"]);
  // A created estimate adds "Copy link" and turns "Create & open" into "Open in Quotes".
  app.quote.edits.absorb({ createdEstimate: { id: "901", number: "QT-1", status: "draft", crmDealID: null } });
  expect(labels(app).slice(-4)).toEqual(["Copy text", "Copy link", "Picture", "Open in Quotes"]);
});

test("no key is named for a record while none is found", () => {
  const app = demoModel();
  app.search.records.query = "b30";
  expect(labels(app)).toEqual(["Select", "Add to quote", "Total"]);
  app.search.records.query = "no such thing";
  // "Mode" is missing too, because the query isn't empty.
  expect(labels(app)).toEqual(["Total"]);
  app.quoteActions.showQuoteComposer();
  expect(labels(app)).toEqual(["Copy text", "Picture", "Create & open"]);
});
