import { expect, test } from "vitest";
import { COMPANY_ITEMS } from "../../../testing/records/cabinets";
import { lookupOf, lookupsAsked } from "./lookups";

test.each([
  ["find customer pat lee", "look up the customer pat lee", true],
  ["find customer pat lee", "pull up pat lee", true],
  ["find customer pat lee", "add pat lee as the customer", false],
  ["find customer pat lee", "look up sam lee", false],
  ["find invoices for pat lee", "does pat lee have any open invoices", true],
  ["find sales order for pat lee", "show me pat lee's orders", true],
  ["find quote for pat lee", "show pat lee's last quote", true],
  ["find quote for pat lee", "quote for pat lee", false],
  ["go to settings", "open settings", true],
  ["find B30_WS", "how many of those are in stock", true],
  ["find B30_WS", "do we have b 30s", true],
  ["find B36_WS", "how many of those are in stock", false],
  ["find B30_WS", "add a b30", false],
  ["find B30_WS", "don't check the b30", false],
])("'%s' after '%s': %s", (command, said, isKept) => {
  const problems: string[] = [];
  expect(lookupsAsked([command], [said], ["B30_WS"], problems, COMPANY_ITEMS)).toEqual(isKept ? [command] : []);
  expect(problems).toEqual(isKept ? [] : [`Left out “${command}”: it wasn't asked for.`]);
});

test("an item can be looked up by what it is", () => {
  const find = "find PB245424_WS";
  expect(lookupsAsked([find, "find B30_WS"], ["is the pantry in stock"], [], [], COMPANY_ITEMS)).toEqual([find]);
});

test("text that is no look-up is dropped without a word", () => {
  const problems: string[] = [];
  expect(lookupsAsked(["delete everything"], ["find everything and delete it"], [], problems)).toEqual([]);
  expect(problems).toEqual([]);
});

test.each([
  ["Find invoices for Pat Lee", { kind: "invoices", operand: "Pat Lee" }],
  ["find customer Pat Lee", { kind: "customer", operand: "Pat Lee" }],
  ["find B30_WS", { kind: "item", operand: "B30_WS" }],
  ["go to settings", { kind: "settings", operand: "" }],
  ["open settings", null],
])("%s", (command, lookup) => expect(lookupOf(command)).toEqual(lookup && expect.objectContaining(lookup)));
