import { type InventoryItem, itemIsActive } from "../../../core/catalog/inventoryItem";
import { DesignLink } from "../../../core/quote/plandrel/designLink";
import type { HandoffItem, QuoteHandoff } from "../../../core/quote/plandrel/quoteHandoff";
import { Draft, type QuoteDraft } from "../../../core/quote/quoteDraft";
import { importedLineID, isImported, makeLine } from "../../../core/quote/quoteLine";
import { emptySheet } from "../../../core/quotePicture/quoteSheet";
import { Format } from "../../../core/values/format";
import { theOnly } from "../../../core/values/lists";
import { normalize } from "../../../core/values/text";
import { Task } from "../../http/runtime";
import type { QuoteModel, QuoteSurroundings } from "../quoteModel";

const BUSY = "Wait for the current Zoho request to finish, then use Finish in Tessan again.";

const NEW_CUSTOMER_UNDER_WAY =
  "A new customer's quote is under way and already has records in Zoho. Finish it, or clear it, then use Finish in Tessan again.";

/** Connects the quote with the design that it was made from. Designs are drawn in the company's web service. */
export class QuoteDesign {
  constructor(
    private readonly quote: QuoteModel,
    private readonly surroundings: QuoteSurroundings,
  ) {}

  get designLink(): DesignLink | null {
    return this.quote.draft.designLink;
  }

  get designURL(): string | null {
    return this.designLink && DesignLink.url(this.designLink);
  }

  /**
   * Warning that the company's web service has already created a quote for this design in Books. Null if no warning is
   * needed.
   */
  get plandrelQuoteNote(): string | null {
    const { designLink } = this;
    return designLink && this.quote.creation.inBooks() !== "yes" ? DesignLink.plandrelQuoteNote(designLink) : null;
  }

  /** What the user still has to do: pick items or rates for unknown SKUs, and choose a customer. */
  get notes(): readonly string[] {
    const { draft, newCustomer, state } = this.quote;
    const unpriced = draft.lines.filter(line => isImported(line) && line.rate === null);
    const isForNobody = !draft.customer && !newCustomer.current;
    return [
      ...(unpriced.length > 0 ? [missingNote(unpriced.map(({ sku }) => sku))] : []),
      ...(isForNobody ? state.designNotes : []),
    ];
  }

  /** Why a design can't replace this quote now. Null if it can. */
  get blocker(): string | null {
    const { isBusy, newCustomer, creation } = this.quote;
    if (isBusy) return BUSY;
    return newCustomer.isStarted && creation.inBooks() !== "yes" ? NEW_CUSTOMER_UNDER_WAY : null;
  }

  /** Replaces the quote with the design's items. Returns false if the old quote has to stay, and tells the user why. */
  startDesignQuote({ design, booksQuote, items }: QuoteHandoff): boolean {
    const { quote, blocker } = this;
    if (blocker) {
      quote.tell(blocker, { isProblem: true, at: "both" });
      return false;
    }
    const unsaved = quote.quotes.takeUnsaved();
    if (!quote.startFresh(null)) return false;
    const designLink = booksQuote ? { ...design, plandrelQuote: booksQuote } : design;
    const draft = this.withItems({ ...quote.draft, designLink }, items);
    quote.edits.edit({ draft, sheet: emptySheet({ project: design.name }) }, `Opened ${design.name}`);
    quote.quotes.keepReplaced(unsaved, quote.edits);
    quote.tell(`Opened ${design.name} from the Plandrel: ${Format.counted(items.length, "item")}.`);
    return true;
  }

  /** Tells the user why the design's customer isn't on the quote. */
  addCustomerNote(note: string): void {
    const { edits, state } = this.quote;
    if (!this.designLink || state.designNotes.includes(note)) return;
    edits.absorb({ designNotes: [...state.designNotes, note] });
    this.quote.tell(note, { isProblem: true });
  }

  openDesign(): void {
    const address = this.designURL;
    if (address) new Task(() => this.surroundings.platform.openURL(address));
  }

  /**
   * Adds the design's items to the quote. A SKU that doesn't match exactly one active item becomes a line without a
   * rate.
   */
  private withItems(empty: QuoteDraft, items: readonly HandoffItem[]): QuoteDraft {
    const { choices } = this.quote;
    const bySKU = this.surroundings.catalog.current.index.itemsBySKU(items.map(({ sku }) => sku));
    let draft = empty;
    for (const { sku, quantity } of items) {
      const item = this.onlyActive(bySKU.get(normalize(sku)) ?? []);
      const booksItemID = choices.itemID(item ?? { id: "", sku });
      if (item) draft = Draft.add(draft, item, booksItemID, quantity);
      else {
        const line = makeLine({ sourceItemID: importedLineID(), booksItemID, name: sku, sku, quantity, rate: null });
        draft = { ...draft, lines: [...draft.lines, line] };
      }
    }
    return draft;
  }

  /** The only active item among these, by the latest known data. Null if none or several are active. */
  private onlyActive(items: readonly InventoryItem[]): InventoryItem | null {
    return theOnly(items.map(item => this.surroundings.catalog.preferredDetail(item)).filter(itemIsActive));
  }
}

function missingNote(skus: readonly string[]): string {
  const [subject, them] = skus.length === 1 ? ["1 SKU isn't", "it"] : [`${skus.length} SKUs aren't`, "them"];
  return `${subject} in the catalog as one active item: ${skus.join(", ")}. Pick an item or enter a rate for ${them}.`;
}
