import { expect, test } from "vitest";
import { checkAnswer, salesOrderAnswer, salesOrderOf } from "../../testing/records/salesOrders";
import { dec } from "../values/decimal";
import { objectValue } from "../values/json";
import { checkedFix } from "./checkedFix";
import { FixForm } from "./fixForm";
import { fixTexts, replacedTextNotice } from "./fixTexts";
import { acknowledgement, changeJSON, checkedOverride } from "./salesOrderChange";
import type { SalesOrderFix } from "./salesOrderCheck";

const NOW = new Date(2026, 0, 5, 23, 30).getTime();
const FORM = FixForm.of(salesOrderOf());
const CUSTOMER = objectValue(salesOrderAnswer().customer);
const CHOICES = { deliveryMethod: "Pickup", shipmentDate: "2026-02-01", shippingCharge: null, taxId: "2102" };

test.each<{ fix: SalesOrderFix; typed: string; sent: object }>([
  { fix: "email", typed: " Ann@Mail.example ", sent: { field: "email", value: "Ann@Mail.example", version: "v1" } },
  { fix: "phone", typed: "614 555 0199", sent: { field: "phone", value: "614 555 0199", version: "v1" } },
  { fix: "deliveryMethod", typed: "Own truck", sent: { choices: { ...CHOICES, deliveryMethod: "Own truck" } } },
  { fix: "shipmentDate", typed: "2026-01-05", sent: { choices: { ...CHOICES, shipmentDate: "2026-01-05" } } },
  { fix: "shippingCharge", typed: "$1,025.50", sent: { choices: { ...CHOICES, shippingCharge: dec("1025.5") } } },
  { fix: "shippingCharge", typed: " ", sent: { choices: CHOICES } },
  { fix: "tax", typed: "", sent: { choices: { ...CHOICES, taxId: null } } },
])("$fix is sent as typed: $typed", ({ fix, typed, sent }) => {
  const { change } = checkedFix(FixForm.type(FORM, fix, typed), fix, NOW);
  expect(change && changeJSON(change, FORM.read)).toMatchObject(sent);
});

const PICKUP = ["deliveryMethod", "Pickup"] as const;

test.each([
  { what: "goes with the delivery that it was for", typed: [PICKUP], sent: null, unused: [] },
  {
    what: "comes back with it",
    typed: [PICKUP, ["deliveryMethod", "Own truck"] as const],
    sent: dec("120"),
    unused: [],
  },
  // The typed charge of 15 isn't sent, because it has its own Save.
  {
    what: "waits for another",
    ...{ typed: [PICKUP, ["shippingCharge", "15"] as const], sent: dec("120"), unused: ["shippingCharge"] },
  },
])("a shipping charge $what", ({ typed, sent, unused }) => {
  const read = salesOrderOf({ choices: { deliveryMethod: "Own truck", shippingCharge: 120 } });
  const form = typed.reduce((before, [fix, text]) => FixForm.type(before, fix, text), FixForm.of(read));
  expect(checkedFix(form, "deliveryMethod", NOW).change).toMatchObject({ choices: { shippingCharge: sent } });
  expect(FixForm.unused(form).filter(fix => fix !== "deliveryMethod")).toEqual(unused);
});

test("a charge that a colleague changes for one delivery isn't for another that is being chosen", () => {
  const readOf = (shippingCharge: number) => salesOrderOf({ choices: { deliveryMethod: "Own truck", shippingCharge } });
  const form = FixForm.renewed(FixForm.type(FixForm.of(readOf(120)), ...PICKUP), readOf(130));
  expect(checkedFix(form, "deliveryMethod", NOW).change).toMatchObject({ choices: { shippingCharge: null } });
});

test.each<{ fix: SalesOrderFix; typed: string; said: string }>([
  { fix: "email", typed: "ann@mail.example, bob@mail.example", said: "a valid email" },
  { fix: "email", typed: `${"a".repeat(88)}@mail.example`, said: "100 characters or fewer" },
  { fix: "phone", typed: " ", said: "Enter a phone number" },
  { fix: "phone", typed: "5".repeat(51), said: "50 characters or fewer" },
  { fix: "deliveryMethod", typed: "Drone", said: "Choose a delivery method" },
  { fix: "shipmentDate", typed: "2026-01-04", said: "from today on" },
  { fix: "shipmentDate", typed: "2026-02-30", said: "from today on" },
  { fix: "shippingCharge", typed: "12,34", said: "as an amount" },
  { fix: "shippingCharge", typed: "-5", said: "as an amount" },
  { fix: "tax", typed: "9", said: "from the list" },
])("$typed is no $fix", ({ fix, typed, said }) => {
  const { change, problem } = checkedFix(FixForm.type(FORM, fix, typed), fix, NOW);
  expect(change).toBeNull();
  expect(problem).toContain(said);
});

