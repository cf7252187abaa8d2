/*
 * Follows an item through an edit: reading the response, typing into the form, validating,
 * building the JSON for a save and updating the catalog copy. The tests start from the one
 * response in `SENT` and vary single fields of it, so a failing row points to the field it names.
 * `itemOf` gives the loaded view that the form and the checks compare with.
 */
import { expect, test } from "vitest";
import { item } from "../../../testing/records/items";
import { dec } from "../../values/decimal";
import { type JSONObject, parseJSON, stringifyJSON } from "../../values/json";
import { inventoryItemWithEdit } from "./catalogItem";
import { checkedItem, itemFormFromView, rateChanged, skuChanged } from "./itemForm";
import { type ItemInput, itemInputJSON, itemInputProblems } from "./itemInput";
import { type ItemEditView, itemView } from "./itemView";

/**
 * The space after the SKU and the line break after the description are deliberate: they show that
 * loaded texts aren't trimmed. `purchaseRate` is absent, so it counts as unread unless a test adds
 * it.
 */
const SENT = {
  kind: "item",
  id: 4001,
  name: "Base",
  sku: "B30 ",
  description: "Plywood\n",
  rate: "12",
  editable: true,
};

/**
 * The round trip through JSON text gives `itemView` parsed values, as a response would.
 */
function read(changes: JSONObject = {}): ItemEditView | null {
  return itemView(parseJSON(stringifyJSON({ ...SENT, ...changes })));
}

/**
 * `expect.unreachable` throws, so an unreadable item fails the test here and callers needn't
 * handle null.
 */
function itemOf(changes: JSONObject = {}): ItemEditView {
  return read(changes) ?? expect.unreachable();
}

// A row with null expects the whole item to be refused. The other rows compare just the fields
// they list.
test.each<[what: string, changes: JSONObject, item: object | null]>([
  [
    "texts keep their spaces",
    {},
    { id: "4001", sku: "B30 ", description: "Plywood\n", rate: dec("12"), blocked: null },
  ],
  ["a purchase rate of 0 is one", { purchaseRate: 0 }, { purchaseRate: dec("0") }],
  ["null is none", { purchaseRate: null }, { purchaseRate: null }],
  ["a purchase rate that is no number", { purchaseRate: "" }, null],
  ["a name that is a number", { name: 30 }, null],
  ["a rate that is no number", { rate: "free" }, null],
  ["another kind", { kind: "service" }, null],
  ["no word on whether it can be edited", { editable: undefined }, { blocked: "This item can't be edited now." }],
  ["the service's reason", { editable: false, blocked: "It is locked." }, { blocked: "It is locked." }],
  [
    "components without a quantity, and what is none",
    { kind: "composite", components: [{ itemId: 1, sku: "DOOR" }, "a door"] },
    { components: [{ itemID: "1", sku: "DOOR", name: "", quantity: null }] },
  ],
])("an item is read: %s", (_, changes, item) => {
  if (item) expect(read(changes)).toMatchObject(item);
  else expect(read(changes)).toBeNull();
});

const UNCHANGED = { hasChanges: false, problems: [] };

// Typed text is compared by meaning: "$12.00" equals the rate 12, and " B30" equals the loaded
// "B30 ". A field without a real change keeps its loaded text, so the SKU stays "B30 " even when
// the name changes. An amount that can't be read makes `input` null, yet "12,5" still counts as a
// change.
test.each<[typed: object, comesTo: object]>([
  [{}, UNCHANGED],
  [{ rate: "$12.00", sku: " B30", description: "Plywood" }, UNCHANGED],
  [{ name: " Base 30 " }, { hasChanges: true, problems: [], input: { name: "Base 30", sku: "B30 ", rate: dec("12") } }],
  [{ rate: "12.5" }, { hasChanges: true, input: { rate: dec("12.5"), purchaseRate: dec("5") } }],
  [{ rate: "12,5" }, { hasChanges: true, input: null, problems: ["Enter the rate as an amount."] }],
  [{ purchaseRate: " " }, { input: null, problems: ["Enter the purchase rate as an amount."] }],
  [{ sku: "" }, { hasChanges: true, problems: [], input: { sku: "" } }],
])("typed %j comes to %j", (typed, comesTo) => {
  expect(checkedItem({ ...itemFormFromView(itemOf({ purchaseRate: 5 })), ...typed })).toMatchObject(comesTo);
});

test("only another rate and another SKU have consequences to tell", () => {
  const form = itemFormFromView(itemOf());
  const said = (typed: object) => [rateChanged({ ...form, ...typed }), skuChanged({ ...form, ...typed })];
  // A rate of "?" can't be read, so it isn't reported as another rate. "B30" differs from the
  // loaded "B30 " by a space alone and isn't another SKU.
  expect([said({ rate: "12", sku: "B30" }), said({ rate: "12.5" }), said({ sku: "B3" }), said({ rate: "?" })]).toEqual([
    [false, false],
    [true, false],
    [false, true],
    [false, false],
  ]);
});

// Several rows sit right at a limit. The family emoji is one visible character made of 8 UTF-16
// units, so 100 of them pass the name's limit although `length` would be 800. The description
// "a\nb" plus 1997 letters is exactly 2000 characters, and its line break is allowed, unlike the
// tab in the SKU.
test.each<[changes: Partial<ItemInput>, problem: string | null]>([
  [{ name: "" }, "Enter the item's name."],
  [{ name: "n".repeat(101) }, "The name can be at most 100 characters."],
  [{ name: "👩‍👩‍👧".repeat(100) }, null],
  [{ sku: "B\t30" }, "The SKU can't have line breaks or control characters."],
  [{ description: `a\nb${"d".repeat(1997)}` }, null],
  [{ description: "d".repeat(2001) }, "The sales description can be at most 2000 characters."],
  [{ rate: dec("-1") }, "The rate can't be negative."],
  [{ rate: dec("100000000") }, null],
  [{ purchaseRate: dec("100000000.01") }, "The purchase rate can be at most 100,000,000."],
])("%j: %s", (changes, problem) => {
  expect(itemInputProblems({ ...itemOf(), ...changes }, itemOf())).toEqual(problem ? [problem] : []);
});

test("what Zoho has already keeps nobody from changing the rest", () => {
  // The tab and the negative rate would be problems if typed, but they were loaded that way and
  // the edit touches just the SKU.
  const item = itemOf({ name: "Base\t30", rate: -1 });
  expect(itemInputProblems({ ...item, sku: "B31" }, item)).toEqual([]);
});

test("what the service leaves out stays in the catalog", () => {
  const known = item({ sku: "B30", invoiceDescription: "Plywood" });
  // The response lacks the SKU and the description, so the catalog's own values must survive,
  // while the name and the rate are taken over.
  const saved = itemOf({ name: "Base 30", sku: undefined, description: undefined });
  expect(inventoryItemWithEdit(known, saved)).toEqual({ ...known, name: "Base 30", rate: dec("12") });
});

test("a save sends the five fields alone, with exact rates", () => {
  const read = itemOf({ purchaseRate: null });
  // This rate is above 2^53, so a JavaScript number couldn't hold its digits. Comparing the JSON
  // as text shows that none were rounded away.
  const input = { ...read, rate: dec("9007199254740993.015") };
  expect(stringifyJSON(itemInputJSON(input, read))).toBe(
    '{"name":"Base","sku":"B30 ","description":"Plywood\\n","rate":9007199254740993.015,"purchaseRate":null}',
  );
});
