/*
 * Checks that decoding judges each saved setting by itself, so one bad value falls back to its
 * default and the rest survive. A fully chosen set of preferences is saved as JSON, damaged in one
 * place and decoded again.
 */
import { expect, test } from "vitest";
import { defaultCompany } from "../../core/quotePicture/picture";
import { makeOrganization } from "../../core/zoho/organization";
import { Preferences } from "./preferences";

const DEFAULTS = Preferences.decode({});
const CHOSEN: Preferences = {
  organization: makeOrganization("700", "Quorvel", "CAD", 3),
  replacedOrganization: makeOrganization("701", "Old", "USD"),
  person: "sam@quorvel.example",
  region: "eu",
  basis: "accounting",
  includeComposite: false,
  catalogAssembly: "all",
  catalogCategory: "wall",
  appearance: "dark",
  shortcut: "controlOptionSpace",
  tourCompleted: true,
  quotePicturePaper: "a4",
  quoteCompany: { ...defaultCompany, phone: "555", note: "" },
  defaultBooksTaxIDs: { "700": "" },
  defaultBooksLocationIDs: { "700": "31" },
};

const loadedFrom = (text: string): Preferences => Preferences.decode(JSON.parse(text));

test.each(Object.keys(CHOSEN) as (keyof Preferences)[])("a damaged %s costs nothing else", field => {
  // If a chosen value equalled its default, its loss through damage to another field would go
  // unseen.
  expect(DEFAULTS[field]).not.toEqual(CHOSEN[field]);
  const loaded = loadedFrom(JSON.stringify({ ...CHOSEN, [field]: "damaged" }));
  expect(loaded).toEqual({ ...CHOSEN, [field]: DEFAULTS[field] });
});

test("a damaged text of the company costs no other", () => {
  const { quoteCompany } = loadedFrom('{"quoteCompany":{"name":7,"phone":"555","fax":"556"}}');
  expect(quoteCompany).toEqual({ ...defaultCompany, phone: "555" });
});

test("new quotes start with their own organization's choices", () => {
  // JSON.parse makes "__proto__" an ordinary own key. Its value is no text, so it is dropped, and
  // 703 must not be found through a prototype. The empty text of 700 stays, because it means no
  // tax.
  const loaded = loadedFrom('{"defaultBooksTaxIDs":{"700":"","701":"41","702":5,"__proto__":{"703":"42"}}}');
  const taxes = ["700", "701", "702", "703", "__proto__"].map(id => Preferences.defaultBooksTaxID(loaded, id));
  expect(taxes).toEqual(["", "41", null, null, null]);
  expect(Preferences.defaultBooksLocationID(CHOSEN, "700")).toBe("31");
});
