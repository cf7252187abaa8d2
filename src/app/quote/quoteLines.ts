import type { InventoryItem } from "../../core/catalog/inventoryItem";
import { convertAssembly, type QuoteAssemblyMode, replacementSKUs } from "../../core/quote/assemblyMode";
import { Draft, type QuoteDraft } from "../../core/quote/quoteDraft";
import { type Addition, lineFromItem, lineLabel, type QuoteLine } from "../../core/quote/quoteLine";
import { type Replacement, replacementTitle, replacingLines } from "../../core/replace/replacement";
import { settingTrim, type TrimSettings, trimSummary } from "../../core/trim/trimSettings";
import { Decimal } from "../../core/values/decimal";
import { deepEqual } from "../../core/values/equal";
import { describe } from "../../core/values/errors";
import { Format } from "../../core/values/format";
import type { CatalogModel } from "../catalog/catalogModel";
import type { QuoteModel } from "./quoteModel";
import { answer, type Landing } from "./quotePrices";

/** Begins the ID of a line that was loaded from Books. It came with its item, whatever its SKU would match. */
const FROM_BOOKS = "estimate-";
const ENTER_RATES = " Enter selling rates for the lines without one before creating the quote.";

/** What is done to the quote's lines. While it can't be edited nothing is, and nothing is said. */
export class QuoteLines {
  constructor(
    private readonly quote: QuoteModel,
    private readonly catalog: CatalogModel,
  ) {}

  /** One more of it. */
  add(item: InventoryItem, landing: Landing = {}): void {
    const next = this.adding(this.quote.draft, { item, quantity: Decimal.one });
    if (!this.commit(next, [item.id], landing)) return;
    const label = lineLabel(item);
    if (item.rate) this.quote.tell(`Added ${label} to the quote.`);
    else this.quote.tell(`Added ${label}. Enter a selling rate before creating the quote.`, true);
  }

  /** All of them as one step, or none. */
  addLines(additions: readonly Addition[], replacing: boolean, landing: Landing = {}): void {
    const { draft, canEditDraft, prices } = this.quote;
    if (!canEditDraft || additions.length === 0) {
      landing.done?.(false);
      return;
    }
    const next = additions.reduce((sum, each) => this.adding(sum, each), replacing ? { ...draft, lines: [] } : draft);
    const ids = additions.map(({ item }) => item.id);
    const done = (landed: boolean) => {
      if (landed) this.quote.tell(listNotice(additions, replacing) + prices.unpricedByList);
      landing.done?.(landed);
    };
    prices.commitPrices(next, replacing ? ids : this.withoutKeptRates(ids), {
      ...landing,
      done,
      renewed: replacing ? ids : [],
    });
  }

  /** As one step. What takes its own line's place is priced like any new line. */
  replaceLines(replacement: Replacement, landing: Landing = {}): void {
    const { draft, canEditDraft, prices, choices } = this.quote;
    const { lineIDs: renewed, additions } = replacement;
    const next = replacingLines(draft, replacement, sku => choices.current.booksItems.matchingBooksItemID(sku));
    if (!canEditDraft || !next) {
      landing.done?.(false);
      return;
    }
    const ids = additions.map(({ item }) => item.id);
    const toPrice = [...this.withoutKeptRates(ids), ...ids.filter(id => renewed.includes(id))];
    const undo = replacementTitle(draft, replacement);
    const done = (landed: boolean) => {
      if (landed) this.quote.tell(`${undo}.${ratesAdvice(additions)}${prices.unpricedByList}`);
      landing.done?.(landed);
    };
    prices.commitPrices(next, toPrice, { ...landing, done, undo, renewed });
  }

  /** Exactly that many of each item, as a step that joins no other. */
  setTrim(settings: TrimSettings, landing: Landing): void {
    const { quote } = this;
    const { booksItems } = quote.choices.current;
    const { draft, lineIDs } = settingTrim(quote.draft, settings.lines, sku => booksItems.matchingBooksItemID(sku));
    const done = (landed: boolean) => {
      const lacksRates = lineIDs.some(id => !Draft.line(quote.draft, id)?.rate);
      const isProblem = lacksRates || settings.missing.length > 0;
      quote.edits.endRun();
      if (landed) quote.tell(trimNotice(settings, lacksRates) + quote.prices.unpricedByList, isProblem);
      landing.done?.(landed);
    };
    quote.edits.endRun();
    this.commit(draft, lineIDs, { ...landing, done });
  }

  /** Exactly that many on the line, or on a new one for the item. For a rate of its own no price list is asked. */
  setLine(line: QuoteLine | InventoryItem, quantity: Decimal, rate: Decimal | null, landing: Landing): void {
    const { draft } = this.quote;
    const before = "sourceItemID" in line ? line : (Draft.line(draft, line.id) ?? this.lineOf(line));
    const next = { ...before, quantity, rate: rate ?? before.rate };
    const isNew = Draft.line(draft, next.sourceItemID) === null;
    const changed = isNew ? { ...draft, lines: [...draft.lines, next] } : Draft.updateLine(draft, next);
    this.commit(changed, rate ? [] : [next.sourceItemID], landing);
  }

  /** The inverse of `add`. */
  subtractOne(item: InventoryItem, landing: Landing = {}): void {
    const left = Draft.line(this.quote.draft, item.id)?.quantity.minus(Decimal.one);
    if (left?.gt(Decimal.zero)) this.setQuantity(left, item.id, landing);
    else this.removeLine(item.id, landing);
  }

