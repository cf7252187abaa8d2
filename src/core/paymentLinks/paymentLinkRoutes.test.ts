/*
 * Drives the payment link requests from the client's side in two ways. The first tests use an
 * in-memory service whose Books and Square records can be inspected, so they follow a link from
 * its creation to its payment, cancellation or closing. The later ones give the client a single
 * fixed answer, to show which answers it refuses, which fields it drops and how it works out what
 * a quote's customer has been asked for.
 */
import { expect, test } from "vitest";
import { MemoryService } from "../../testing/service/memoryService";
import { CREATE_LINK } from "../../testing/service/money/paymentLinks";
import { SquareLinks } from "../../testing/service/money/squareLinks";
import { drivenClient } from "../../testing/service/plandrelClient";
import { ZohoRecords } from "../../testing/service/zoho/zoho";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import { linkObstacle } from "../checkout/linkObstacle";
import { MAKER } from "../maker";
import { Decimal, dec } from "../values/decimal";
import { PaymentLink } from "./paymentLink";
import { changeLink, createLink, readPayable, readQuoteLinks } from "./paymentLinkRoutes";

const QUOTE = { organizationID: MAKER.organizationID, estimateID: "501" };
const REQUEST = { ...QUOTE, customerID: "201", amount: dec("500.50") };
/**
 * Link as the service sends it, matching `REQUEST` in organization, quote, customer and amount.
 * Tests change one field or a few, so that a refusal can be traced to them.
 */
const ROW = {
  id: "link-1",
  organizationId: MAKER.organizationID,
  estimateId: "501",
  customerId: "201",
  amount: 500.5,
  currency: "usd",
  state: "open",
  retainerId: "7",
};

/** Service with one quote that is still unpaid. */
function office() {
  // The service works on these same records, so `documents` and `square` show what a request has
  // changed, and a payment made through `square` is seen by the next request.
  const zoho = new ZohoRecords();
  const quote = zohoDocument("quotes", "501", { total: 1001 });
  zoho.of(Documents).add("quotes", quote);
  const service = new MemoryService(zoho);
  const { client } = drivenClient({}, { transport: service.transport });
  return { service, client, quote, documents: zoho.of(Documents), square: zoho.of(SquareLinks) };
}

/**
 * No service logic runs behind this client, so the result depends only on how the client reads the
 * answer. Each call makes a new client with one answer.
 */
function answering(answer: object) {
  const { client, service } = drivenClient();
  service.answer(200, answer);
  return client;
}

test("a request that is repeated makes no second link", async () => {
  const { service, client, square, documents } = office();
  square.squareAnswers = false;
  // The request takes effect but its answer is lost, so the client can't know that a link exists.
  // The next call has to find that link instead of making another.
  service.next(CREATE_LINK, { answer: "dropped", landed: true });
  await expect(createLink(client, REQUEST)).rejects.toMatchObject({ kind: "unavailable" });
  const unfinished = await createLink(client, REQUEST);
  expect(unfinished).toMatchObject({ state: "creating", url: null, problem: expect.stringContaining("Retry") });
  // With Square answering again, the same request finishes the link under its old ID. One more
  // repeat then returns it unchanged.
  square.squareAnswers = true;
  const link = await createLink(client, REQUEST);
  expect(link).toMatchObject({
    id: unfinished.id,
    state: "open",
    url: expect.stringContaining("https://"),
    problem: null,
  });
  expect(await createLink(client, REQUEST)).toEqual(link);
  expect(await readQuoteLinks(client, QUOTE)).toEqual({ links: [link], asked: REQUEST.amount, other: null });
  // The array must match in length too, so this proves that four calls left a single retainer
  // invoice.
  expect(documents.all("retainerInvoices")).toMatchObject([
    { project_or_estimate_name: "QT-501", total: dec("500.5") },
  ]);
});

