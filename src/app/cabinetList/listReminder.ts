import type { CabinetListReview } from "../../core/cabinetList/review/listReview";
import { ReviewRow } from "../../core/cabinetList/review/reviewRow";
import { unassembledSKU } from "../../core/catalog/sku";
import type { QuoteLine } from "../../core/quote/quoteLine";
import { deepEqual } from "../../core/values/equal";
import { excerpt } from "../../core/values/text";
import type { AppModel } from "../appModel";

/** Most characters of a row in the notice beneath the quote. */
const LONGEST_TEXT = 100;

type Piece = Pick<QuoteLine, "quantity" | "rate">;

interface RemindedQuote {
  /** Stays the same after an Undo. */
  readonly arrivals: number;
  readonly customerID: string | undefined;
  /** ID of the created quote. Undefined if it wasn't in Books yet. */
  readonly createdID: string | undefined;
}

/** Item of the quote that a customer's list may change. Only the user can do that, on the quote. */
interface OpenChange {
  readonly sku: string;
  /** Row of the list that speaks of the item. */
  readonly text: string;
}

/** Names the items that the user still has to check on the quote, because the list can't be seen anymore. */
export class ListReminder {
  /** Quote of the latest list. Null before the first. */
  private quote: RemindedQuote | null = null;
  private changes: readonly (OpenChange & { readonly lines: readonly Piece[] })[] = [];

  private isSettled = false;

  constructor(private readonly app: Pick<AppModel, "quote">) {}

  /**
   * "Check on the quote: B24_WS. The list says “make it 3 of the B24”." Empty once the user has changed these items, or
   * created the quote.
   */
  get note(): string {
    const { left } = this;
    const skus = new Set(left.map(({ sku }) => sku));
    const texts = new Set(left.map(({ text }) => `“${excerpt(text, LONGEST_TEXT)}”`));
    return skus.size > 0 ? `Check on the quote: ${[...skus].join(", ")}. The list says ${[...texts].join(", ")}.` : "";
  }

  /** Warning before the quote is created or copied without the changes. Empty if the user has already been asked. */
  get question(): string {
    return this.isSettled ? "" : this.note;
  }

  /** Records that the user wants to create or copy the quote without the changes. */
  settle(): void {
    this.isSettled = true;
  }

  remember({ rows }: CabinetListReview): void {
    const open = rows.filter(row => row.line.isChange && !ReviewRow.isIncluded(row));
    const changes = open.flatMap(({ line: { candidates, text } }) => candidates.map(({ sku }) => ({ sku, text })));
    if (changes.length > 0) this.isSettled = false;
    this.changes = [...this.left, ...changes.map(change => ({ ...change, lines: this.linesOf(change.sku) }))];
    const { draft, edits, state } = this.app.quote;
    this.quote = {
      arrivals: edits.arrivals,
      customerID: draft.customer?.id,
      createdID: state.createdEstimate?.id,
    };
  }

  private get left() {
    const { draft, edits, state } = this.app.quote;
    const { arrivals, customerID, createdID } = this.quote ?? {};
    const isSame = edits.arrivals === arrivals && (!customerID || draft.customer?.id === customerID);
    const isCreatedSince = state.createdEstimate !== null && state.createdEstimate.id !== createdID;
    if (!isSame || isCreatedSince) return [];
    return this.changes.filter(({ sku, lines }) => deepEqual(lines, this.linesOf(sku)));
  }

  private linesOf(sku: string): readonly Piece[] {
    const lines = this.app.quote.draft.lines.filter(line => unassembledSKU(line.sku) === unassembledSKU(sku));
    return lines.map(({ quantity, rate }) => ({ quantity, rate }));
  }
}
