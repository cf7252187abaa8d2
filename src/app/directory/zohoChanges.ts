import type { Customer } from "../../core/customers/customer";
import type { DocumentRecord } from "../../core/documents/document";
import type { ChangedDocument, ZohoWork } from "../../core/documents/zohoWork";
import { isID } from "../../core/zoho/identifiers";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";

/** Whatever was done longer ago is in every list that isn't synced anew when somebody opens it. */
const NEWS_FOR = 60 * 60_000;
/** A customer who was just made is still being worked with, and Books still gets the rest of them from the CRM. */
const SETTLING_TIME = 10_000;

/**
 * Where every feature says what it has had made or changed in Zoho, so that the lists have it at once: `tell` for the answer
 * to a write, `hear` for what the service carries on by itself.
 */
export class ZohoChanges {
  private readonly told = new Map<string, string>();

  constructor(private readonly app: Pick<AppModel, "customers" | "documents">) {}

  tell(documents: readonly ChangedDocument[]): void {
    for (const { kind, id, known = {} } of documents) {
      const model = this.app.documents[kind];
      const { number, salesOrderNumber: order } = known;
      const isMeant = (row: DocumentRecord) => (order ? row.salesOrderNumber === order : row.number === number);
      if (id !== null && isID(id)) model.changedInZoho(id, known);
      if (id !== null) continue;
      for (const each of order || number ? model.records : []) if (isMeant(each)) model.changedInZoho(each.id);
      model.grownInZoho(number);
    }
  }

  /** For each answer about it, however often it is read. Each step is news once, whoever has begun it. */
  hear({ id, step, since, documents }: ZohoWork): void {
    const before = this.told.get(id);
    const now = JSON.stringify([step, documents]);
    if (now === before) return;
    this.told.set(id, now);
    if (before !== undefined || (since ?? 0) > clock.now() - NEWS_FOR) this.tell(documents);
  }

  customerMade(id: string, known: Partial<Customer>): void {
    const { customers } = this.app;
    customers.changedInZoho(id, customers.record(id) ? {} : known, SETTLING_TIME);
  }

  /** The customer of that quote. */
  customerChanged(quoteID: string): void {
    const id = this.app.documents.quotes.record(quoteID)?.customerID;
    if (id) this.app.customers.changedInZoho(id);
  }

  reset(): void {
    this.told.clear();
  }
}
