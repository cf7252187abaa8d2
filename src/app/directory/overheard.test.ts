import { expect, test } from "vitest";
import type { SearchMode } from "../../core/panel/searchMode";
import { askBooks } from "../../core/quote/books/booksReads";
import { lookUp, officeModelAt } from "../../testing/people/office";
import { annsPayment } from "../../testing/people/paymentEditing";
import { MemoryService } from "../../testing/service/memoryService";
import { ZOHO } from "../../testing/service/zoho/zoho";
import { Contacts, zohoContact } from "../../testing/service/zoho/zohoCustomers";
import { Documents } from "../../testing/service/zoho/zohoDocuments";

/** Opens a record in the search. `read` requests a path from Zoho, as another feature would. */
async function beside(mode: SearchMode, text: string) {
  const service = new MemoryService(annsPayment());
  service.zoho.of(Contacts).all = [zohoContact("201", "Ann Smith", { company_name: "Smith" })];
  const app = await lookUp(officeModelAt(service), mode, text);
  const { zoho } = app.connection;
  if (!zoho) throw new Error("Nobody is signed in.");
  const source = { ...zoho, signal: new AbortController().signal, now: Date.now };
  const invoice = () => {
    const { results, selected } = app.documents.invoices;
    return [results[0], selected].map(row => `${row?.status} ${row?.balance}`);
  };
  return {
    app,
    service,
    invoice,
    read: (path: string, query = {}) => askBooks(source, path, { query: Object.entries(query) }),
  };
}

test.each([
  { path: "invoices/502", query: {} },
  { path: "invoices", query: { customer_id: "201" } },
])("what something else reads at $path shows in the row and beside it at once", async ({ path, query }) => {
  const { service, invoice, read } = await beside("invoices", "INV-502");
  service.zoho.of(Documents).change("invoices", "502", { status: "paid", balance: 0 });
  expect(invoice()).toEqual(["sent 100", "sent 100"]);
  await read(path, query);
  expect(invoice()).toEqual(["paid 0", "paid 0"]);
});

test("a customer is copied as something else has read them", async () => {
  const { app, service, read } = await beside("customers", "Ann");
  service.zoho.of(Contacts).change("201", { company_name: "Smith & Co" });
  await read("contacts/201");
  expect([app.customers.results[0]?.company, app.customers.selected?.company]).toEqual(["Smith & Co", "Smith & Co"]);
});

test("an answer that is older than a save doesn't take it back", async () => {
  const { app, service, invoice, read } = await beside("invoices", "INV-502");
  const answer = service.hold(`${ZOHO}?path=invoices/502`);
  const reading = read("invoices/502");
  await expect.poll(() => service.askedOf(`${ZOHO}?path=invoices/502`).length).toBe(2);
  service.zoho.of(Documents).change("invoices", "502", { status: "paid", balance: 0 });
  app.documents.invoices.refreshSelected();
  await expect.poll(invoice).toEqual(["paid 0", "paid 0"]);
  answer();
  await reading;
  expect(invoice()).toEqual(["paid 0", "paid 0"]);
});