  /** One that Books wouldn't take stays, and the quote says why it can't be created. */
  setQuantity(quantity: Decimal, lineID: string, landing: Landing = {}): void {
    const { draft } = this.quote;
    const line = Draft.line(draft, lineID);
    const hasNewPrice = quantity.gt(Decimal.zero) && !line?.quantity.eq(quantity);
    if (line) this.commit(Draft.updateLine(draft, { ...line, quantity }), hasNewPrice ? [lineID] : [], landing);
    else landing.done?.(false);
  }

  /** It holds until a price list prices the line again. */
  setRate(rate: Decimal | null, lineID: string): void {
    const line = Draft.line(this.quote.draft, lineID);
    if (line) this.commit(Draft.updateLine(this.quote.draft, { ...line, rate }), []);
  }

  removeLine(lineID: string, landing: Landing = {}): void {
    const { draft, canEditDraft, prices } = this.quote;
    const line = Draft.line(draft, lineID);
    if (!line || !canEditDraft) landing.done?.(false);
    else prices.commitPrices(Draft.removeLine(draft, lineID), [], { ...landing, undo: `Removed ${lineLabel(line)}` });
  }

  moveLine(lineID: string, offset: number): void {
    this.commit(Draft.moveLine(this.quote.draft, lineID, offset), []);
  }

  canConvertAssembly(mode: QuoteAssemblyMode): boolean {
    return this.quote.canEditDraft && replacementSKUs(this.quote.draft, mode).length > 0;
  }

  convertAssembly(mode: QuoteAssemblyMode): void {
    const { quote } = this;
    if (!quote.canEditDraft) return;
    const skus = replacementSKUs(quote.draft, mode);
    const next = this.converted(mode, new Set(skus));
    if (!next) return;
    const undo = `Converted ${Format.counted(skus.length, "line")} to ${mode}`;
    if (!quote.prices.commitPrices(next, changedLineIDs(quote.draft, next), { undo })) return;
    const lacksRates = next.lines.some(line => !line.rate);
    const advice = lacksRates ? " Enter missing selling rates before creating the quote." : "";
    quote.publish(`${undo}. Quantities kept; replacement catalog prices applied.${advice}`, lacksRates);
  }

  /** With each line linked to what Books has now under its item's SKU, which may be another than the line's by now. */
  applyBooksMappings(draft: QuoteDraft): QuoteDraft {
    const { booksItems } = this.quote.choices.current;
    const linked = (line: QuoteLine) => {
      if (line.sourceItemID.startsWith(FROM_BOOKS)) return line;
      const { sku } = this.catalog.lineItemFor(line.sourceItemID, "") ?? line;
      const booksItemID = booksItems.matchingBooksItemID(sku) ?? booksItems.matchingBooksItemID(line.sku);
      return { ...line, booksItemID };
    };
    return { ...draft, lines: draft.lines.map(linked) };
  }

  /** After a sync. A line that is another item now gets that one's rate from the price list. */
  remapLinesToBooksItems(): void {
    const { draft, prices } = this.quote;
    const next = this.applyBooksMappings(draft);
    const relinked = changedLineIDs(draft, next);
    if (relinked.length > 0) prices.commitPrices(next, this.withoutKeptRates(relinked), { endsUndo: true });
  }

  private commit(next: QuoteDraft, toPrice: readonly string[], landing: Landing = {}): boolean {
    const { canEditDraft, prices } = this.quote;
    return canEditDraft ? prices.commitPrices(next, this.withoutKeptRates(toPrice), landing) : answer(landing, false);
  }

  private adding(draft: QuoteDraft, { item, quantity }: Addition): QuoteDraft {
    return Draft.add(draft, item, this.quote.choices.current.booksItems.matchingBooksItemID(item.sku), quantity);
  }

  private lineOf(item: InventoryItem): QuoteLine {
    return lineFromItem(item, this.quote.choices.current.booksItems.matchingBooksItemID(item.sku));
  }

  private withoutKeptRates(lineIDs: readonly string[]): readonly string[] {
    return lineIDs.filter(id => !this.quote.state.preservedRateLineIDs.has(id));
  }

  /** Null when nothing comes of it, which has then been said. */
  private converted(mode: QuoteAssemblyMode, skus: ReadonlySet<string>): QuoteDraft | null {
    const { catalog, quote } = this;
    if (skus.size === 0) {
      quote.publish(`No items need converting to ${mode}.`);
      return null;
    }
    const items = catalog.current.items.filter(({ sku }) => skus.has(sku)).map(item => catalog.preferredDetail(item));
    try {
      return convertAssembly(quote.draft, mode, items, quote.choices.current.booksItems);
    } catch (error) {
      quote.publish(describe(error), true);
      return null;
    }
  }
}

function changedLineIDs(before: QuoteDraft, after: QuoteDraft): readonly string[] {
  const changed = after.lines.filter(line => !deepEqual(line, Draft.line(before, line.sourceItemID)));
  return changed.map(line => line.sourceItemID);
}

function listNotice(additions: readonly Addition[], replacing: boolean): string {
  const items = Format.counted(additions.length, "item");
  const said = replacing ? `Replaced the quote's lines with ${items} from the list.` : `Added ${items} from the list.`;
  return said + ratesAdvice(additions);
}

function ratesAdvice(additions: readonly Addition[]): string {
  const lacksRates = additions.some(({ item }) => !item.rate);
  return lacksRates ? ENTER_RATES : "";
}

function trimNotice({ lines, missing }: TrimSettings, lacksRates: boolean): string {
  const leftOff = missing.length > 0 ? ` Left off ${missing.join(", ")}: not in the catalog here.` : "";
  return `Set ${trimSummary(lines)} on the quote.${leftOff}${lacksRates ? ENTER_RATES : ""}`;
}
