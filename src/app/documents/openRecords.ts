import type { DirectoryIndex } from "../../core/directory/directoryIndex";
import type { DocumentRecord } from "../../core/documents/document";
import { hasUnused, invoiceCanReceive } from "../../core/records/payments/invoiceChoices";
import { onceForEach } from "../../core/values/once";
import type { DocumentModel } from "./documentModel";

/**
 * Depending on the kind of `documents`: unpaid invoices, or payments with an unused amount. Cached until the list
 * changes.
 */
export function openRecords(documents: DocumentModel): readonly DocumentRecord[] {
  return openIn(documents.index);
}

const openIn = onceForEach(({ rows }: DirectoryIndex<DocumentRecord>) =>
  rows.filter(record => invoiceCanReceive(record) || hasUnused(record)),
);
