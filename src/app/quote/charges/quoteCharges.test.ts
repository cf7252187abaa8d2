import { expect, test } from "vitest";
import { Quoting } from "../../../testing/people/quoting";

const DISCOUNT = "Enter a nonnegative discount (percentage: 0–100).";
const SHIPPING = "Enter a non-negative shipping amount.";

test("tax is on the discounted items, and shipping comes after it", async () => {
  const at = await Quoting.with("B30_WS");
  at.takePercentOff("20");
  at.send.setShippingText("25");
  at.send.finishShipping();
  expect(at.pane.shippingText).toBe("25.00");
  expect(at.pane.totals).toEqual({
    subtotal: "$100.00",
    discount: "$20.00",
    taxLabel: "MA Sales Tax (6.25%)",
    tax: "$5.00",
    shipping: "$25.00",
    assembly: null,
    total: "$110.00",
  });
});

test.each([
  { kind: "percentage", text: "100", discount: "$100.00", error: null },
  { kind: "percentage", text: "100.01", discount: "$10.00", error: DISCOUNT },
  { kind: "percentage", text: "25 %", discount: "$25.00", error: null },
  { kind: "percentage", text: " ", discount: "$0.00", error: null },
  { kind: "amount", text: "12,5", discount: "$10.00", error: DISCOUNT },
  { kind: "amount", text: "1,000", discount: "—", error: null },
  { kind: "amount", text: "-1", discount: "$10.00", error: DISCOUNT },
  { kind: "amount", text: "100.01", discount: "—", error: null },
  { kind: "none", text: "5", discount: null, error: null },
])("10 and then $text as a discount of kind $kind take off $discount", async ({ kind, text, discount, error }) => {
  const at = await Quoting.with("B30_WS");
  at.send.setDiscountKind(kind);
  at.send.setDiscountText("10");
  at.send.setDiscountText(text);
  expect([at.pane.totals.discount, at.pane.discountError]).toEqual([discount, error]);
});

test.each([
  { text: "", shipping: "$0.00", error: null },
  { text: "-3", shipping: "$12.00", error: SHIPPING },
  { text: "12,5", shipping: "$12.00", error: SHIPPING },
])("12 and then $text as shipping charge $shipping", async ({ text, shipping, error }) => {
  const at = await Quoting.forAnn("B30_WS");
  at.send.setShippingText("12");
  at.send.setShippingText(text);
  at.send.finishShipping();
  expect(at.pane).toMatchObject({ shippingText: text, shippingError: error, blocker: error, totals: { shipping } });
});
