import { expect, test } from "vitest";
import { zohoDocument } from "../../testing/service/zoho/zohoDocuments";
import { zohoWith } from "../../testing/service/zohoSource";
import type { JSONObject } from "../values/json";
import { checkSameCustomer, paymentLinkQuote } from "./paymentLinkQuote";

const ANN = { contact_id: "201" };

/**
 * Answers each path but "estimates/501" with the contact. `changes` overrides fields of the quote,
 * whose customer is "201" unless changed, so `ANN` matches it.
 */
function quoteIn(changes: JSONObject, contact: JSONObject | null) {
  const estimate = zohoDocument("quotes", "501", changes);
  return zohoWith(path => (path === "estimates/501" ? { estimate } : { contact }));
}

test("a quote is read as Books has it now", async () => {
  const source = quoteIn({ total: "189.50", currency_code: "usd" }, ANN);
  const quote = await paymentLinkQuote(source, "501");
  expect(quote).toMatchObject({ id: "501", number: "QT-501", customerID: "201", currency: "USD" });
  expect(String(quote.total)).toBe("189.5");
});

// `reads` pins the order of the checks: an invalid ID sends no request, a wrong quote or missing
// customer ends after one, and number, total and currency are checked only after the contact has
// been read. A contact of null stays null, because the default `ANN` replaces only undefined.
test.each<{ id?: string; changes?: JSONObject; contact?: JSONObject | null; reads: number; said: string }>([
  { id: "501/", reads: 0, said: "Invalid Zoho quote ID." },
  {
    changes: { estimate_id: "502" },
    reads: 1,
    said: "Zoho did not return the requested quote. Nothing was created.",
  },
  {
    changes: { customer_id: "" },
    reads: 1,
    said: "This quote has no Books customer. Add a customer to the quote in Zoho Books first.",
  },
  { contact: null, reads: 2, said: "Zoho Books did not return the quote's customer. Nothing was created." },
  {
    contact: { contact_id: "202" },
    reads: 2,
    said: "Zoho Books returned a different customer for this quote. Nothing was created.",
  },
  {
    changes: { estimate_number: null },
    reads: 2,
    said: "Zoho Books did not return this quote's number. Nothing was created.",
  },
  {
    changes: { total: "none" },
    reads: 2,
    said: "Zoho Books did not return this quote's total. Nothing was created.",
  },
  {
    changes: { currency_code: " " },
    reads: 2,
    said: "Zoho Books did not return this quote's currency. Nothing was created.",
  },
])("no link is made: $said", async ({ id = "501", changes = {}, contact = ANN, reads, said }) => {
  const source = quoteIn(changes, contact);
  await expect(paymentLinkQuote(source, id)).rejects.toThrow(said);
  expect(source.asked).toHaveLength(reads);
});

test.each([
  { estimateNumber: "QT-501", named: "Quote QT-501" },
  { estimateNumber: "", named: "Quote ID 501" },
])("a link stays with the customer that it was made for: $named", async ({ estimateNumber, named }) => {
  const quote = await paymentLinkQuote(quoteIn({}, ANN), "501");
  const link = { estimateID: "501", estimateNumber, customerID: "201" };
  expect(() => checkSameCustomer(quote, link)).not.toThrow();
  // An empty `estimateNumber` makes the message fall back to the quote's ID.
  expect(() => checkSameCustomer(quote, { ...link, customerID: "202" })).toThrow(
    `${named} now belongs to another customer in Zoho Books`,
  );
});
