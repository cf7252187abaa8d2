import type { Customer } from "../../core/customers/customer";
import type { DocumentRecord } from "../../core/documents/document";
import type { ChangedDocument, ZohoWork } from "../../core/documents/zohoWork";
import { isID } from "../../core/zoho/identifiers";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";

/** Changes that are older than this many ms aren't reported to the lists, because a sync finds them anyway. */
const NEWS_FOR = 60 * 60_000;
/** Ms to wait before a new customer is read, because Zoho Books is still receiving data from Zoho CRM. */
const SETTLING_TIME = 10_000;

/** Updates the lists after the app or the company's service has created or changed records in Zoho. */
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
      model.createdInZoho(number);
    }
  }

  /** Updates the lists after the company's service has created or changed documents in Zoho. */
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

  /** Reads the customer of a quote again, after the customer was changed in Zoho. */
  customerChanged(quoteID: string): void {
    const id = this.app.documents.quotes.record(quoteID)?.customerID;
    if (id) this.app.customers.changedInZoho(id);
  }

  reset(): void {
    this.told.clear();
  }
}
