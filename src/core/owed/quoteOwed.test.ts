import { expect, test } from "vitest";
import { checkoutOf } from "../../testing/records/checkouts";
import { documentOf } from "../../testing/records/documents";
import type { DocumentRecord } from "../documents/document";
import { paymentLink } from "../paymentLinks/paymentLink";
import { dec } from "../values/decimal";
import { paidAt, type QuoteMoney } from "./quoteOwed";

const NOTHING: QuoteMoney = {
  links: { links: [], asked: dec("0"), other: null },
  ...{ sale: null, exchange: null, claimed: null, deposits: [], quoteNumbered: () => null },
};

/** Payment link for the full amount of the quote. */
function asked(state: string): Partial<QuoteMoney> {
  const row = { id: "l1", organizationId: "7", estimateId: "501", amount: 100, state, retainerId: "901" };
  return { links: { links: [paymentLink(row, "https://plandrel.example")], asked: dec("100"), other: null } };
}

const cash = (total: string) =>
  documentOf("retainerInvoices", { id: "902", project: "QT-501", total: dec(total), balance: dec("0") });

test.each<{ what: string; quote?: Partial<DocumentRecord>; money?: Partial<QuoteMoney>; at: string | null }>([
  { what: "nobody has asked for", at: "checkout" },
  { what: "is delivered", quote: { shipping: dec("95") }, at: "square" },
  { what: "is fetched", quote: { shipping: dec("0") }, at: "checkout" },
  { what: "was only asked for by link", money: asked("open"), at: "square" },
  { what: "was paid by link", money: asked("recorded"), at: null },
  { what: "was paid in part", money: { deposits: [cash("40")] }, at: "checkout" },
  { what: "was paid at the counter", money: { deposits: [cash("100")] }, at: null },
  { what: "is on Square Register", quote: { shipping: dec("95") }, money: { sale: checkoutOf() }, at: "checkout" },
  { what: "was paid there", money: { sale: checkoutOf({ state: "recording" }) }, at: null },
  { what: "is owed by its invoice", quote: { status: "invoiced" }, at: null },
])("a quote that $what is paid at: $at", ({ quote, money, at }) => {
  expect(paidAt(documentOf("quotes", quote), { ...NOTHING, ...money })).toBe(at);
});
