import type { InventoryItem } from "../catalog/models";
import { lineTotal } from "../quote/quoteLine";
import type { Decimal } from "../values/decimal";
import { missingVersionNote, quotedChoice, versions } from "./itemVersions";
import type { ListMark } from "./listView";
import type { ListLine } from "./matchCabinetList";

/** A matched line, and what the person has decided about it. That outlives the match. */
export interface ListReviewRow {
  readonly line: ListLine;
  readonly included: boolean;
  /** Null while the line's own holds. */
  readonly typedQuantity: Decimal | null;
  /** In its RTA form. "lost": there was one, which the catalog or the product line no longer has. */
  readonly pick: InventoryItem | "lost" | null;
}

/** What decides the version of a row's item. */
export interface Assembly {
  readonly assembled: boolean;
  readonly items: readonly InventoryItem[];
}

export const ReviewRow = {
  of(line: ListLine): ListReviewRow {
    return { line, included: true, typedQuantity: null, pick: null };
  },

  quantity({ typedQuantity, line }: ListReviewRow): Decimal {
    return typedQuantity ?? line.quantity;
  },

  /** The pick, or else what the rules are sure of. That doesn't stand in for a lost pick: the person had turned it down. */
  choice({ pick, line: { status, candidates } }: ListReviewRow): InventoryItem | null {
    if (pick) return pick === "lost" ? null : pick;
    return status === "exact" || status === "likely" ? (candidates[0] ?? null) : null;
  },

  /** What it puts on the quote. */
  quoted(row: ListReviewRow, { assembled, items }: Assembly): InventoryItem | null {
    const choice = ReviewRow.choice(row);
    return choice && quotedChoice(choice, assembled, items);
  },

  /** Where the wanted version of its choice is several items: one of them has to be picked. */
  variants(row: ListReviewRow, assembly: Assembly): readonly InventoryItem[] {
    const found = versionsOfChoice(row, assembly);
    return found && found.length > 1 ? found : [];
  },

  /** Where the catalog lacks the wanted version of its choice. */
  versionNote(row: ListReviewRow, assembly: Assembly): string | null {
    const choice = ReviewRow.choice(row);
    const isMissing = choice && versionsOfChoice(row, assembly)?.length === 0;
    return isMissing ? missingVersionNote(choice.sku, assembly.assembled) : null;
  },

  /** Rounded as the quote will round it. */
  lineTotal(row: ListReviewRow, assembly: Assembly): Decimal | null {
    return lineTotal({ rate: ReviewRow.quoted(row, assembly)?.rate ?? null, quantity: ReviewRow.quantity(row) });
  },

  /** "exact" offers no other item, so a row is that only while it has the one that the list named. */
  mark(row: ListReviewRow, assembly: Assembly): ListMark {
    const { status, candidates } = row.line;
    const choice = ReviewRow.choice(row);
    if (!choice) return status === "unmatched" ? "unmatched" : "choose";
    if (!ReviewRow.quoted(row, assembly)) return ReviewRow.versionNote(row, assembly) ? "unmatched" : "choose";
    return status === "likely" || (status === "exact" && choice === candidates[0]) ? status : "picked";
  },
};

function versionsOfChoice(row: ListReviewRow, { assembled, items }: Assembly): readonly InventoryItem[] | null {
  const choice = ReviewRow.choice(row);
  return choice && versions(choice, assembled, items);
}
