/*
 * Checks createEstimate against an in-memory Books and, for broken connections, against a running
 * service. The tests cover the four ways a request can end: a saved draft with the total that was
 * shown, a refusal that leaves nothing behind, an answer that doesn't confirm the quote, and a
 * lost answer after the quote was stored. Each test starts from fresh records with one quote, so
 * the number of quotes afterwards tells whether one was added.
 */
import { expect, onTestFinished, test } from "vitest";
import { fetchTransport } from "../../../testing/computer/nodeNetwork";
import { discount, exemption, line, location, priceList, quoteCustomer, tax } from "../../../testing/records/quotes";
import type { Fault } from "../../../testing/service/faults";
import { MemoryService } from "../../../testing/service/memoryService";
import { drivenClient } from "../../../testing/service/plandrelClient";
import { Refusal } from "../../../testing/service/routes";
import { startService } from "../../../testing/service/service";
import { ZohoRecords, zohoItem, zohoSays } from "../../../testing/service/zoho/zoho";
import {
  booksItemID,
  EXEMPTION_IDS,
  LOCATION_IDS,
  PRICE_LIST_IDS,
  TAX_IDS,
} from "../../../testing/service/zoho/zohoBooks";
import { Contacts, zohoContact } from "../../../testing/service/zoho/zohoCustomers";
import { Documents, zohoDocument } from "../../../testing/service/zoho/zohoDocuments";
import { CREATE_ESTIMATE } from "../../../testing/service/zoho/zohoEstimates";
import { zohoAt, zohoThrough } from "../../../testing/service/zohoSource";
import { readDocumentDetail } from "../../documents/documentReads";
import { dec } from "../../values/decimal";
import { Draft, makeDraft, type QuoteDraft } from "../quoteDraft";
import { createEstimate } from "./createEstimate";

/**
 * Together the two lines come to 100: 2 × 40 for the cabinet and 20 for the delivery, which has no
 * item in Books. The totals and the discount limit below build on this sum.
 */
const CABINET = line({ booksItemID: booksItemID("101"), rate: dec("40"), quantity: dec("2") });
const DELIVERY = line({ sourceItemID: "own", booksItemID: null, name: "Carry upstairs", sku: "", rate: dec("20") });
const DRAFT = makeDraft({
  customer: quoteCustomer(),
  lines: [CABINET, DELIVERY],
  discount: discount("20%"),
  tax: tax({ id: TAX_IDS.massachusetts }),
  shippingCharge: dec("25"),
  location: location({ id: LOCATION_IDS.office }),
  priceList: priceList({ id: PRICE_LIST_IDS.trade }),
});

/**
 * Holds a single item, 101, and a single contact, 601, so other IDs are unknown to Books. The
 * existing quote 41 makes QT-00042 the next number.
 */
function records(): ZohoRecords {
  const zoho = new ZohoRecords([zohoItem("101", "B30", 5)]);
  zoho.of(Contacts).all = [zohoContact("601", "Acme Kitchens")];
  zoho.of(Documents).set("quotes", [zohoDocument("quotes", "41")]);
  return zoho;
}

// In the first row, 100 less 20% is 80, shipping makes it 105, and 6.25% tax on the 80 adds 5 to
// give 110. The exemption drops that tax, hence 105. In the last row the rate is rounded first:
// 2.5 × 10.34 is 25.85, less 0.99 is 24.86, plus 1.55 tax and 25 shipping is 51.41. Rounding only
// the line, to 25.84, would give 51.40.
test.each<{ what: string; changes: Partial<QuoteDraft>; total: string }>([
  { what: "a discount, tax and shipping", changes: {}, total: "110" },
  { what: "an exemption", changes: { taxExemption: exemption({ id: EXEMPTION_IDS.resale }) }, total: "105" },
  {
    what: "fractions of a cent",
    changes: { lines: [{ ...CABINET, rate: dec("10.335"), quantity: dec("2.5") }], discount: discount("0.99") },
    total: "51.41",
  },
])("a quote with $what becomes the next draft in Books, at the total that was shown", async ({ changes, total }) => {
  const source = zohoAt(new MemoryService(records()));
  const draft = makeDraft({ ...DRAFT, ...changes });
  const created = await createEstimate(source, draft);
  expect(created).toMatchObject({ number: "QT-00042", status: "draft" });
  const saved = await readDocumentDetail(source, "quotes", created.id);
  expect(saved).toMatchObject({ customer: "Acme Kitchens", lines: draft.lines.map(({ name }) => ({ name })) });
  // Compares the total read back from Books and the draft's own total with the same figure, so a
  // change of rounding on either side fails.
  expect([`${saved.total}`, `${Draft.total(draft)}`]).toEqual([total, total]);
});

