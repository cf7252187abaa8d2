import { expect, test } from "vitest";
import { shopifyAnswer, shopifyPaymentAnswer } from "../../testing/records/shopifyOrders";
import { dec } from "../values/decimal";
import { JSONNumber } from "../values/json";
import { bookkeepingLabel, needsAttention } from "./bookkeeping";
import { demoShopifyOrders } from "./demoShopifyOrders";
import { ShopifyLabels } from "./shopifyLabels";
import { shopifyOrder } from "./shopifyOrder";

const refund = (state: string) => ({ id: "8001", amount: "5", state });
const paid = (...states: string[]) => ({ payments: states.map(state => shopifyPaymentAnswer({ state })) });

test.each([
  {
    what: "long IDs that are numbers",
    row: { id: new JSONNumber("9007199254740993") },
    read: { id: "9007199254740993" },
  },
  { what: "an amount with all its digits", row: { total: "1240.5" }, read: { total: dec("1240.5") } },
  { what: "a status in small letters", row: { financialStatus: "paid" }, read: { financialStatus: "PAID" } },
  { what: "a status of no letters", row: { financialStatus: "_" }, read: { financialStatus: null } },
  { what: "a link without a name", row: { customer: { id: "201" } }, read: { customer: { id: "201", label: "" } } },
  { what: "a time that is none", row: { createdAt: "today" }, read: { createdAt: null } },
  {
    what: "a long note, whose last emoji doesn't fit",
    row: { payments: [shopifyPaymentAnswer({ note: ` ${"a".repeat(999)}🚪` })] },
    read: { payments: [{ note: "a".repeat(999) }] },
  },
])("an order is read with $what", ({ row, read }) => expect(shopifyOrder(shopifyAnswer(row))).toMatchObject(read));

test.each([
  { id: "6".repeat(31) },
  { currency: "usd" },
  ...[189, "-1", "1.00005", "1".repeat(13), "1e3", ""].map(total => ({ total })),
  { customer: "Ann Smith" },
  { invoice: { number: "INV-1" } },
  { payments: null },
  paid("settled"),
  { refunds: [refund("manual")] },
])("%j can't be read", row => expect(() => shopifyOrder(shopifyAnswer(row))).toThrow("could not read"));

test.each([
  { row: { ...paid("waiting"), refunds: [refund("review")] }, label: "In review", isMarked: true },
  { row: { ...paid("waiting"), refunds: [refund("unseen")] }, label: "Refund not recorded yet", isMarked: true },
  { row: paid("waiting", "unseen"), label: "Waiting for Zoho", isMarked: false },
  { row: paid("unseen", "unseen"), label: "Not recorded yet", isMarked: false },
  { row: paid("recorded", "unseen"), label: "Partly recorded", isMarked: false },
  { row: paid(), label: "No payment", isMarked: false },
  { row: paid("manual"), label: "Entered by hand", isMarked: false },
  { row: { ...paid("manual", "recorded"), refunds: [refund("recorded")] }, label: "In Books", isMarked: false },
  { row: { fulfillmentStatus: null }, label: "In Books", isMarked: true },
  { row: { cancelled: null }, label: "In Books", isMarked: true },
])("the books of $row are $label", ({ row, label, isMarked }) => {
  const order = shopifyOrder(shopifyAnswer(row));
  expect([bookkeepingLabel(order), needsAttention(order)]).toEqual([label, isMarked]);
});

test.each([
  { row: { financialStatus: "PARTIALLY_REFUNDED" }, label: "Partially refunded" },
  { row: { financialStatus: null }, label: "Unknown" },
  { row: { cancelled: true }, label: "Cancelled" },
  { row: { cancelled: "no" }, label: "Unknown" },
])("the payment of $row is called $label", ({ row, label }) =>
  expect(ShopifyLabels.payment(shopifyOrder(shopifyAnswer(row)))).toBe(label),
);

test.each([
  { gateway: "shopify_payments", label: "Shopify Payments" },
  { gateway: "Gift_card", label: "Gift card" },
  { gateway: null, label: "Unknown" },
])("the gateway $gateway is called $label", ({ gateway, label }) => {
  const order = shopifyOrder(shopifyAnswer({ payments: [shopifyPaymentAnswer({ gateway })] }));
  expect(order.payments.map(ShopifyLabels.gateway)).toEqual([label]);
});

test("the demo shows how far an order can be", () => {
  const orders = demoShopifyOrders(Date.UTC(2026, 0)).rows;
  expect(orders.map(bookkeepingLabel)).toEqual(["Waiting for Zoho", "In review", "In Books"]);
  expect(orders.map(({ customer }) => ShopifyLabels.linked(customer))[0]).toBe("Not linked yet");
});
