/*
 * Checks how raw Zoho rows become typed records. A complete row must keep its values, a row with
 * gaps gets fallback names and nulls, and a row without a usable ID of its own is refused. A
 * created estimate must also have the status "draft", so it is the one record here that can fail
 * because of another field.
 */
import { expect, test } from "vitest";
import { exemption, location, priceList, quoteCustomer, quoteItem, tax } from "../../../testing/records/quotes";
import { dec } from "../../values/decimal";
import { parseJSONObject } from "../../values/json";
import {
  booksLocation,
  booksPriceList,
  booksQuoteCustomer,
  booksQuoteItem,
  booksTax,
  booksTaxExemption,
  createdEstimate,
} from "./booksRecords";

// The rows are JSON text, not object literals, because the tax ID 460000000000012345 is above the
// largest integer that a JavaScript number holds exactly, and a literal would lose its last digits
// before the test began. The rows also mix types: "FALSE" must become false, the number 7 the ID
// "7", and " Draft " is trimmed and put in lower case. `toEqual` compares the whole record, so a
// field added to a reader must also be added to the expected record.
test.each([
  {
    read: booksTax,
    row: `{"tax_id": 460000000000012345, "tax_name": " MA Sales Tax ", "tax_percentage": 6.25, "tax_type": "tax",
      "status": "active", "tax_authority_id": "9"}`,
    record: tax({ id: "460000000000012345", taxAuthorityID: "9" }),
  },
  {
    read: booksTaxExemption,
    row: `{"tax_exemption_id": "401", "tax_exemption_code": "RESALE", "description": "Dealers", "type": "customer"}`,
    record: exemption({ description: "Dealers" }),
  },
  {
    read: booksLocation,
    row: `{"location_id": "501", "location_name": "Main warehouse", "status": "active", "type": "general",
      "is_primary": true}`,
    record: location({ isPrimary: true }),
  },
  {
    read: booksQuoteCustomer,
    row: `{"contact_id": "601", "contact_name": "Acme Kitchens", "display_name": "Ana", "company_name": "Acme",
      "status": "active", "currency_code": "USD", "is_taxable": "FALSE", "tax_id": 7, "tax_exemption_id": "8",
      "tax_authority_id": "9"}`,
    record: quoteCustomer({ company: "Acme", isTaxable: false, taxID: "7", taxExemptionID: "8", taxAuthorityID: "9" }),
  },
  {
    read: booksQuoteItem,
    row: `{"item_id": "201", "name": "Base cabinet", "sku": "B30", "description": "Maple", "unit": "pcs",
      "rate": "189.50", "status": "active", "can_be_sold": false}`,
    record: quoteItem({ description: "Maple", rate: dec("189.5"), canBeSold: false }),
  },
  {
    read: booksPriceList,
    row: `{"pricebook_id": "701", "name": "Contractors", "currency_code": "USD", "status": "active",
      "sales_or_purchase_type": "sales"}`,
    record: priceList(),
  },
  {
    read: createdEstimate,
    row: `{"estimate_id": "801", "estimate_number": "QT-000123", "status": " Draft ", "zcrm_potential_id": 55,
      "total": "21.25"}`,
    record: { id: "801", number: "QT-000123", status: "draft", crmDealID: "55", total: dec("21.25") },
  },
])("$read.name reads a whole row", ({ read, row, record }) => expect(read(parseJSONObject(row))).toEqual(record));

// `toMatchObject` compares only the fields that are listed. Unreadable optional values become null
// instead of an error: "6.25%" isn't taken as 6.25, "no" isn't taken as false, and "../7" isn't
// taken as an ID. A price list without a status or type counts as active and for sales, so a
// purchase list is recognized only by its type, which may come under either of two keys, in
// singular or plural and in any case.
test.each([
  [
    booksTax,
    { tax_id: "1", tax_name: "  ", tax_percentage: "6.25%", tax_authority_id: "abc" },
    { name: "Unnamed tax", percentage: null, taxAuthorityID: null },
  ],
  [booksTaxExemption, { tax_exemption_id: "1" }, { code: "Unnamed exemption" }],
  [booksLocation, { location_id: "1" }, { name: "Unnamed location", isPrimary: null }],
  [booksQuoteItem, { item_id: "1" }, { name: "Unnamed item", rate: null, canBeSold: null }],
  [booksQuoteCustomer, { contact_id: "1", display_name: "Acme Ltd", company_name: "Acme" }, { name: "Acme Ltd" }],
  [booksQuoteCustomer, { contact_id: "1", contact_name: " ", company_name: "Acme" }, { name: "Acme" }],
  [
    booksQuoteCustomer,
    { contact_id: "1", currency_code: "", is_taxable: "no", tax_id: "", tax_exemption_id: "../7" },
    { name: "Unnamed customer", currencyCode: null, isTaxable: null, taxID: null, taxExemptionID: null },
  ],
  [booksPriceList, { pricebook_id: 77 }, { name: "Price list 77", currencyCode: null, isActive: true, isSales: true }],
  [
    booksPriceList,
    { pricebook_id: "1", pricebook_name: "Vendors", status: "Inactive", sales_or_purchase: "Purchase" },
    { name: "Vendors", isActive: false, isSales: false },
  ],
  [booksPriceList, { pricebook_id: "1", sales_or_purchase_type: "purchases" }, { isSales: false }],
])("a row with gaps still reads, case %#", (read, row, fields) => expect(read(row)).toMatchObject(fields));

// An ID must consist of ASCII digits, so the Arabic-Indic digits in the item case are refused too.
// The estimate has a valid status, so only its missing ID can cause the error.
test.each([
  [booksTax, { tax_id: "12a" }, "a tax"],
  [booksTaxExemption, { tax_exemption_id: "" }, "a tax exemption"],
  [booksLocation, {}, "a Books location"],
  [booksQuoteCustomer, { contact_id: "1/2" }, "a Books customer"],
  [booksQuoteItem, { item_id: "١٢" }, "a Books item"],
  [booksPriceList, { pricebook_id: null }, "a Books price list"],
  [createdEstimate, { status: "draft" }, "a created estimate"],
])("a row without a proper ID is refused, case %#", (read, row, subject) => {
  // The readers throw at once instead of returning a promise, so the call is wrapped in a function
  // for `toThrow` to catch the error.
  expect(() => read(row)).toThrow(`Zoho returned ${subject} without a valid ID.`);
});

// The ID is valid here, so the reader gets as far as the status. An empty status is refused like a
// wrong one, because a draft must be confirmed and is never assumed.
test.each(["sent", ""])("an estimate with the status %j isn't taken for the draft that was asked for", status => {
  expect(() => createdEstimate({ estimate_id: "801", status })).toThrow(
    "Zoho did not confirm that the new estimate is a draft.",
  );
});