// Each row spoils one part of a draft that is otherwise accepted, and `said` must appear in the
// message. The discount of 100.01 is one cent more than the lines come to.
test.each<{ said: string; changes: Partial<QuoteDraft> }>([
  { said: "customer_id", changes: { customer: quoteCustomer({ id: "9" }) } },
  { said: "item_id", changes: { lines: [line({ booksItemID: "102" })] } },
  { said: "tax_id", changes: { tax: tax({ id: TAX_IDS.inactive }) } },
  { said: "location_id", changes: { location: location({ id: LOCATION_IDS.inactive }) } },
  { said: "pricebook_id", changes: { priceList: priceList({ id: PRICE_LIST_IDS.canadian }) } },
  { said: "at least one line", changes: { lines: [] } },
  { said: "quantity", changes: { lines: [{ ...CABINET, quantity: dec("0") }] } },
  { said: "rate", changes: { lines: [{ ...CABINET, rate: null }] } },
  { said: "discount", changes: { discount: discount("100.01") } },
])("Books refuses a quote for its $said, and keeps nothing of it", async ({ said, changes }) => {
  const service = new MemoryService(records());
  await expect(createEstimate(zohoAt(service), { ...DRAFT, ...changes })).rejects.toMatchObject({
    outcome: "rejected",
    message: expect.stringContaining(said),
  });
  // The one quote left is the 41 from records().
  expect(service.zoho.of(Documents).all("quotes")).toHaveLength(1);
});

// Each answer passes the checks before the one it is meant for: "7x" comes with the status draft,
// and "sent" comes with a valid ID. The outcome is uncertain rather than rejected, because Books
// answered with success and may hold the quote.
test.each([
  { estimate: null, said: "created no readable draft quote" },
  { estimate: { estimate_id: "7x", status: "draft" }, said: "did not return a valid quote ID" },
  { estimate: { estimate_id: "7", status: "sent" }, said: "did not confirm the new quote as a draft" },
])("it is unconfirmed when Books $said", async ({ estimate, said }) => {
  const service = new MemoryService(records());
  service.next(CREATE_ESTIMATE, { answer: zohoSays(201, { code: 0, estimate }) });
  await expect(createEstimate(zohoAt(service), DRAFT)).rejects.toMatchObject({
    outcome: "uncertain",
    message: `Zoho Books ${said}. Check Zoho before trying again.`,
  });
});

// Where the fault has `landed`, the quote is stored although no usable answer arrives, so a second
// post would duplicate it. A 401 refuses the request before anything is stored, so it may be sent
// again: two posts, one quote.
test.each<{ what: string; fault: Fault; posts: number; outcome: string }>([
  { what: "the connection drops", fault: { answer: "dropped", landed: true }, posts: 1, outcome: "uncertain" },
  { what: "half an answer comes", fault: { answer: "half", landed: true }, posts: 1, outcome: "uncertain" },
  { what: "a proxy gives up", fault: { answer: new Refusal(504), landed: true }, posts: 1, outcome: "uncertain" },
  { what: "the token has run out", fault: { answer: new Refusal(401) }, posts: 2, outcome: "created" },
])("over a real connection Books gets the quote once when $what", async ({ fault, posts, outcome }) => {
  const service = await startService();
  onTestFinished(() => service.stop());
  service.zoho = records();
  const source = zohoThrough(drivenClient(await service.connection(), { transport: fetchTransport }).client);
  await readDocumentDetail(source, "quotes", "41"); // HTTP clients are most likely to repeat a request on a connection that was used before.
  service.next(CREATE_ESTIMATE, fault);
  // Turns success and failure into a plain word, so one expectation covers both.
  const ended = createEstimate(source, DRAFT).then(
    () => "created",
    error => error.outcome,
  );
  expect(await ended).toBe(outcome);
  expect(service.askedOf(CREATE_ESTIMATE)).toHaveLength(posts);
  // Quote 41 and the new one. A third would mean that a repeated request had created a duplicate.
  expect(service.zoho.of(Documents).all("quotes")).toHaveLength(2);
});