test("an address goes back whole", () => {
  const { billing, shipping } = objectValue(salesOrderAnswer().customer) ?? {};
  const moved = FixForm.typeAddresses(FORM, typed => ({ ...typed, billing: { ...typed.billing, zip: " 43017 " } }));
  const value = { ...objectValue(billing), zip: "43017" };
  expect(checkedFix(moved, "billing", NOW).change).toEqual({ kind: "contact", field: "billing", value });
  expect(checkedFix(moved, "shipping", NOW).change).toMatchObject({ value: shipping });
  expect(checkedFix(FixForm.shipToBilling(moved), "shipping", NOW).change).toMatchObject({ value: billing });
  const long = FixForm.typeAddresses(FORM, typed => ({
    ...typed,
    billing: { ...typed.billing, city: "C".repeat(201) },
  }));
  expect(checkedFix(long, "billing", NOW).problem).toContain("each part of the address");
  expect(checkedFix(FixForm.of(salesOrderOf({ customer: null })), "billing", NOW).change).toBeNull();
});

test.each<{ what: string; row: object; phone: string; notice: string | null }>([
  { what: "the checks", row: { state: "blocked", acknowledged: ["tax"] }, phone: "614", notice: null },
  {
    what: "something else of the customer and the order",
    row: { customer: { ...CUSTOMER, version: "v2", email: "ann@new.example" }, choices: CHOICES },
    ...{ phone: "614", notice: null },
  },
  {
    what: "the same",
    row: { customer: { ...CUSTOMER, version: "v2", phone: "740 555 0100" } },
    ...{ phone: "740 555 0100", notice: "Phone has been changed meanwhile. You had typed “614”." },
  },
])("what was typed stays when others have changed $what, or is told", ({ row, phone, notice }) => {
  const typed = FixForm.type(FORM, "phone", "614");
  const next = FixForm.renewed(typed, salesOrderOf({ ...row }));
  expect([next.texts.phone, replacedTextNotice(typed, next, null)]).toEqual([phone, notice]);
});

test.each<{ what: string; typedSince?: string; others?: object; phone: string; city: string }>([
  { what: "it is as it was saved", phone: "614 555 0199", city: "Dublin" },
  { what: "what was typed since stays", typedSince: "614 555", phone: "614 555", city: "Dublin" },
  {
    what: "what others have changed isn't written back",
    others: { email: "ann@new.example", shipping: { ...FORM.read.customer?.shipping, city: "Newark" } },
    ...{ phone: "614 555 0199", city: "Newark" },
  },
])("after a fix was saved $what", ({ typedSince = " 614 555 0199", others, phone, city }) => {
  const moved = FixForm.typeAddresses(FORM, typed => ({ ...typed, shipping: { ...typed.shipping, city: "Dublin" } }));
  const typed = FixForm.type(moved, "phone", " 614 555 0199");
  const customer = { ...objectValue(salesOrderAnswer().customer), phone: "614 555 0199", version: "v2", ...others };
  const now = FixForm.type(FixForm.type(typed, "phone", typedSince), "deliveryMethod", "Own truck");
  const { texts, addresses, read } = FixForm.renewed(now, salesOrderOf({ customer }), [{ fix: "phone", typed }]);
  expect(texts).toMatchObject({ phone, email: read.customer?.email, deliveryMethod: "Own truck" });
  expect(addresses?.shipping.city).toBe(city);
});

test("a fix says what it changes", () => {
  expect(FORM.texts.shippingCharge).toBe("25.00");
  expect(fixTexts(FORM.read, "shippingCharge")).toMatchObject({ label: "Shipping charge (USD)", save: "Use this" });
  expect(fixTexts(FORM.read, "email").note).toBe("Updates Ann Smith in Zoho Books for you.");
  const titles = fixTexts(FORM.read, "tax").options?.map(({ title }) => title);
  expect(titles).toEqual(["The quote's own tax", "Ohio Sales Tax (7.5%)"]);
});

const CHECKS = [
  checkAnswer("retainer", { level: "error", overridable: true }),
  checkAnswer("tax", { level: "warning" }),
];
const OPEN = salesOrderOf({ acknowledged: ["old"], canOverride: true }, CHECKS);

test.each([
  { typed: " O K ", change: { kind: "override", checkID: "retainer", reason: "O K" }, problem: null },
  { typed: "🙂🙂🙂", change: { reason: "🙂🙂🙂" }, problem: null },
  { typed: " OK ", change: null, problem: "Give a reason of 3 to 500 characters." },
  { typed: "a".repeat(501), change: null, problem: "Give a reason of 3 to 500 characters." },
])("an error is overridden for a reason: $typed", ({ typed, change, problem }) => {
  const checked = checkedOverride(OPEN, "retainer", typed);
  expect(checked.problem).toBe(problem);
  if (change) expect(checked.change).toMatchObject(change);
  else expect(checked.change).toBeNull();
});

test("only a warning is acknowledged, and only an error overridden", () => {
  expect(acknowledgement(OPEN, "tax", true).change).toMatchObject({ checkIDs: ["old", "tax"] });
  expect(acknowledgement(OPEN, "tax", false).change).toBeNull();
  expect(acknowledgement(OPEN, "retainer", true).change).toBeNull();
  expect(checkedOverride(OPEN, "tax", "Because.")).toEqual({ change: null, problem: null });
});
