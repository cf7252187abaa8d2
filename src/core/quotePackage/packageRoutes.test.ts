/*
 * Tests reading a package, finding a gift card and making a combined link, from the client's call
 * to the value it returns. `office` runs them against a service in memory that keeps records, so
 * that one request can see what an earlier one did. `answering` hands the client a fixed body
 * instead, for answers that are odd or don't fit the request. The order of the quotes counts
 * throughout: quotes, plans and links are compared in the order in which the package was asked
 * for.
 */
import { expect, test } from "vitest";
import { MemoryService } from "../../testing/service/memoryService";
import { CREATE_COMBINED_LINK, FIND_GIFT_CARD } from "../../testing/service/money/quotePackage";
import { SquareLinks } from "../../testing/service/money/squareLinks";
import { drivenClient } from "../../testing/service/plandrelClient";
import { ZohoRecords } from "../../testing/service/zoho/zoho";
import { Documents, zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import { MAKER } from "../maker";
import { PaymentLink } from "../paymentLinks/paymentLink";
import { createLink, readQuoteLinks } from "../paymentLinks/paymentLinkRoutes";
import { Decimal, dec } from "../values/decimal";
import { Deductible } from "./deductible";
import { deduct, planTotals, startingPlan } from "./packagePlan";
import { createCombinedLink, findGiftCard, finishLink, readPackage } from "./packageRoutes";
import { planProblems } from "./planProblems";

const CUSTOMER = { organizationID: MAKER.organizationID, customerID: "201" };
const GAN = "7783320000001234";
/**
 * 502 stands before 501 on purpose, so an answer sorted by ID would fail the tests.
 */
const PACKAGE = { ...CUSTOMER, estimateIDs: ["502", "501"] };

/** Service with a customer who has two quotes, a paid deposit, a credit note and an unused payment. */
function office() {
  const zoho = new ZohoRecords();
  const documents = zoho.of(Documents);
  documents.add("quotes", zohoDocument("quotes", "501", { total: 400.1 }));
  documents.add("quotes", zohoDocument("quotes", "502", { total: 1000 }));
  documents.add(
    "retainerInvoices",
    zohoDocument("retainerInvoices", "601", { total: 300, balance: 0, status: "paid" }),
  );
  documents.add("creditNotes", zohoDocument("creditNotes", "701", { balance: 50.05 }));
  // With nothing unused, this payment must not turn up among the deductibles.
  documents.add("paymentsReceived", zohoDocument("paymentsReceived", "801", { unused_amount: 0 }));
  const service = new MemoryService(zoho);
  const { client } = drivenClient({}, { transport: service.transport });
  return { service, client, documents, square: zoho.of(SquareLinks) };
}

/**
 * Client that gets `answer` with status 200, whatever it asked for.
 */
function answering(answer: object) {
  const { client, service } = drivenClient();
  service.answer(200, answer);
  return client;
}

test("a package's link is made once, and opens again as it was asked for", async () => {
  const { service, client, square, documents } = office();
  const { quotes, deductibles, ...rest } = await readPackage(client, PACKAGE);
  expect(rest).toMatchObject({ isConfigured: true, currency: "USD", link: null, blocks: [], creditsProblem: null });
  expect(deductibles.map(Deductible.label)).toEqual(["Deposit RET-601", "Credit note CN-701"]);

  const card = await findGiftCard(client, PACKAGE, GAN);
  // `readPackage` doesn't return the gift card, since it is found only by its number. It has to be
  // added before the plan is made.
  const context = { quotes, deductibles: [...deductibles, card], ...rest };
  const ticked = new Set(context.deductibles.map(({ id }) => id));
  // `startingPlan` puts the card on 502, the first quote with room. Moving it to 501 gives a plan
  // that a fresh start would not produce, so the comparison after reopening proves that the
  // amounts were read from the link.
  const plan = deduct(startingPlan(context, ticked), card, "501");
  const request = { ...CUSTOMER, ...plan };
  square.squareAnswers = false;
  // The request reaches the service but its answer is lost, so the client can't know that a link
  // was begun.
  service.next(CREATE_COMBINED_LINK, { answer: "dropped", landed: true });
  await expect(createCombinedLink(client, request)).rejects.toMatchObject({ kind: "unavailable" });

  const again = await readPackage(client, PACKAGE);
  // Nothing is ticked, yet the deductions return, because a plan with an existing link takes them
  // from the link.
  const reopened = startingPlan(again, new Set());
  expect(reopened).toEqual(plan);
  expect(planProblems(reopened, again.deductibles)).toEqual([]);
  square.squareAnswers = true;
  // Sending the reopened terms must return the link already begun, with the same ID, and now with
  // an address to pay at.
  const link = await createCombinedLink(client, { ...CUSTOMER, ...reopened });
  expect(link).toMatchObject({ id: again.link?.id, state: "open", url: expect.stringContaining("https://") });
  expect(await finishLink(client, link)).toEqual(link);
  // The request has been sent three times by now, counting the one from `finishLink`. There is
  // still just one new retainer invoice, for the total due now, beside the paid deposit of 300.
  expect(documents.all("retainerInvoices")).toMatchObject([{ total: planTotals(plan).dueNow }, { total: 300 }]);

  const views = await Promise.all(
    PACKAGE.estimateIDs.map(estimateID => readQuoteLinks(client, { ...CUSTOMER, estimateID })),
  );
  // Seen from a single quote, the combined link appears as that quote's share. The quote's total
  // is left out of the comparison.
  const ofEachQuote = PaymentLink.ofEachQuote(link).map(each => ({ ...each, quoteTotal: expect.anything() }));
  expect(views.flatMap(({ links }) => links)).toEqual(ofEachQuote);
});

test("a gift card's number is sent in a body and comes back as its end", async () => {
  const { service, client } = office();
  const card = await findGiftCard(client, PACKAGE, GAN);
  // Only the last four digits come back as the card's `number`.
  expect(card).toMatchObject({ kind: "giftcard", number: "1234", available: Decimal.of(75) });
  expect(service.askedOf(FIND_GIFT_CARD)).toMatchObject([{ query: {}, body: { gan: GAN } }]);
  await expect(findGiftCard(client, PACKAGE, "7783")).rejects.toMatchObject({ kind: "refused" });
  // A credit of another kind must not pass for the card, even though it is complete and has an
  // amount available.
  const note = { kind: "creditnote", creditId: "1", total: 5, available: 5 };
  await expect(findGiftCard(answering({ credit: note }), PACKAGE, GAN)).rejects.toThrow("didn't return the gift card");
});

test("what other links ask is counted, and somebody else's stands in the way", async () => {
  const { client, square, documents } = office();
  // These two links lower what is left: 400.10 less 100 is 300.10 for 501, and 1000 less 300 is
  // 700 for 502. The one made elsewhere also blocks its quote.
  await createLink(client, { ...CUSTOMER, estimateID: "501", amount: Decimal.of(100) });
  square.make(documents.find("quotes", "502") ?? {}, Decimal.of(300), "Dana Whitfield");
  const context = await readPackage(client, PACKAGE);
  expect(context).toMatchObject({
    quotes: [{ left: Decimal.of(700) }, { left: dec("300.1") }],
    blocks: [{ estimateID: "502", number: "QT-502", message: expect.stringContaining("made elsewhere") }],
  });
  const request = { ...CUSTOMER, ...startingPlan(context, new Set()) };
  // The plan asks for no more than is left, so the refusal comes from the block on 502.
  await expect(createCombinedLink(client, request)).rejects.toMatchObject({ kind: "refused" });
});

test("nothing is asked for once the work is cancelled", async () => {
  const { service, client } = office();
  // The package is read without the signal, so that only the making of the link is cancelled.
  const request = { ...CUSTOMER, ...startingPlan(await readPackage(client, PACKAGE), new Set()) };
  await expect(createCombinedLink(client, request, AbortSignal.abort())).rejects.toThrow();
  expect(service.askedOf(CREATE_COMBINED_LINK)).toEqual([]);
});

/**
 * 502 has been asked for more than its total, and its negative `left` must be read as 0. 501 has
 * no `asked` or `left`, so its whole total is left, and that total comes as text.
 */
const QUOTES = [
  { estimateId: "502", total: 1000, asked: 1200, left: -200 },
  { estimateId: "501", total: "400.10" },
];
/**
 * `amount` is the share of the quote in `estimateId`, here 400.10 for 501. `combined.amount` is
 * the sum for both quotes, 600 and 400.10. A case below changes the share to 400, and the link can
 * no longer be read.
 */
const LINK = {
  id: "link-1",
  organizationId: MAKER.organizationID,
  customerId: "201",
  estimateId: "501",
  amount: 400.1,
  state: "open",
  combined: {
    amount: 1000.1,
    quotes: [
      { estimateId: "502", amount: 600, deposits: [{ retainerId: "7", amount: 300 }] },
      { estimateId: "501", amount: 400.1 },
    ],
  },
};
/**
 * The same terms with the quotes in the other order, which counts as a link for a different
 * package. `toReversed` copies the list, so `LINK` keeps its own order.
 */
const BACKWARDS = { ...LINK.combined, quotes: LINK.combined.quotes.toReversed() };

test.each([
  [{ quotes: QUOTES.toReversed() }, "answered about other quotes"],
  [{ quotes: [QUOTES[0], { estimateId: "501" }] }, "answered about other quotes"],
  [{ quotes: QUOTES, link: { ...LINK, amount: 400 } }, "a combined payment link Tessan could not read"],
])("a package isn't shown: %j", async (answer, said) => {
  await expect(readPackage(answering(answer), PACKAGE)).rejects.toThrow(said);
});

test("a package's link can be finished with a credit of which it left little", async () => {
  // The link has already taken 300 of this deposit and left 10. Both count as available, 310 in
  // all, or the link's own deduction would look too high when it is checked again.
  const deposits = [{ retainerId: "7", total: 310, available: 10 }];
  const { link, deductibles } = await readPackage(answering({ quotes: QUOTES, deposits, link: LINK }), PACKAGE);
  expect(link?.combined?.deductions).toMatchObject([{ id: "7", amount: Decimal.of(300) }]);
  expect(deductibles).toMatchObject([{ id: "7", available: Decimal.of(310) }]);
});

test.each([
  { state: "open", left: ["0", "400.1"], isOwn: true },
  { state: "paid", left: ["0", "0"], isOwn: false },
  { state: "recorded", left: ["0", "0"], isOwn: false },
  { state: "cancelled", left: ["0", "400.1"], isOwn: false },
])("a package's link that is $state leaves $left to ask for", async ({ state, left, isOwn }) => {
  // Only the open link comes back as the package's own. A paid or recorded one leaves nothing to
  // ask for, and after a cancelled one 501 can be asked for again in full.
  const context = await readPackage(answering({ quotes: QUOTES, link: { ...LINK, state } }), PACKAGE);
  expect([context.quotes.map(quote => quote.left.toString()), context.link !== null]).toEqual([left, isOwn]);
});

test("only sound deposits, credits and links of a package are offered", async () => {
  // Deposit 1 is cut from 150 to its total of 100, and deposit 2 is empty and left out. The gift
  // card stays although its total is 0, and its ID gets its kind in front. The voucher is dropped
  // as an unknown kind, and the link because its quotes are in the wrong order.
  const answer = {
    quotes: QUOTES,
    deposits: [
      { retainerId: "1", total: 100, available: 150 },
      { retainerId: "2", total: 100, available: 0 },
    ],
    credits: [
      { kind: "giftcard", creditId: "gftc:3", total: 0, available: 50 },
      { kind: "voucher", creditId: "4", total: 50, available: 50 },
    ],
    link: { ...LINK, combined: BACKWARDS },
  };
  expect(await readPackage(answering(answer), PACKAGE)).toMatchObject({
    quotes: [{ left: Decimal.zero }, { left: dec("400.1") }],
    deductibles: [
      { id: "1", available: Decimal.of(100) },
      { id: "giftcard:gftc:3", available: Decimal.of(50) },
    ],
    link: null,
  });
});

test.each([
  [{}, "did not return the payment link"],
  [{ link: { ...LINK, combined: null } }, "answered with another payment link"],
  [{ link: { ...LINK, customerId: "202" } }, "answered with another payment link"],
  [{ link: { ...LINK, combined: BACKWARDS } }, "answered with another payment link"],
])("a new combined link is refused: %j", async (answer, said) => {
  const { link } = await readPackage(answering({ quotes: QUOTES, link: LINK }), PACKAGE);
  // The empty lists only satisfy the types in case there is no link; the link's own terms replace
  // them.
  const request = { ...CUSTOMER, quotes: [], deductions: [], ...link?.combined };
  // The same request succeeds with the right answer, so each refusal below is due to the answer
  // alone.
  expect(await createCombinedLink(answering({ link: LINK }), request)).toEqual(link);
  await expect(createCombinedLink(answering(answer), request)).rejects.toThrow(said);
});
