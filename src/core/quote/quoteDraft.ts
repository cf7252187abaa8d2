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

/** Of the items, before tax. */
export interface QuoteDiscount {
  readonly kind: "percentage" | "amount";
  readonly value: Decimal;
}

/** A quote as it would go to Books. Its amounts are in the currency of whoever holds it. */
export interface QuoteDraft {
  readonly lines: readonly QuoteLine[];
  readonly customer: BooksQuoteCustomer | null;
  readonly crmDealID: string | null;
  /** Never together with an exemption. */
  readonly tax: BooksTax | null;
  readonly taxExemption: BooksTaxExemption | null;
  readonly discount: QuoteDiscount | null;
  /** The one that the rates came from. */
  readonly priceList: BooksPriceList | null;
  /** Added after tax. In whole cents. */
  readonly shippingCharge: Decimal;
  readonly location: BooksLocation | null;
  readonly designLink: DesignLink | null;
  /** The quote in Books that it was loaded from. Creating it makes another. */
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

/** An amount is, as every sum and every text of the quote has it. A percentage stays exact. */
export function inCents({ kind, value }: QuoteDiscount): QuoteDiscount {
  return { kind, value: kind === "amount" ? Format.roundedAmount(value) : value };
}

/** Each row of a search asks for its line. Of two with one ID the first counts. */
const linesByID = onceForEach(
  (lines: readonly QuoteLine[]): ReadonlyMap<string, QuoteLine> =>
    new Map(lines.toReversed().map(line => [line.sourceItemID, line])),
);

/** Those that have an ID of their own, since they came from elsewhere. */
const linesFromElsewhere = onceForEach((lines: readonly QuoteLine[]) => ({
  lines: lines.filter(line => isLoaded(line) || isImported(line)),
}));

/** A change gives a new draft, which shares all that it leaves alone. A sum is null while it can't be worked out. */
export const Draft = {
  line(draft: QuoteDraft, lineID: string): QuoteLine | null {
    return linesByID(draft.lines).get(lineID) ?? null;
  },

  /**
   * The lines that sell an item, whichever way they came. One from the catalog has the item's ID. The others know it by its
   * ID in Books, which is the same, or by its SKU.
   */
  linesOf({ lines }: Pick<QuoteDraft, "lines">, { id, sku }: Pick<InventoryItem, "id" | "sku">): readonly QuoteLine[] {
    const own = linesByID(lines).get(id);
    const others = linesFromElsewhere(lines).lines.filter(
      line => line.booksItemID === id || (sku !== "" && line.sku === sku),
    );
    return own ? lines.filter(line => line === own || others.includes(line)) : others;
  },

  /** How many of an item are on the quote. Null without a line. */
  quantityOf(draft: QuoteDraft, item: Pick<InventoryItem, "id" | "sku">): Decimal | null {
    const lines = Draft.linesOf(draft, item);
    return lines.length > 0 ? Decimal.sum(lines.map(line => line.quantity)) : null;
  },

  /** Onto the item's line, or as a new one at the end. */
  add(draft: QuoteDraft, item: InventoryItem, booksItemID: string | null, quantity = Decimal.one): QuoteDraft {
    const [line] = Draft.linesOf(draft, item);
    if (line) return Draft.updateLine(draft, { ...line, quantity: line.quantity.plus(quantity) });
    return { ...draft, lines: [...draft.lines, lineFromItem(item, booksItemID, quantity)] };
  },

  /** In the place of the line that has its ID. */
  updateLine(draft: QuoteDraft, line: QuoteLine): QuoteDraft {
    return { ...draft, lines: draft.lines.map(each => (each.sourceItemID === line.sourceItemID ? line : each)) };
  },

  removeLine(draft: QuoteDraft, lineID: string): QuoteDraft {
    return { ...draft, lines: draft.lines.filter(line => line.sourceItemID !== lineID) };
  },

  /** Not beyond either end. The same draft if nothing moves. */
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

  /** Also null for more than the subtotal. */
  discountAmount(draft: QuoteDraft): Decimal | null {
    const { discount } = draft;
    if (!discount) return Decimal.zero;
    const subtotal = Draft.subtotal(draft);
    if (!subtotal) return null;
    const amount = discount.kind === "amount" ? discount.value : percentOf(subtotal, discount.value);
    return amount.gt(subtotal) ? null : amount;
  },

  /** What is taxed. */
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

/** "12.5%" or "40": as Books takes it, and as a quote's text has it. */
export function discountText({ kind, value }: QuoteDiscount): string {
  return kind === "percentage" ? `${value}%` : value.toString();
}

/** Rounded to cents. */
export function percentOf(amount: Decimal, percentage: Decimal): Decimal {
  return Format.roundedAmount(amount.times(percentage).dividedBy(Decimal.hundred));
}

/** Every total begins with it, several times in each push. */
const sumOf = onceForEach((lines: readonly QuoteLine[]) => {
  const totals = lines.map(lineTotal);
  return { amount: totals.every(total => total !== null) ? Decimal.sum(totals) : null };
});
