import { expect, test } from "vitest";
import { checkAnswer, salesOrderAnswer, salesOrderOf } from "../../testing/records/salesOrders";
import { dec } from "../values/decimal";
import { JSONNumber, type JSONObject, objectValue } from "../values/json";

const { customer, choices } = salesOrderAnswer();
const withCustomer = (changes: object) => ({ customer: { ...objectValue(customer), ...changes } });
const withChoices = (changes: object) => ({ choices: { ...objectValue(choices), ...changes } });
const withChecks = (...checks: JSONObject[]) => ({ result: { checks } });
const withAddress = (changes: object) => {
  const { billing } = objectValue(customer) ?? {};
  return withCustomer({ billing: { ...objectValue(billing), ...changes } });
};

test.each<{ what: string; row: JSONObject }>([
  { what: "a quote's ID that is a number", row: { estimateId: new JSONNumber("501") } },
  { what: "an address without its country", row: withAddress({ country: undefined }) },
  { what: "an address with a longer line than it may have", row: withAddress({ address: "9".repeat(201) }) },
  { what: "an email that is too long", row: withCustomer({ email: "a".repeat(255) }) },
  { what: "a charge that is a text", row: withChoices({ shippingCharge: "25" }) },
  { what: "an empty tax", row: withChoices({ taxId: "" }) },
  { what: "a shipping charge of the quote that is a text", row: { quote: { total: "?", shipping: "25" } } },
  { what: "a sales order without a number", row: { state: "submitted", salesOrder: { id: "7" } } },
  { what: "a check without details", row: withChecks(checkAnswer("tax", { detail: undefined })) },
  { what: "a detail that is too long", row: withChecks(checkAnswer("tax", { detail: ["a".repeat(10_001)] })) },
  { what: "an error that says nothing", row: withChecks(checkAnswer("tax", { level: "fatal", summary: " " })) },
  { what: "two checks of one ID", row: withChecks(checkAnswer("tax"), checkAnswer(" tax ")) },
  {
    what: "too many checks",
    row: withChecks(...Array.from({ length: 1001 }, (_, place) => checkAnswer(String(place)))),
  },
])("a quote isn't shown in part: $what", ({ row }) => {
  expect(() => salesOrderOf(row)).toThrow("a sales order check Tessan could not read");
});

test("what a quote doesn't have yet is empty", () => {
  const { organizationId, estimateId } = salesOrderAnswer();
  const bare = { state: "Submitted", choices: null, customer: null, quote: null, deliveryMethods: null, taxes: null };
  expect(salesOrderOf({ organizationId, estimateId, ...bare, result: { checks: [] } })).toMatchObject({
    ...{ state: "unknown", fingerprint: "", checkedAt: null, acknowledged: [], customer: null, quote: null },
    choices: { deliveryMethod: "", shipmentDate: "", shippingCharge: null, taxID: null },
    ...{ deliveryMethods: [], taxes: [], salesOrderID: null, canOverride: false },
  });
});

test.each([
  { quote: { total: 189, currency: " usd " }, read: { total: dec("189"), currency: "USD" } },
  { quote: { total: 189, currency: "USDT" }, read: null },
  { quote: { total: "much", currency: "USD" }, read: null },
])("an amount is never guessed: $quote", ({ quote, read }) => {
  expect(salesOrderOf({ quote }).quote).toEqual(read && { ...read, shipping: null, lines: null });
});

test("a check is read", () => {
  const row = { level: "fatal", title: " ", detail: [" One. ", " "], fix: "roof", note: "info", overridable: "true" };
  const override = { by: "Dana", reason: "Paid by check.", at: "1.5" };
  const [check] = salesOrderOf({}, [checkAnswer("tax", { ...row, override })]).checks;
  expect(check).toMatchObject({ level: "error", title: "Check", detail: ["One."], fix: null, note: null });
  expect(check).toMatchObject({ overridable: false, override: { ...override, at: 1.5 } });
});
