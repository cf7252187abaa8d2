import type {
  BooksLocation,
  BooksPriceList,
  BooksQuoteItem,
  BooksTax,
  BooksTaxExemption,
} from "../../core/quote/books/booksRecords";
import { isBooksLocation, isBooksPriceList, isBooksTax, isBooksTaxExemption } from "../../core/quote/books/booksShapes";
import { isDecimal, isFlag, isText, listOf, orNull, recordOf } from "../../core/values/shape";
import type { DirectoryStore } from "../directory/directoryStore";
import type { ZohoAccess } from "../plandrel/connectionModel";
import type { ListAge } from "../zoho/listSync";

const NAME = "quoteChoices";

export interface QuoteReferenceSnapshot {
  readonly items: readonly BooksQuoteItem[];
  readonly priceLists: readonly BooksPriceList[];
  readonly taxes: readonly BooksTax[];
  readonly taxExemptions: readonly BooksTaxExemption[];
  readonly locations: readonly BooksLocation[];
  /** IDs of catalog items that were missing in Books when its list of items was last loaded. Null if unknown. */
  readonly notInBooks: readonly string[] | null;
  readonly age: ListAge;
}

const isItem = recordOf<BooksQuoteItem>({
  id: isText,
  name: isText,
  sku: isText,
  description: isText,
  unit: isText,
  rate: orNull(isDecimal),
  status: isText,
  canBeSold: orNull(isFlag),
});

const areLists = recordOf<Omit<QuoteReferenceSnapshot, "items" | "age">>({
  priceLists: listOf(isBooksPriceList),
  taxes: listOf(isBooksTax),
  taxExemptions: listOf(isBooksTaxExemption),
  locations: listOf(isBooksLocation),
  notInBooks: orNull(listOf(isText)),
});

/** Saves the items, price lists, taxes and other choices from Books on this computer. */
export class QuoteReferenceStore {
  constructor(private readonly directories: DirectoryStore) {}

  /** Loads the saved taxes, price lists and other choices. Null if there are none, or if the file can't be used. */
  async load(zoho: ZohoAccess, signal: AbortSignal): Promise<QuoteReferenceSnapshot | null> {
    const saved = await this.directories.load(NAME, isItem, zoho, signal);
    const { priceLists = [], taxes, taxExemptions, locations, notInBooks = null } = saved?.beside ?? {};
    const lists = { priceLists, taxes, taxExemptions, locations, notInBooks };
    if (!saved || !areLists(lists)) return null;
    const { syncedAt, wholeAt, changedAt } = saved;
    return { ...lists, items: saved.rows, age: { syncedAt, wholeAt, changedAt } };
  }

  save(
    { organizationID, region }: Omit<ZohoAccess, "client">,
    snapshot: QuoteReferenceSnapshot,
    signal: AbortSignal,
  ): Promise<void> {
    const { items: rows, age, ...beside } = snapshot;
    return this.directories.save(NAME, { organizationID, region, rows, ...age, beside }, signal);
  }
}
