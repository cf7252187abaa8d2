import { expect, test } from "vitest";
import { dec } from "../../core/values/decimal";
import { testModel } from "../../testing/people/models";
import { documentOf } from "../../testing/records/documents";
import { Counter } from "../../testing/states/refundStates";

test.each([
  { kind: "quotes", has: {}, section: "checkout" },
  { kind: "invoices", has: { balance: dec("40") }, section: "payments" },
  { kind: "invoices", has: { balance: null }, section: "payments" },
  { kind: "invoices", has: { balance: dec("0"), status: "paid" }, section: "refund" },
  { kind: "invoices", has: { balance: dec("40"), status: "void" }, section: undefined },
  { kind: "salesOrders", has: { balance: dec("40") }, section: undefined },
] as const)("one of the $kind with $has leads to $section", ({ kind, has, section }) => {
  expect(testModel().moneySteps.of(documentOf(kind, has))?.section).toBe(section);
});

test("the refund of a paid invoice begins with the first press, and a second one leads nobody away from its fields", async () => {
  const counter = new Counter();
  await counter.arrive();
  const { app } = counter.desk;
  const turn = () => app.shownDocument && app.moneySteps.of(app.shownDocument)?.turn;
  const before = turn();
  app.moneySteps.take("payments"); // The button named this section when the user aimed at it.
  expect(app.refunds.isEditing).toBe(false);
  app.moneySteps.take("refund");
  app.moneySteps.take();
  expect([app.refunds.isEditing, turn()]).toEqual([true, before]);
});
