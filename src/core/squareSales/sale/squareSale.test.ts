/*
 * Checks how answers from the service become sales and review items, and which texts, order and
 * rights follow from them. Most tests pass partial rows to `saleOf` and `itemOf` and compare the
 * resulting text, so a case names just the fields that matter to it.
 */
import { expect, test } from "vitest";
import { INVOICE, itemOf, saleAnswer, saleOf } from "../../../testing/records/squareSales";
import { parseJSON } from "../../values/json";
import { ClaimDocument } from "../claim/claimDocument";
import { ReviewItem, reviewItem } from "../review/reviewItem";
import { ReviewText } from "../review/reviewText";
import { SaleText } from "./saleText";
import { money } from "./squareMoney";
import { squareSale } from "./squareSale";

// Amounts are in the smallest unit, so 12345 with 4 decimal places is 1.2345. The last amount is
// the largest safe integer, which must keep its final cent when divided.
test.each([
  [10_625, "USD", "$106.25"],
  [-5_000, "USD", "-$50.00"],
  [1_500, "JPY", "¥1,500"],
  [1_234, "KWD", "KWD 1.234"],
  [1_234, "IQD", "IQD 1.234"],
  [150, "ISK", "ISK 150"],
  [12_345, "UYW", "UYW 1.2345"],
  [9_007_199_254_740_991, "EUR", "€90,071,992,547,409.91"],
])("%i of %s is %s", (amount, currency, text) => {
  // `\s` also matches a no-break space between code and number, so the table can use plain spaces.
  expect(money(amount, currency).replace(/\s/g, " ")).toBe(text);
});

// 42500.0 counts as whole, but digits in quotes don't. In the last row the amount is fine, yet the
// slash in the ID makes the whole sale null.
test.each([
  ['{"paymentId":"a","paidAt":1,"amount":42500.0}', 42_500],
  ['{"paymentId":"a","paidAt":1,"amount":"42500"}', null],
  ['{"paymentId":"a","paidAt":1,"amount":425.5}', null],
  ['{"paymentId":"a/b","paidAt":1,"amount":42500}', null],
])("what the service says of a sale is read exactly: %s", (text, amount) => {
  expect(squareSale(parseJSON(text))?.amount ?? null).toBe(amount);
});

test("a sale's row says how it was paid, and who is claiming it", () => {
  const card = { paymentId: "pay-1", amount: 5_000, sourceType: "CARD" };
  // The third tender has no amount and is left out. Two remain, so the sale still counts as split.
  const tenders = [card, { ...card, giftCard: true }, { paymentId: "pay-3" }];
  const split = saleOf({ sourceType: "SPLIT", tenders, receipt: null });
  expect([SaleText.title(split), SaleText.tenders(split)]).toEqual([
    "Split sale pay-1",
    "Card $50.00 + Gift card $50.00",
  ]);
  expect(SaleText.tenders(saleOf({ sourceType: "CASH_APP" }))).toBe("Cash app");
  const claim = { byName: "Dana", target: { kind: "quote", id: "7" } };
  expect(SaleText.note(saleOf({ claim }))).toBe("Being claimed by Dana for quote 7");
  // This claim is read as null. The review without a message gives an empty text, which `??`
  // keeps, so the note is "" and not null.
  expect(SaleText.note(saleOf({ claim: { target: { kind: "order", id: "7" } }, review: {} }))).toBe("");
});

test("those that settle the balance come first", () => {
  const all = [{ amount: 42_500 }, { amount: 10_000 }, { amount: 18_975 }].map(saleOf);
  // A sale of exactly the 10000 left moves to the front, and the others keep their order. With an
  // invoice in EUR nothing moves, because an equal number in another currency doesn't settle it.
  const offered = (currency: string) =>
    ClaimDocument.inOrder({ ...INVOICE, left: 10_000, currency }, all).map(({ amount }) => amount);
  expect(offered("USD")).toEqual([10_000, 42_500, 18_975]);
  expect(offered("EUR")).toEqual([42_500, 10_000, 18_975]);
});

const payment = { kind: "payment", amount: 5_000, tenders: 2, receipt: "R9" };
const checkout = { kind: "checkout", amount: 5_000, number: "QT-5", customerName: "Ann", state: "awaiting_payment" };

// The number is the count of actions left: a checkout keeps just "resolve", and an unknown kind
// keeps none. A refund may have a payment as its subject, but a checkout paired with another kind
// loses its subject, so the title falls back to the ID. "an order" contains a space and is read as
// "other".
test.each([
  [{ subject: payment }, "Split sale R9 · $50.00", 6],
  [{ kind: "refund", subject: payment }, "Split sale R9 · $50.00", 6],
  [{ kind: "payout", subject: { kind: "payout", amount: -5_000, currency: "JPY" } }, "Payout · -¥5,000", 6],
  [{ kind: "checkout", subject: checkout }, "Checkout QT-5 · Ann · $50.00 · Ready on Square Register", 1],
  [{ kind: "checkout", subject: payment }, "pay-1", 1],
  [{ subject: checkout }, "pay-1", 6],
  [{ kind: "shopify_order" }, "Shopify order pay-1", 0],
  [{ kind: "an order" }, "Other pay-1", 0],
])("an item of %j is titled %s", (row, title, actions) => {
  const item = itemOf(row);
  expect([ReviewText.title(item), item.actions.length]).toEqual([title, actions]);
});

test("who may act on an item is said, and nobody can on one that is closed", () => {
  const item = itemOf({ actions: ["finish_claim", "refund"] });
  const may = (resolve: boolean, recover: boolean, resolvedAt: number | null = null) =>
    ReviewItem.allows({ ...item, resolvedAt }, "finish_claim", { resolve, recover });
  // Finishing a claim is a recovery, so the right to resolve doesn't help. Once the item is
  // closed, both rights together aren't enough.
  expect([may(true, false), may(false, true), may(true, true, 1)]).toEqual([false, true, false]);
  const kinds = [item, itemOf({ actions: ["resolve"] }), itemOf({ kind: "order" }), itemOf({ actions: [] })];
  expect(kinds.map(each => ReviewText.restriction(each, []))).toEqual([
    expect.stringContaining("maintainer"),
    expect.stringContaining("override group"),
    expect.stringContaining("Update Tessan"),
    null,
  ]);
  // The ID pattern accepts lower-case letters only.
  expect(reviewItem({ ...saleAnswer(), id: item.id.toUpperCase(), kind: "payment", subjectId: "pay-1" })).toBeNull();
});