test("a customer pays in two parts, and each is recorded in Books once", async () => {
  const { client, square, documents } = office();
  const { id } = await createLink(client, REQUEST);
  square.pay(id, Decimal.of(100));
  // Of 500.50 requested, 100 is paid, which leaves 400.50 due. The link is still "open", and the
  // amount collected turns its label into "Partly paid".
  const payable = await readPayable(client, id);
  expect(payable).toMatchObject({ url: payable.link.url, amountDue: dec("400.5"), currency: "USD" });
  expect(PaymentLink.statusLabel(payable.link)).toBe("Partly paid");
  // Without an amount, the rest is paid, here 400.50. The link is then "paid" but not "recorded",
  // because only the first payment is listed as being in Books.
  square.pay(id);
  const { links } = await readQuoteLinks(client, QUOTE);
  expect(links).toMatchObject([{ state: "paid", payments: [{ amount: Decimal.of(100), fee: dec("3.2") }] }]);
  await changeLink(client, id, "check");
  // The second check must not record anything again: Books ends up with exactly two payments,
  // listed with the later one first.
  expect(await changeLink(client, id, "check")).toMatchObject({ state: "recorded", checkable: false });
  expect(documents.all("retainerInvoices")).toMatchObject([{ status: "paid", balance: Decimal.zero }]);
  expect(documents.all("paymentsReceived")).toMatchObject([{ amount: dec("400.5") }, { amount: Decimal.of(100) }]);
  await expect(readPayable(client, id)).rejects.toMatchObject({ kind: "refused" });
});

test("a cancelled link voids its retainer invoice, one closed by hand leaves it", async () => {
  const { client, documents } = office();
  const { id } = await createLink(client, REQUEST);
  expect(await changeLink(client, id, "cancel")).toMatchObject({ state: "cancelled", canCancel: false });
  // A cancelled link doesn't count as a repeat of the same request, so this makes a new link with
  // its own retainer invoice.
  const other = await createLink(client, REQUEST);
  expect(other.id).not.toBe(id);
  const closed = await changeLink(client, other.id, "close", "Books is gone");
  expect([closed.closedByHand?.note, PaymentLink.statusLabel(closed)]).toEqual(["Books is gone", "Closed by hand"]);
  // The later invoice comes first: "sent" belongs to the link closed by hand, "void" to the
  // cancelled one.
  expect(documents.all("retainerInvoices")).toMatchObject([{ status: "sent" }, { status: "void" }]);
});

test("somebody else's unfinished link stands in the way of a new one", async () => {
  const { client, square, quote } = office();
  square.make(quote, Decimal.of(300), "Dana Whitfield");
  // The other link isn't listed, but its 300 counts as asked for and `other` tells the user why no
  // new link can be made.
  expect(await readQuoteLinks(client, QUOTE)).toEqual({
    links: [],
    asked: Decimal.of(300),
    other:
      "This quote has an unfinished payment link for $300.00 made in the Plandrel by Dana Whitfield. Finish or cancel it there to request another here.",
  });
  await expect(createLink(client, REQUEST)).rejects.toMatchObject({ kind: "refused" });
});

// The client compares the new link with its request, down to the amount: 500 isn't accepted for
// 500.50.
test.each([
  [{ link: null }, "did not return the payment link"],
  [{ link: { ...ROW, amount: "much" } }, "a payment link Tessan could not read"],
  [{ link: { ...ROW, organizationId: "7" } }, "a link for another quote"],
  [{ link: { ...ROW, estimateId: "502" } }, "a link for another quote"],
  [{ link: { ...ROW, customerId: "202" } }, "a link for another quote"],
  [{ link: { ...ROW, amount: 500 } }, "a link for another amount"],
])("a new link is refused: %j", async (answer, said) => {
  await expect(createLink(answering(answer), REQUEST)).rejects.toThrow(said);
});

test("an answer about another link is refused", async () => {
  const answer = { link: { ...ROW, id: "link-2" } };
  await expect(changeLink(answering(answer), "link-1", "check")).rejects.toThrow("answered about another payment link");
});

const PAYABLE = { url: "https://squareup.com/pay-invoice/1", amountDue: 400, retainerId: "7" };

// The page must be on Square's website, the amount due must be readable and both retainer IDs must
// agree. Two empty IDs are equal but still refused, since they identify no invoice.
test.each([
  [{ link: ROW }, "did not say what can be paid"],
  [{ link: ROW, payable: { ...PAYABLE, url: "https://pay.example/1" } }, "did not say what can be paid"],
  [{ link: ROW, payable: { ...PAYABLE, amountDue: null } }, "did not say what can be paid"],
  [{ link: { ...ROW, id: "link-2" }, payable: PAYABLE }, "answered about another payment link"],
  [{ link: ROW, payable: { ...PAYABLE, retainerId: "8" } }, "another retainer invoice"],
  [{ link: { ...ROW, retainerId: "" }, payable: { ...PAYABLE, retainerId: "" } }, "another retainer invoice"],
])("a link isn't handed out: %j", async (answer, said) => {
  await expect(readPayable(answering(answer), "link-1")).rejects.toThrow(said);
});

