import { expect, test } from "vitest";
import { dec } from "../../core/values/decimal";
import type { JSONObject } from "../../core/values/json";
import { annsHome, Packaging } from "../../testing/people/packaging";
import { MemoryService } from "../../testing/service/memoryService";
import { recordClaim } from "../../testing/service/money/recordClaim";
import { SquareLinks } from "../../testing/service/money/squareLinks";
import type { ZohoRecords } from "../../testing/service/zoho/zoho";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";

const COLLEAGUE = "Dana Whitfield";

/** Earlier payments for the kitchen's quote of $1,000.00 and the bath's quote of $400.00. */
const PAID: readonly {
  readonly what: string;
  readonly happens: (zoho: ZohoRecords) => void;
  /** Amount left to pay of the kitchen's quote, and of both quotes together. */
  readonly left: readonly [one: string, both: string];
  readonly says?: string;
}[] = [
  { what: "nothing", happens: () => {}, left: ["1000.00", "$1,400.00"] },
  {
    what: "cash for it",
    happens: zoho => payCash(zoho, 300, "QT-501"),
    left: ["700.00", "$1,100.00"],
    says: "already",
  },
  {
    what: "cash for both",
    happens: zoho => payCash(zoho, 600, "QT-501, QT-502"),
    left: ["400.00", "$800.00"],
    says: "already",
  },
  {
    what: "cash for the bath's",
    happens: zoho => payCash(zoho, 300, "QT-502"),
    left: ["1000.00", "$1,100.00"],
    says: "paid $300.00 on QT-502",
  },
  {
    what: "cash that was given back",
    happens: zoho => payCash(zoho, 300, "QT-501", { status: "void" }),
    left: ["1000.00", "$1,400.00"],
  },
  {
    what: "a Square sale that was claimed for it",
    happens: zoho => recordClaim(zoho, 30_000, { kind: "quote", id: "501" }),
    left: ["700.00", "$1,100.00"],
    says: "already",
  },
  { what: "its link", happens: zoho => payLink(zoho, { 501: 300 }), left: ["700.00", "$1,100.00"] },
  {
    what: "a part of its link",
    happens: zoho => payLink(zoho, { 501: 300 }, { part: 100 }),
    left: ["700.00", "$1,100.00"],
  },
  {
    what: "a package's link",
    happens: zoho => payLink(zoho, { 501: 300, 503: 100 }),
    left: ["700.00", "$1,100.00"],
    says: "paid $100.00 on QT-503",
  },
  {
    what: "a colleague's link, and cash",
    happens(zoho) {
      payLink(zoho, { 501: 300 }, { owner: COLLEAGUE });
      payCash(zoho, 200, "QT-501");
    },
    left: ["500.00", "$900.00"],
    says: "already",
  },
  {
    what: "a colleague's link, once the own was cancelled",
    happens(zoho) {
      const links = zoho.of(SquareLinks);
      links.cancel(links.make(zoho.of(Documents).find("quotes", "501") ?? {}, dec("900")));
      payLink(zoho, { 501: 300 }, { owner: COLLEAGUE });
    },
    left: ["700.00", "$1,100.00"],
  },
  {
    what: "a colleague's package, and cash",
    happens(zoho) {
      payLink(zoho, { 501: 300, 502: 100 }, { owner: COLLEAGUE });
      payCash(zoho, 200, "QT-501");
    },
    left: ["500.00", "$800.00"],
    says: "already",
  },
];

function payCash(zoho: ZohoRecords, total: number, quotes: string, changes: JSONObject = {}): void {
  const deposit = { status: "paid", balance: 0, total, project_or_estimate_name: quotes, ...changes };
  zoho.of(Documents).add("retainerInvoices", zohoDocument("retainerInvoices", "699", deposit));
}

