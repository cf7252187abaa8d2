import type { DocumentRecord } from "../../core/documents/document";
import { readDocumentDetail } from "../../core/documents/documentReads";
import { checkCancellation } from "../../core/http/http";
import { doubtOf, inDoubt } from "../../core/records/payments/doubt";
import { describe } from "../../core/values/errors";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import { Errand } from "../http/errand";
import { clock } from "../http/runtime";
import type { ConnectionModel } from "../plandrel/connectionModel";
import type { DocumentModel } from "./documentModel";

interface Place {
  readonly documents: DocumentModel;
  readonly id: string;
}

/** Reads the records again that a save may have changed. Until then they are marked in their lists. */
export class UnconfirmedRecords {
  private places: readonly Place[] = [];
  private readonly reading = new Errand();

  constructor(private readonly connection: ConnectionModel) {}

  get isReading(): boolean {
    return this.reading.isUnderWay;
  }

  add(documents: DocumentModel, ids: readonly string[]): void {
    if (!this.connection.zoho) return;
    for (const id of ids) {
      const record = documents.record(id);
      if (record) documents.showSaved(inDoubt(record));
    }
    this.places = [...this.places, ...ids.map(id => ({ documents, id }))];
    this.readAgain();
  }

  /** Also those that couldn't be read before. */
  readAgain(): void {
    const { zoho } = this.connection;
    this.places = this.places.filter(place => doubtful(place));
    if (!zoho || this.places.length === 0) return;
    const read = async (signal: AbortSignal) => {
      for (const place of this.places) await readPlace(place, { ...zoho, signal, now: clock.now });
    };
    this.reading.start(read, { done: () => {}, failed: error => console.error(error) });
  }

  reset(): void {
    this.reading.cancel();
    this.places = [];
  }
}

/** The record, unless it has been read since, or its list is another one. */
function doubtful({ documents, id }: Place): DocumentRecord | null {
  const record = documents.record(id);
  return record && doubtOf(record) ? record : null;
}

/** One that can't be read holds up no other. */
async function readPlace(place: Place, source: ZohoSource): Promise<void> {
  const { documents, id } = place;
  if (!doubtful(place)) return;
  const read = await readDocumentDetail(source, documents.kind, id).catch(describe);
  checkCancellation(source.signal);
  const record = doubtful(place);
  if (record) documents.showSaved(typeof read === "string" ? inDoubt(record, read) : read);
}
