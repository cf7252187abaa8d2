import type { CabinetListReview } from "../../core/cabinetList/review/listReview";
import { ReviewRow } from "../../core/cabinetList/review/reviewRow";
import { unassembledSKU } from "../../core/catalog/sku";
import { Decimal } from "../../core/values/decimal";
import { excerpt } from "../../core/values/text";
import type { AppModel } from "../appModel";

/** Most characters of a row in the notice beneath the quote. */
const LONGEST_TEXT = 100;

/** Item of the quote that a customer's list may change. Only the user can do that, on the quote. */
interface OpenChange {
  readonly sku: string;
  /** Row of the list that speaks of the item. */
  readonly text: string;
}

/** Names the items that the user still has to check on the quote, because the list can't be seen anymore. */
export class ListReminder {
  private quoteIdentity: number | null = null;
  private changes: readonly (OpenChange & { readonly quantity: Decimal })[] = [];

  constructor(private readonly app: Pick<AppModel, "quote">) {}

  /** Empty once the user has changed the items, or created the quote. */
  get note(): string {
    const { creation, edits } = this.app.quote;
    const isOver = edits.quoteIdentity !== this.quoteIdentity || creation.inBooks() === "yes";
    return isOver ? "" : checkNote(this.changes.filter(({ sku, quantity }) => this.piecesOf(sku).eq(quantity)));
  }

  remember(review: CabinetListReview): void {
    this.quoteIdentity = this.app.quote.edits.quoteIdentity;
    this.changes = openChanges(review).map(change => ({ ...change, quantity: this.piecesOf(change.sku) }));
  }

  private piecesOf(sku: string): Decimal {
    const lines = this.app.quote.draft.lines.filter(line => unassembledSKU(line.sku) === unassembledSKU(sku));
    return Decimal.sum(lines.map(({ quantity }) => quantity));
  }
}

export function openChanges({ rows }: CabinetListReview): readonly OpenChange[] {
  const open = rows.filter(row => row.line.isChange && !ReviewRow.isIncluded(row));
  return open.flatMap(({ line: { candidates, text } }) => candidates.map(({ sku }) => ({ sku, text })));
}

/** "Check on the quote: B24_WS. The list says “make it 3 of the B24”." Empty if there are no changes. */
export function checkNote(changes: readonly OpenChange[]): string {
  const skus = new Set(changes.map(({ sku }) => sku));
  const texts = new Set(changes.map(({ text }) => `“${excerpt(text, LONGEST_TEXT)}”`));
  return skus.size > 0 ? `Check on the quote: ${[...skus].join(", ")}. The list says ${[...texts].join(", ")}.` : "";
}
