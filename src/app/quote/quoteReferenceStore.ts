import type {
  BooksLocation,
  BooksPriceList,
  BooksQuoteItem,
  BooksTax,
  BooksTaxExemption,
} from "../../core/quote/booksRecords";
import { objectArray } from "../../core/values/json";
import type { DirectoryStore } from "../directory/directoryStore";
import type { ZohoAccess } from "../plandrel/connectionModel";

const NAME = "quoteChoices";

export interface QuoteReferenceSnapshot {
  readonly items: readonly BooksQuoteItem[];
  readonly priceLists: readonly BooksPriceList[];
  readonly taxes: readonly BooksTax[];
  readonly taxExemptions: readonly BooksTaxExemption[];
  readonly locations: readonly BooksLocation[];
  readonly syncedAt: number;
}

/** Books' choices as they were last synced: a directory of its items, with the short lists beside it. It goes with the others. */
export class QuoteReferenceStore {
  constructor(private readonly directories: DirectoryStore) {}

  /** Null when none is saved for this organization, or only a damaged one. */
  async load(zoho: ZohoAccess, signal: AbortSignal): Promise<QuoteReferenceSnapshot | null> {
    const saved = await this.directories.load<BooksQuoteItem>(NAME, zoho, signal);
    const { priceLists = [], taxes, taxExemptions, locations } = saved?.beside ?? {};
    const lists = { priceLists, taxes, taxExemptions, locations };
    if (!saved || !Object.values(lists).every(objectArray)) return null;
    return { ...lists, items: saved.rows, syncedAt: saved.syncedAt } as QuoteReferenceSnapshot;
  }

  save({ organizationID, region }: ZohoAccess, snapshot: QuoteReferenceSnapshot, signal: AbortSignal): Promise<void> {
    const { items: rows, syncedAt, ...beside } = snapshot;
    return this.directories.save(NAME, { organizationID, region, rows, syncedAt, beside }, signal);
  }
}
