import type { DocumentRecord } from "../../core/documents/document";
import { DocumentKind } from "../../core/documents/documentKind";
import { documentRecord } from "../../core/documents/documentReader";
import { dec } from "../../core/values/decimal";

/** Document as in a list. Its number follows from its ID, such as "INV-501". */
export function documentOf(kind: DocumentKind, changes: Partial<DocumentRecord> = {}): DocumentRecord {
  return {
    ...documentRecord({ [DocumentKind.idKey(kind)]: "501" }, kind, 1000),
    number: `${DocumentKind.standardPrefixes(kind)[0]}-${changes.id ?? "501"}`,
    customer: "Ann Smith",
    customerID: "201",
    date: "2026-01-05",
    status: "sent",
    currency: "USD",
    total: dec("100"),
    ...changes,
  };
}
