/*
 * Fetches one customer's invoices from Zoho Books and converts the rows to document records.
 */
import type { DocumentRecord } from "../../documents/document";
import { documentRecord } from "../../documents/documentReader";
import { booksRows } from "../../quote/books/booksReads";
import type { ZohoSource } from "../../zoho/zohoSource";

export function customersInvoices(books: ZohoSource, customerID: string): Promise<readonly DocumentRecord[]> {
  const list = { path: "invoices", key: "invoices", idKey: "invoice_id", label: "invoices" };
  // The customer is part of the query, so the service does the filtering. Invoices aren't narrowed
  // by status here.
  return booksRows(books, { ...list, query: [["customer_id", customerID]] }, row =>
    documentRecord(row, "invoices", books.now()),
  );
}