test("an unreadable link of the quote leaves the others, and stands in the way of a new one", async () => {
  const answer = { links: [{ ...ROW, amount: null }, ROW], asked: "500.50" };
  expect(await readQuoteLinks(answering(answer), QUOTE)).toMatchObject({
    links: [{ id: "link-1", currency: "USD" }],
    asked: dec("500.5"),
    other: expect.stringContaining("can't read"),
  });
});

// `links` isn't an array here, so no link is listed, yet 500.50 was asked for. That gap alone has
// to block a new link.
test("money that was asked for by links that the answer doesn't list stands in the way of a new one", async () => {
  const links = await readQuoteLinks(answering({ links: "", asked: 500.5 }), QUOTE);
  expect(links).toMatchObject({ links: [], other: expect.stringContaining("can't read") });
});

// Open links count with their amounts, 500.50 + 99.50 = 600. A cancelled link counts only with the
// 100 it collected, not with the 500.50 it requested.
test.each([
  { what: "its open links", answer: { links: [ROW, { ...ROW, id: "link-2", amount: 99.5 }] }, asked: "600" },
  {
    what: "what came in by a cancelled one",
    answer: { links: [{ ...ROW, state: "cancelled", collected: 100 }] },
    asked: "100",
  },
  { what: "one made elsewhere", answer: { links: [], other: { amount: 300 } }, asked: "300" },
  { what: "nothing", answer: {}, asked: "0" },
])("where the service doesn't say what a quote's customer was asked for, it is $what", async ({ answer, asked }) => {
  expect(await readQuoteLinks(answering(answer), QUOTE)).toMatchObject({ asked: dec(asked) });
});

const PAID = { ...ROW, state: "recorded", amount: 500, collected: 500 };
// Refunds lower what counts as asked for: 700 − 500 = 200. If the service has already deducted the
// refund, 400 stays 400 instead of becoming 300. A refund on a link for several quotes isn't
// assigned to one of them, so 500 stays.
test.each([
  { what: "all of it", links: [{ ...PAID, refunded: 500 }], asked: 700, counts: "200" },
  { what: "a part", links: [{ ...PAID, refunded: 100 }], asked: 500, counts: "400" },
  { what: "a part, as the service counts too", links: [{ ...PAID, refunded: 100 }], asked: 400, counts: "400" },
  {
    what: "what a cancelled link had brought in",
    links: [{ ...PAID, state: "cancelled", collected: 100, refunded: 100 }],
    asked: 100,
    counts: "0",
  },
  {
    what: "a part of what was paid for several quotes",
    links: [{ ...PAID, refunded: 100, combined: { amount: 900, quotes: [{ estimateId: "501", amount: 500 }] } }],
    asked: 500,
    counts: "500",
  },
])("once $what went back by Square, that is owed again", async ({ links, asked, counts }) => {
  expect(await readQuoteLinks(answering({ links, asked }), QUOTE)).toMatchObject({ asked: dec(counts) });
});

// One such row rejects the whole answer. An unreadable link is tolerated only if it still names
// the requested quote, as in the test with `amount: null` above; here it names another quote or
// none.
test.each([
  [{ ...ROW, estimateId: "502" }, "answered about another quote"],
  [{ ...ROW, estimateId: "502", amount: null }, "a payment link Tessan could not read"],
  ["link-1", "a payment link Tessan could not read"],
])("links aren't shown when one of them is %j", async (row, said) => {
  await expect(readQuoteLinks(answering({ links: [ROW, row] }), QUOTE)).rejects.toThrow(said);
});

// Both states are read as "unknown", so `canCancel` decides: with it, the whole 500.50 counts as
// unpaid and is an obstacle; without it, nothing does.
test("a link of a state that is new can still be paid as long as it can be cancelled", async () => {
  const links = [{ ...ROW, state: "held", canCancel: true }];
  expect(linkObstacle(await readQuoteLinks(answering({ links }), QUOTE))).toContain("can still pay $500.50");
  const over = [{ ...ROW, state: "refunded" }];
  expect(linkObstacle(await readQuoteLinks(answering({ links: over }), QUOTE))).toBeNull();
});

test("what is new or odd in a link is left out", async () => {
  // The number 5 among the payments empties the whole list, even though the entry before it is
  // readable. "yes" isn't a boolean, so `canCancel` falls back to false.
  const odd = { state: "disputed", url: "https://pay.example/1", payments: [{ amount: 5 }, 5], canCancel: "yes" };
  const link = await changeLink(answering({ link: { ...ROW, ...odd } }), "link-1", "check");
  expect(link).toMatchObject({ state: "unknown", url: null, payments: [], canCancel: false, closedByHand: null });
});
