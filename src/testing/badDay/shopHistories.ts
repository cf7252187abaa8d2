/*
 * Builds a table with one record history for each document kind, and one each for customers, items
 * and pickups. A history gets three functions: `sources` lists the raw Zoho records, `read` turns
 * one of them into the form the app uses, and `said` picks the fields that the app states about
 * it. `sources` is a function rather than a list, so each call sees Zoho as it is at that moment.
 */
import type { InventoryItem } from "../../core/catalog/inventoryItem";
import { inventoryItem } from "../../core/catalog/itemReader";
import type { Customer } from "../../core/customers/customer";
import { customer } from "../../core/customers/customerReader";
import type { DocumentRecord } from "../../core/documents/document";
import { DocumentKind } from "../../core/documents/documentKind";
import { documentRecord } from "../../core/documents/documentReader";
import { Pickups } from "../service/shop/pickups";
import type { ZohoRecords } from "../service/zoho/zoho";
import { Contacts } from "../service/zoho/zohoCustomers";
import { Documents } from "../service/zoho/zohoDocuments";
import { RecordHistory, type Shown } from "./recordHistory";

/**
 * `ShopHistories` takes its keys from here, so a key added here without a history in
 * `shopHistories` doesn't compile.
 */
interface Rows extends Record<DocumentKind, DocumentRecord> {
  readonly customers: Customer;
  readonly items: InventoryItem;
  readonly pickups: Shown;
}

/** History of all Zoho records, by the search mode or sheet that shows them. */
export type ShopHistories = { readonly [Place in keyof Rows]: RecordHistory<Rows[Place]> };

export function shopHistories(zoho: ZohoRecords): ShopHistories {
  // `Object.fromEntries` loses the type of the keys, so the compiler can't check the cast below.
  // It holds as long as `allCases` contains every document kind.
  const documents = Object.fromEntries(DocumentKind.allCases.map(kind => [kind, documentHistory(zoho, kind)]));
  return {
    ...(documents as { readonly [Kind in DocumentKind]: RecordHistory<DocumentRecord> }),
    customers: new RecordHistory({
      name: "customer",
      sources: () => zoho.of(Contacts).all,
      read: source => customer(source, 0, true),
      // The app knows only the name of a new customer until the record is loaded.
      said: ({ name, company, email, phone, status }) =>
        status === "" ? { name } : { name, company, email, phone, status },
    }),
    items: new RecordHistory({
      name: "item",
      sources: () => zoho.items,
      read: source => inventoryItem(source, "regular", 0),
      said: ({ name, sku, rate, status }) => ({ name, sku, rate, status }),
    }),
    pickups: new RecordHistory({
      name: "pickup",
      sources: () => zoho.of(Pickups).all,
      // The ID of the sales order, as text, identifies the pickup. `said` adds no fields to it.
      read: ({ salesorderId }) => ({ id: String(salesorderId), fetchedAt: 0 }),
      said: () => ({}),
    }),
  };
}

function documentHistory(zoho: ZohoRecords, kind: DocumentKind): RecordHistory<DocumentRecord> {
  return new RecordHistory({
    name: kind,
    sources: () => zoho.of(Documents).all(kind),
    read: source => documentRecord(source, kind, 0, true),
    said: ({ number, customer, date, status, reference, total, balance, dueDate, expiryDate }) => {
      // The app knows only the number of a new document until the record is loaded.
      return date === ""
        ? { number }
        : { number, customer, date, status, reference, total, balance, dueDate, expiryDate };
    },
  });
}
