import type { DocumentRecord } from "../../core/documents/document";
import { readDocumentDetail } from "../../core/documents/documentReads";
import { checkCancellation, sleep } from "../../core/http/http";
import { inDoubt } from "../../core/records/payments/doubt";
import { describe } from "../../core/values/errors";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import { Errand } from "../http/errand";
import { clock, stopwatch } from "../http/runtime";
import type { ConnectionModel } from "../plandrel/connectionModel";
import type { DocumentModel } from "./documentModel";

interface Place {
  readonly documents: DocumentModel;
  readonly id: string;
  /** In how many milliseconds it can be read. */
  readonly wait: () => number;
}

/** Reads the records again that a save may have changed. Until then they are marked in their lists. */
export class UnconfirmedRecords {
  private places: readonly Place[] = [];
  private readonly reading = new Errand();

  constructor(private readonly connection: ConnectionModel) {}

  get isReading(): boolean {
    return this.reading.isUnderWay;
  }

  /** The save may be under way for so many milliseconds more. */
  add(documents: DocumentModel, ids: readonly string[], settlingTime = 0): void {
    if (!this.connection.zoho) return;
    for (const id of ids) {
      const record = latestRecord(documents, id);
      if (record) documents.showSaved(inDoubt(record));
    }
    const age = stopwatch();
    const others = this.places.filter(place => place.documents !== documents || !ids.includes(place.id));
    this.places = [...others, ...ids.map(id => ({ documents, id, wait: () => settlingTime - age() }))];
    this.readAgain();
  }

  /** Also those that couldn't be read before. */
  readAgain(): void {
    const { zoho } = this.connection;
    if (!zoho || this.places.length === 0) return;
    const read = async (signal: AbortSignal) => {
      for (const place of this.places) {
        const isRead = await readPlace(place, { ...zoho, signal, now: clock.now });
        if (isRead) this.places = this.places.filter(other => other !== place);
      }
    };
    this.reading.start(read, { done: () => {}, failed: error => console.error(error) });
  }

  reset(): void {
    this.reading.cancel();
    this.places = [];
  }
}

/** A record in sight keeps its lines through a sync, but the list knows better what is owed. */
export function latestRecord(documents: DocumentModel, id: string): DocumentRecord | null {
  const [seen, listed] = [documents.record(id), documents.index.row(id)];
  return seen && listed ? { ...seen, balance: listed.balance, status: listed.status } : seen;
}

/** One that can't be read holds up no other. */
async function readPlace({ documents, id, wait }: Place, source: ZohoSource): Promise<boolean> {
  await sleep(Math.max(wait(), 0), source.signal);
  const before = documents.index.row(id);
  const read = await readDocumentDetail(source, documents.kind, id).catch(describe);
  checkCancellation(source.signal);
  // What has taken its place meanwhile may be newer than this, as after a save, or older, as after a long sync.
  if (documents.index.row(id) !== before) return readPlace({ documents, id, wait }, source);
  if (typeof read !== "string") {
    documents.showSaved(read);
    return true;
  }
  const record = latestRecord(documents, id);
  if (record) documents.showSaved(inDoubt(record, read));
  return false;
}
