import { expect, test } from "vitest";
import { DemoData } from "../../catalog/demoData";
import { DEMO_CUSTOMER, demoAnswer } from "./demoDraft";

/** Answer as text: "add 2 DB12_WS" for each line, with "?" if it was assumed, then assembly, charges and customer. */
function drafted(said: string, editing = false): readonly string[] {
  const { lines, assembly, pricing, customer } = demoAnswer(said, editing);
  return [
    ...lines.map(line => `${line.action} ${line.quantity} ${line.sku}${line.source === "assumed" ? "?" : ""}`),
    ...(assembly ? [assembly] : []),
    ...(pricing.discountPercent ? [`${pricing.discountPercent}% off`] : []),
    ...(pricing.delivery ? [`delivery ${pricing.delivery}`] : []),
    ...(customer.name ? [`for ${customer.name}`] : []),
  ];
}

test.each([
  ["A sink base and two drawers, 10% off, delivery 150", ["add 1 SB30_WS", "add 2 DB12_WS", "10% off", "delivery 150"]],
  ["remove the pantry", ["set 0 P24_WS"]],
  ["take the end panel off", ["set 0 BEP_WS"]],
  ["a sink base without drawers", ["add 1 SB30_WS", "set 0 DB12_WS"]],
  ["two 36-inch bases; a couple of 18 base cabinets", ["add 2 B36_WS", "add 2 B18_WS"]],
  ['three 36" bases plus 24" bases', ["add 3 B36_WS", "add 1 B30_WS"]],
  ["a vanity for $900, pull-outs 12.5 percent off", ["add 1 V24_WS", "add 1 ROLL-OUT18", "12.5% off"]],
  ["a dozen fillers with a cabinet over the fridge", ["add 12 BF3_WS", "add 1 W3015_WS"]],
  ["uppers with crown, unassembled", ["add 1 W0936_WS", "add 1 CM4_WS"]],
  ["assembled, one fifty dollars for delivery", ["assembled", "delivery 150"]],
  ["delivery 150 10% off", ["10% off", "delivery 150"]],
  ["delivery fee of $1,250.50", ["delivery 1250.5"]],
  ["a base with a delivery fee", ["add 1 B30_WS"]],
  ["two bases for Pat O'Brien's kitchen", ["add 2 B30_WS", "for Pat O'Brien"]],
  ["a kitchen with a pantry", ["add 1 P24_WS"]],
  ["For The Smiths a tray", ["add 1 ROLL-OUT18"]],
])("changes a draft by “%s”", (said, expected) => expect(drafted(said, true)).toEqual(expected));

const BASES = "add 2 B30_WS?";
const REST = ["add 1 B18_WS?", "add 2 W0936_WS?", "add 1 W3015_WS?"];

test.each([
  ["a galley", ["add 1 SB30_WS?", BASES, "add 1 DB12_WS?", ...REST]],
  ["a kitchen with a sink and a pantry, no drawers", ["add 1 SB30_WS", BASES, ...REST, "add 1 P24_WS"]],
  ["ten by ten without a pantry", ["add 1 SB30_WS?", BASES, "add 1 DB12_WS?", ...REST]],
])("plans “%s” as a kitchen", (said, expected) => expect(drafted(said)).toEqual(expected));

test("the demo's catalog has every SKU that it drafts", () => {
  const skus = new Set(DemoData.items(0).map(item => item.sku));
  const words = ["kitchen with pantry", "vanity", "tray", "36 base", "filler", "crown", "end panel"];
  for (const { lines, suggestions, assumptions, message } of words.map(word => demoAnswer(word, false))) {
    expect([...lines, ...suggestions].filter(({ sku }) => !skus.has(sku))).toEqual([]);
    expect([assumptions.length, message]).toEqual([1, null]);
  }
});

test("words that it can't read get an example that it can", () => {
  const { message, assumptions } = demoAnswer("good morning", false);
  expect(assumptions).toEqual([]);
  const kitchen = ["add 1 SB30_WS", BASES, "add 1 DB12_WS?", ...REST];
  expect(drafted(message ?? "")).toEqual([...kitchen, "assembled", `for ${DEMO_CUSTOMER}`]);
});
