import { expect, test } from "vitest";
import { location, tax } from "../../../testing/records/quotes";
import { MAKER } from "../../maker";
import { dec } from "../../values/decimal";
import { preferredQuoteLocation, preferredQuoteTax } from "./quoteDefaults";

const state = tax({ id: "1" });
const county = tax({ id: "2", name: "County tax", percentage: dec("7") });
const named = (id: string, name: string) => tax({ id, name });

test.each([
  ["the one from Settings", [state, county], "2", "2"],
  ["none when Settings say none", [state], "", null],
  ["none when the one from Settings is inactive", [state, tax({ id: "2", status: "Inactive" })], "2", null],
  ["the state's by its name, before one that mentions it", [named("2", "Massachusetts tax"), state], null, "1"],
  ["none when two have that name", [state, named("2", "ma sales tax"), named("3", "Tax (MA)")], null, null],
  ["the only one that mentions the state", [named("1", "Tax (MA)"), named("2", "Alabama tax")], null, "1"],
  ["the only one that spells it out", [named("1", "Massachusetts tax"), county], null, "1"],
  ["none when two mention it", [named("1", "Sales tax MA"), named("2", "MA-local")], null, null],
  ["none at another rate", [tax({ percentage: dec("7") }), tax({ percentage: null })], null, null],
  ["never an inactive one", [tax({ id: "2", status: "inactive" }), state], null, "1"],
])("a quote's first tax is %s", (_, taxes, defaultID, id) => {
  expect(preferredQuoteTax(taxes, defaultID)?.id ?? null).toBe(id);
});

const office = location({ id: "1", name: `${MAKER.town.toUpperCase()} – Office` });
const primary = location({ id: "2", isPrimary: true });
const other = location({ id: "3" });

test.each([
  ["the one from Settings", [office, other], "3", "3"],
  ["none when Settings say none", [office], "", null],
  ["none when the one from Settings is inactive", [office, { ...other, status: "inactive" }], "3", null],
  ["the home office, before the primary one", [primary, office], null, "1"],
  ["the primary one when two are the home office", [office, { ...office, id: "4" }, primary], null, "2"],
  ["the only active one", [{ ...office, status: "inactive" }, other], null, "3"],
  ["none of two that are alike", [other, location({ id: "4" })], null, null],
])("a quote's first location is %s", (_, locations, defaultID, id) => {
  expect(preferredQuoteLocation(locations, defaultID)?.id ?? null).toBe(id);
});
