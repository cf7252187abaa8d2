import type { DocumentRecord } from "../../core/documents/document";
import type { DocumentModel } from "./documentModel";

export const listedRecord = (documents: DocumentModel, id: string): DocumentRecord | null => documents.record(id);
export const showRecord = (documents: DocumentModel, record: DocumentRecord): void => documents.showSaved(record);
