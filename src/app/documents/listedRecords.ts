import type { DirectoryIndex } from "../../core/directory/directoryIndex";
import type { DocumentRecord } from "../../core/documents/document";
import { hasUnused, invoiceCanReceive } from "../../core/records/payments/invoiceChoices";
import { onceForEach } from "../../core/values/once";
import type { DocumentModel } from "./documentModel";

/** As it is in sight, which may be newer than in the list. Null when the list hasn't it. */
export function listedRecord(documents: DocumentModel, id: string): DocumentRecord | null {
  return documents.selectedID === id ? documents.selected : documents["index"].row(id);
}

/** Shows a record as somebody has just saved or read it here. */
export function showRecord(documents: DocumentModel, record: DocumentRecord): void {
  documents["showSaved"](record);
}

/** Invoices that can be paid, or payments with something left. They are few, and looked for once for each list. */
export function openRecords(documents: DocumentModel): readonly DocumentRecord[] {
  return openIn(documents["index"]);
}

/** For another mode that chooses among the records. */
export function keepFresh(documents: DocumentModel): void {
  documents.need();
  documents["directory"].syncIfStale();
}

const openIn = onceForEach(({ rows }: DirectoryIndex<DocumentRecord>) =>
  rows.filter(record => invoiceCanReceive(record) || hasUnused(record)),
);
