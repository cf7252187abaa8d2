import { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { Draft, type QuoteDraft } from "./quoteDraft";
import type { QuoteUndoState } from "./quoteUndoState";

/** What the quote still has from the one before, which was for somebody else. */
export interface Inherited {
  /** "QT-00402" or "the quote" */
  readonly from: string;
  /** Whose it was. */
  readonly name: string;
  readonly customerID: string | null;
  readonly lines: readonly { readonly id: string; readonly quantity: Decimal }[];
  readonly priceListID: string | null;
}

/** For whoever gets a quote next. Null if it has nothing. */
export function inherited(from: string, name: string, { customer, lines, priceList }: QuoteDraft): Inherited | null {
  if (lines.length === 0) return null;
  return {
    ...{ from, name },
    customerID: customer?.id ?? null,
    lines: lines.map(({ sourceItemID: id, quantity }) => ({ id, quantity })),
    priceListID: priceList?.id ?? null,
  };
}

/** "2 of these 4 lines are from QT-00402 for Ann Plain, and so is the price list Trade." Or null, also if it is still for `name`. */
export function inheritance({ draft, inherited: before }: QuoteUndoState, name: string): string | null {
  if (before?.name === name) return null;
  const count = before?.lines.filter(({ id }) => Draft.line(draft, id)).length ?? 0;
  if (!before || count === 0) return null;
  const all = Format.counted(draft.lines.length, "line");
  const lines = count < draft.lines.length ? `${count} of these ${all}` : `All ${all}`;
  const which = draft.lines.length === 1 ? "This line is" : `${lines} ${count === 1 ? "is" : "are"}`;
  const { priceList } = draft;
  const list = priceList && priceList.id === before.priceListID ? `, and so is the price list ${priceList.name}` : "";
  return `${which} from ${before.from} for ${before.name}${list}.`;
}

/** With only what came since. */
export function withoutInherited({ draft, inherited: before }: QuoteUndoState): QuoteDraft {
  const left = draft.lines.map(line => {
    const theirs = before?.lines.find(({ id }) => id === line.sourceItemID)?.quantity ?? Decimal.zero;
    return { ...line, quantity: line.quantity.minus(theirs) };
  });
  const priceList = draft.priceList?.id === before?.priceListID ? null : draft.priceList;
  return { ...draft, priceList, lines: left.filter(({ quantity }) => quantity.gt(Decimal.zero)) };
}
