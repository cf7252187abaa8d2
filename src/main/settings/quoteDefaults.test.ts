/*
 * Tests the default tax and location in the settings, from the page's request to the menus and the
 * quote draft. `office` builds an app on a simulated Zoho service, refreshes the choices once and
 * returns helpers that send requests and read the settings. The tests then change what the service
 * offers or refuses, refresh again and compare what is shown.
 */
import { expect, test, vi } from "vitest";
import { settingsState } from "../../app/settings/settingsState";
import type { Choice } from "../../core/controls/choice";
import { testModel } from "../../testing/people/models";
import { officeModel } from "../../testing/people/office";
import { ZohoRecords } from "../../testing/service/zoho/zoho";
import { Books, LOCATION_IDS, TAX_IDS } from "../../testing/service/zoho/zohoBooks";
import { runIntent } from "../bridge/dispatch";
import { settingsIntents } from "./settingsIntents";

const titleOf = (value: string, options: readonly Choice[]) => options.find(option => option.value === value)?.title;

async function office() {
  const zoho = new ZohoRecords();
  // The app's model is given this same array, so a test can add a name later to have that request
  // denied, and remove it to allow it again.
  const denied: string[] = [];
  const app = officeModel(zoho, denied);
  const intents = settingsIntents(app, {
    showSearch: vi.fn(),
    openAppearance: vi.fn(),
    openChatGPT: vi.fn(),
    end: vi.fn(),
  });
  // Sends requests by name with untyped arguments, so the handlers' own checks are tested too.
  const ask = (name: string, ...args: unknown[]) => runIntent(intents, name, args);
  const refresh = async () => {
    ask("refreshQuoteChoices");
    // The request returns before the choices have arrived, so the test waits until they settle.
    await app.quote.choices.atRest();
  };
  const shown = () => {
    // Read again on each call, so a test sees the state after its latest request.
    const { defaults } = settingsState(app);
    if (!defaults) throw new Error("Settings has no defaults.");
    const { taxID, taxOptions, locationID, locationOptions } = defaults;
    return { ...defaults, tax: titleOf(taxID, taxOptions), location: titleOf(locationID, locationOptions) };
  };
  // Before the first refresh the menu says just "Automatic", since there are no choices yet to
  // name a tax from. Later it reads "Automatic · MA Sales Tax".
  expect(shown()).toMatchObject({ tax: "Automatic", warnings: [] });
  await refresh();
  return { app, books: zoho.of(Books), denied, ask, refresh, shown };
}

test("the menus show what was chosen, the quote follows, and wrong choices change nothing", async () => {
  const { app, ask, shown } = await office();
  const quoted = () => [app.quote.draft.tax?.id, app.quote.draft.location?.id];
  ask("setDefaultTax", TAX_IDS.ohio);
  ask("setDefaultLocation", LOCATION_IDS.warehouse);
  // An unknown ID, missing values and a list in place of a text must all leave the two choices
  // above as they were.
  for (const wrong of ["9", null, undefined, [""]]) {
    for (const name of ["setDefaultTax", "setDefaultLocation"]) ask(name, wrong);
  }
  expect(shown()).toMatchObject({ tax: expect.stringMatching(/^Ohio.*7\.5/), location: "Foundry Road warehouse" });
  expect(quoted()).toEqual([TAX_IDS.ohio, LOCATION_IDS.warehouse]);

  ask("setDefaultTax", "");
  // "No tax" is a choice of its own: the draft's tax becomes null, unlike with "Automatic", which
  // picks one.
  expect([shown().tax, app.quote.draft.tax]).toEqual(["No tax", null]);

  ask("setDefaultTax", "automatic");
  ask("setDefaultLocation", "");
  expect(shown()).toMatchObject({ tax: "Automatic · MA Sales Tax", location: "Automatic · Columbus Office" });
  expect(quoted()).toEqual([TAX_IDS.massachusetts, LOCATION_IDS.office]);
});

test("a tax that Books no longer has is said to be missing, chosen or automatic", async () => {
  const { books, ask, refresh, shown } = await office();
  ask("setDefaultTax", TAX_IDS.massachusetts);
  // Drops the first tax, Massachusetts, which was just chosen; the options at the end of the test
  // show that Ohio is left.
  books.taxes = books.taxes.slice(1);
  await refresh();
  expect(shown()).toMatchObject({
    tax: "Not in the synced choices",
    warnings: [expect.stringContaining("no longer offers the default tax")],
  });

  // The automatic choice relied on the same tax, so the warning stays but now speaks of the MA
  // sales tax.
  ask("setDefaultTax", "automatic");
  expect(shown()).toMatchObject({ tax: "Automatic", warnings: [expect.stringContaining("MA sales tax")] });
  expect(shown().taxOptions.map(({ value }) => value)).toEqual(["automatic", "", TAX_IDS.ohio]);
});

test("a refresh that fails says why, until one succeeds", async () => {
  const { denied, refresh, shown } = await office();
  denied.push("locations");
  await refresh();
  // A failed refresh must also end: syncing is over and the button works, so the user can try
  // again.
  expect(shown()).toMatchObject({ notice: expect.stringContaining("denied"), syncing: false, refreshDisabled: false });

  denied.pop();
  await refresh();
  expect(shown().notice).toBeNull();
});

test("there are no defaults without an organization, and the demo's can't be changed", () => {
  // This model has no office behind it, so the defaults are null until the demo is in use.
  const app = testModel();
  expect(settingsState(app).defaults).toBeNull();
  app.connection.useDemo();
  expect(settingsState(app).defaults).toMatchObject({ disabled: true, warnings: [] });
});