/** Creates a payment link for these amounts of these quotes. The customer pays it, and Books records the payment. */
function payLink(
  zoho: ZohoRecords,
  amounts: { readonly [quoteID: string]: number },
  { part, owner = null }: { readonly part?: number; readonly owner?: string | null } = {},
): void {
  const links = zoho.of(SquareLinks);
  const shares = Object.entries(amounts).map(([id, amount]) => {
    return { quote: zoho.of(Documents).find("quotes", id) ?? {}, amount: dec(`${amount}`), deductions: [] };
  });
  const { id } = links.makeFor(shares, owner);
  links.pay(id, part === undefined ? undefined : dec(`${part}`));
  const link = links.find(id);
  if (link) links.check(link);
}

async function afterPaying(happens: (zoho: ZohoRecords) => void, others: readonly string[] = []): Promise<Packaging> {
  const zoho = annsHome();
  zoho.of(SquareLinks); // Created before the payments, or it would take them for deposits of its own links.
  happens(zoho);
  return Packaging.at(others, new MemoryService(zoho));
}

test.each(PAID)("after $what a link asks for the rest", async ({ happens, left: [rest], says }) => {
  const at = await afterPaying(happens);
  at.send.closePackage();
  const { retainerInvoices } = at.app.documents;
  retainerInvoices.sync();
  await expect.poll(() => retainerInvoices.isSyncing).toBe(false);
  at.send.beginPaymentRequest();
  expect(at.section?.form).toMatchObject({ amount: rest, paid: says ? expect.stringContaining(says) : null });
  at.send.requestPayment("501");
  await at.settled();
  expect(at.section?.notice).toBeNull();
  expect(at.square.all[0]?.amount).toEqual(dec(rest));
});

test.each(PAID)("after $what a package asks for the rest", async ({ happens, left: [, rest] }) => {
  const at = await afterPaying(happens, ["502"]);
  at.send.createPackageLink();
  await at.settled();
  expect(at.sheet).toMatchObject({ problems: [], link: { amount: rest } });
});

test("what was paid for the kitchen and the bath isn't taken off the bath and the laundry, too", async () => {
  const at = await afterPaying(zoho => payCash(zoho, 600, "QT-501, QT-502"));
  at.send.closePackage();
  at.app.search.records.moveSelection(1);
  at.send.beginPackage();
  at.send.toggleQuoteInPackage("503");
  await at.settled();
  at.send.createPackageLink();
  await at.settled();
  expect(at.sheet).toMatchObject({ problems: [], link: { amount: "$650.00" } });
});

test("what isn't known here yet is told before a link is made", async () => {
  const at = await afterPaying(zoho => payCash(zoho, 1000, "QT-501"));
  at.send.closePackage();
  at.send.beginPaymentRequest();
  at.send.requestPayment("501");
  await at.settled();
  expect(at.square.all).toEqual([]);
  expect(at.section).toMatchObject({
    form: { amount: "0.00", paid: "$1,000.00 of this quote has been paid already, without a payment link." },
    notice: "All of this quote has been paid or asked for already. Look at its payment links and deposits.",
  });
});

test.each([
  { typed: null, amount: "700.00" },
  { typed: "250", amount: "250" },
])("a sale that a colleague has just claimed comes off what a link is begun for, with $typed typed", async row => {
  const at = await afterPaying(() => {});
  at.send.closePackage();
  recordClaim(at.service.zoho, 30_000, { kind: "quote", id: "501" });
  at.send.beginPaymentRequest();
  expect(at.section?.form).toMatchObject({ amount: "1000.00", isReading: true });
  if (row.typed) at.send.setPaymentAmount("501", row.typed);
  await expect.poll(() => at.section?.form?.isReading).toBe(false);
  const paid = "$300.00 of this quote has been paid already, without a payment link.";
  expect(at.section?.form).toMatchObject({ amount: row.amount, paid });
});

test("a deposit that a colleague has deleted in Books doesn't come off any more", async () => {
  const at = await afterPaying(zoho => payCash(zoho, 300, "QT-501"));
  at.send.closePackage();
  at.send.beginPaymentRequest();
  await expect.poll(() => at.section?.form?.amount).toBe("700.00");
  at.service.zoho.of(Documents).set("retainerInvoices", []);
  at.send.beginPaymentRequest();
  await expect.poll(() => at.section?.form).toMatchObject({ amount: "1000.00", paid: null });
});
