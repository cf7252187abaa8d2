import { CUSTOMER_KEYS, customer, isCustomerContact } from "../../core/customers/customerReader";
import { notingLeftOut } from "../../core/directory/leftOut";
import { DocumentKind } from "../../core/documents/documentKind";
import { documentAnswered, documentsAnswered } from "../../core/documents/documentReads";
import { JSONValue, objectArray, objectValue } from "../../core/values/json";
import { isID } from "../../core/zoho/identifiers";
import type { ZohoRead } from "../../core/zoho/zohoClient";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";

/**
 * Updates the lists of customers and documents with records that other features have read from Zoho. Skips the
 * responses to list syncs, because each sync applies its own.
 */
export function overhear({ customers, documents }: Pick<AppModel, "customers" | "documents">, read: ZohoRead): void {
  const { path, query, service, body, age } = read;
  const [endpoint = "", id] = path.split("/");
  if (!id && !query.some(([name]) => name === "customer_id" || name === "contact_name")) return;
  const now = clock.now();
  // Skips rows without an ID. The feature that sent the request reports such an error.
  const rows = (key: string, idKey: string) =>
    (id ? [objectValue(body[key]) ?? {}] : (objectArray(body[endpoint]) ?? [])).filter(row =>
      isID(JSONValue.string(row[idKey]) ?? ""),
    );
  if (endpoint === "contacts") {
    const contacts = rows("contact", "contact_id").filter(isCustomerContact);
    customers.applyRead(
      contacts.map(row => notingLeftOut(customer(row, now, true), row, CUSTOMER_KEYS)),
      age,
    );
  }
  const kind = DocumentKind.allCases.find(each => DocumentKind.endpoint(each) === endpoint);
  if (!kind || DocumentKind.service(kind) !== service) return;
  const model = documents[kind];
  const heard = id
    ? rows(DocumentKind.bodyKey(kind), DocumentKind.idKey(kind)).map(row => documentAnswered(row, kind, now))
    : documentsAnswered(body, kind, now, model.knownPayments);
  model.applyRead(heard, age);
}
