import type { InventoryItem } from "../catalog/inventoryItem";
import { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { onceForEach } from "../values/once";
import type {
  BooksLocation,
  BooksPriceList,
  BooksQuoteCustomer,
  BooksQuoteReference,
  BooksTax,
  BooksTaxExemption,
} from "./books/booksRecords";
import type { DesignLink } from "./plandrel/designLink";
import { isImported, isLoaded, lineFromItem, lineTotal, type QuoteLine } from "./quoteLine";

/** Discount on the items, subtracted before tax. */
export interface QuoteDiscount {
  readonly kind: "percentage" | "amount";
  readonly value: Decimal;
}

/** Content of a quote: lines, customer and charges. Amounts are in the currency of the organization. */
export interface QuoteDraft {
  readonly lines: readonly QuoteLine[];
  readonly customer: BooksQuoteCustomer | null;
  readonly crmDealID: string | null;
  /** Always null if there is a tax exemption. */
  readonly tax: BooksTax | null;
  readonly taxExemption: BooksTaxExemption | null;
  readonly discount: QuoteDiscount | null;
  /** Price list for rates that aren't typed or imported. Null if the catalog's rates apply. */
  readonly priceList: BooksPriceList | null;
  /** Not taxed. Rounded to whole cents. */
  readonly shippingCharge: Decimal;
  readonly location: BooksLocation | null;
  readonly designLink: DesignLink | null;
  /** Quote in Books on which this draft is based, not one that was created from it. Null if there is none. */
  readonly booksQuote: BooksQuoteReference | null;
}

export function makeDraft(values: Partial<QuoteDraft> = {}): QuoteDraft {
  const draft = {
    lines: [],
    customer: null,
    crmDealID: null,
    tax: null,
    taxExemption: null,
    discount: null,
    priceList: null,
    shippingCharge: Decimal.zero,
    location: null,
    designLink: null,
    booksQuote: null,
    ...values,
  };
  const [discount, shippingCharge] = [
    draft.discount && inCents(draft.discount),
    Format.roundedAmount(draft.shippingCharge),
  ];
  return Draft.setTaxExemption({ ...draft, discount, shippingCharge }, draft.taxExemption);
}

/** Rounds a fixed discount to cents, like all amounts of the quote. A percentage stays exact. */
export function inCents({ kind, value }: QuoteDiscount): QuoteDiscount {
  return { kind, value: kind === "amount" ? Format.roundedAmount(value) : value };
}

/**
 * Finds lines by ID. Cached, because every search result looks up its line. If two lines have the same ID, the first is
 * used.
 */
const linesByID = onceForEach(
  (lines: readonly QuoteLine[]): ReadonlyMap<string, QuoteLine> =>
    new Map(lines.toReversed().map(line => [line.sourceItemID, line])),
);

/** Imported and loaded lines, which don't have the ID of a catalog item. */
const linesFromElsewhere = onceForEach((lines: readonly QuoteLine[]) => ({
  lines: lines.filter(line => isLoaded(line) || isImported(line)),
}));

/**
 * Functions that calculate or change a draft. Each change returns a new draft. Sums are null if a rate is missing or
 * invalid.
 */
export const Draft = {
  line(draft: QuoteDraft, lineID: string): QuoteLine | null {
    return linesByID(draft.lines).get(lineID) ?? null;
  },

  /** Lines that have this item. Imported lines may be found by SKU instead of ID. */
  linesOf({ lines }: Pick<QuoteDraft, "lines">, { id, sku }: Pick<InventoryItem, "id" | "sku">): readonly QuoteLine[] {
    const own = linesByID(lines).get(id);
    const others = linesFromElsewhere(lines).lines.filter(
      line => line.booksItemID === id || (sku !== "" && line.sku === sku),
    );
    return own ? lines.filter(line => line === own || others.includes(line)) : others;
  },

  /** Total quantity of an item on the quote. Null if no line has the item. */
  quantityOf(draft: QuoteDraft, item: Pick<InventoryItem, "id" | "sku">): Decimal | null {
    const lines = Draft.linesOf(draft, item);
    return lines.length > 0 ? Decimal.sum(lines.map(line => line.quantity)) : null;
  },

  /** Increases the quantity of the item's line, or adds a line at the end. */
  add(draft: QuoteDraft, item: InventoryItem, booksItemID: string | null, quantity = Decimal.one): QuoteDraft {
    const [line] = Draft.linesOf(draft, item);
    if (line) return Draft.updateLine(draft, { ...line, quantity: line.quantity.plus(quantity) });
    return { ...draft, lines: [...draft.lines, lineFromItem(item, booksItemID, quantity)] };
  },

  updateLine(draft: QuoteDraft, line: QuoteLine): QuoteDraft {
    return { ...draft, lines: draft.lines.map(each => (each.sourceItemID === line.sourceItemID ? line : each)) };
  },

  removeLine(draft: QuoteDraft, lineID: string): QuoteDraft {
    return { ...draft, lines: draft.lines.filter(line => line.sourceItemID !== lineID) };
  },

  /** Returns the same draft if the line can't move that far. */
  moveLine(draft: QuoteDraft, lineID: string, offset: number): QuoteDraft {
    const from = draft.lines.findIndex(line => line.sourceItemID === lineID);
    const line = draft.lines[from];
    if (!line || offset === 0 || !draft.lines[from + offset]) return draft;
    return { ...draft, lines: draft.lines.toSpliced(from, 1).toSpliced(from + offset, 0, line) };
  },

  setTax(draft: QuoteDraft, tax: BooksTax | null): QuoteDraft {
    return { ...draft, tax, taxExemption: tax ? null : draft.taxExemption };
  },

  setTaxExemption(draft: QuoteDraft, taxExemption: BooksTaxExemption | null): QuoteDraft {
    return { ...draft, taxExemption, tax: taxExemption ? null : draft.tax };
  },

  itemCount({ lines }: QuoteDraft): Decimal {
    return Decimal.sum(lines.map(line => line.quantity));
  },

  subtotal({ lines }: QuoteDraft): Decimal | null {
    return sumOf(lines).amount;
  },

  /** Null if the subtotal is unknown or less than the discount. */
  discountAmount(draft: QuoteDraft): Decimal | null {
    const { discount } = draft;
    if (!discount) return Decimal.zero;
    const subtotal = Draft.subtotal(draft);
    if (!subtotal) return null;
    const amount = discount.kind === "amount" ? discount.value : percentOf(subtotal, discount.value);
    return amount.gt(subtotal) ? null : amount;
  },

  /** Taxable amount: the items minus the discount, without shipping. */
  discountedSubtotal(draft: QuoteDraft): Decimal | null {
    const discount = Draft.discountAmount(draft);
    return discount && (Draft.subtotal(draft)?.minus(discount) ?? null);
  },

  preTaxTotal(draft: QuoteDraft): Decimal | null {
    return Draft.discountedSubtotal(draft)?.plus(draft.shippingCharge) ?? null;
  },

  estimatedTax(draft: QuoteDraft): Decimal | null {
    if (!draft.tax) return Decimal.zero;
    const taxed = Draft.discountedSubtotal(draft);
    return taxed && draft.tax.percentage && percentOf(taxed, draft.tax.percentage);
  },

  total(draft: QuoteDraft): Decimal | null {
    const [taxed, tax] = [Draft.discountedSubtotal(draft), Draft.estimatedTax(draft)];
    return taxed && tax && Format.roundedAmount(taxed.plus(tax).plus(Format.roundedAmount(draft.shippingCharge)));
  },
};

/** "12.5%" or "40", as in requests to Books and in copied quotes. */
export function discountText({ kind, value }: QuoteDiscount): string {
  return kind === "percentage" ? `${value}%` : value.toString();
}

/** Percentage of the amount, rounded to cents. */
export function percentOf(amount: Decimal, percentage: Decimal): Decimal {
  return Format.roundedAmount(amount.times(percentage).dividedBy(Decimal.hundred));
}

/** Subtotal of the lines. Cached, because each update of the page needs it several times. */
const sumOf = onceForEach((lines: readonly QuoteLine[]) => {
  const totals = lines.map(lineTotal);
  return { amount: totals.every(total => total !== null) ? Decimal.sum(totals) : null };
});
