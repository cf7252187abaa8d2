/*
 * Supplies the demo with customers, items, taxes and quotes by writing them in the format of Books
 * and passing them through the same converters as real answers. The records refer to each other by
 * ID, so an ID changed in one place must be changed in the other.
 */
import type { InventoryItem } from "../../catalog/inventoryItem";
import { DEMO_COMPANIES } from "../../customers/demoCustomers";
import type { DocumentRecord } from "../../documents/document";
import { MAKER } from "../../maker";
import { type BooksEstimateImport, booksEstimateImport } from "./booksEstimateImport";
import { BooksItemIndex } from "./booksItemIndex";
import { booksLocation, booksQuoteCustomer, booksQuoteItem, booksTax, booksTaxExemption } from "./booksRecords";

/** Sample customers of the demo, converted from the format of Books. */
export const DEMO_BOOKS_CUSTOMERS = [
  {
    contact_id: "201",
    contact_name: "Avery Morgan",
    company_name: DEMO_COMPANIES["201"],
    is_taxable: true,
    tax_id: "401",
  },
  {
    contact_id: "202",
    contact_name: "Jordan Smith",
    company_name: DEMO_COMPANIES["202"],
    is_taxable: false,
    tax_exemption_id: "501",
  },
].map(contact => booksQuoteCustomer({ status: "active", currency_code: "USD", ...contact }));

export function demoChoices(catalog: readonly InventoryItem[]) {
  // Item IDs in Books are derived from the catalog's: "7" becomes 3007. This needs numeric catalog
  // IDs, since any other text would give NaN.
  const items = catalog.map(({ id, name, sku, invoiceDescription: description, unit, rate }) =>
    booksQuoteItem({
      item_id: 3000 + Number(id),
      name,
      sku,
      description,
      unit,
      rate,
      status: "active",
      can_be_sold: true,
    }),
  );
  // The first demo customer refers to this tax by its `tax_id`, 401.
  const tax = {
    tax_id: "401",
    tax_name: "MA Sales Tax · Demo",
    tax_percentage: "6.25",
    tax_type: "tax",
    status: "active",
  };
  // The second demo customer isn't taxable and refers to this exemption, 501.
  const exemption = {
    tax_exemption_id: "501",
    tax_exemption_code: "RESALE-DEMO",
    description: "Fictional resale exemption",
    type: "customer",
  };
  const location = {
    location_id: "601",
    location_name: `${MAKER.town} · Demo`,
    status: "active",
    type: "warehouse",
    is_primary: true,
  };
  return {
    booksItems: BooksItemIndex.of(items),
    priceLists: [],
    taxes: [booksTax(tax)],
    taxExemptions: [booksTaxExemption(exemption)],
    locations: [booksLocation(location)],
  };
}

/** Converts a sample quote of the demo to the format of Books, and loads it like a real quote. */
export function demoQuoteForEditing(record: DocumentRecord): BooksEstimateImport {
  // Passes on the customer, currency, total and lines, but no quote number, discount or tax.
  return booksEstimateImport({
    estimate_id: record.id,
    customer_id: record.customerID,
    customer_name: record.customer,
    currency_code: record.currency,
    total: record.total,
    line_items: record.lines.map(({ category, name, sku, description, unit, quantity, rate }) => {
      // The category is kept so that headings can be told from goods. No item ID is passed on.
      return { line_item_category: category, name, sku, description, unit, quantity, rate };
    }),
  });
}
