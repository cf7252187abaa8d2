import type { InventoryItem } from "../../catalog/inventoryItem";
import { lineTotal } from "../../quote/quoteLine";
import type { Decimal } from "../../values/decimal";
import { joinPresent } from "../../values/text";
import { missingVersionNote, quotedChoice, versions } from "../catalog/itemVersions";
import { isSure } from "../item/listReading";
import type { ListLine } from "../matchCabinetList";
import type { ListMark } from "./listView";

/** A matched line, and what the person has decided about it. That outlives the match. */
export interface ListReviewRow {
  /** Its own for as long as the list is under review, wherever the row stands. */
  readonly id: number;
  readonly line: ListLine;
  readonly included: boolean;
  /** Null while the line's own holds. */
  readonly typedQuantity: Decimal | null;
  /** In its RTA form. "lost": there was one, which the catalog or the product line no longer has. */
  readonly pick: InventoryItem | "lost" | null;
  /** Null until the AI has been asked about the line, and once the person has picked. */
  readonly answer: LineAnswer | null;
  /** The lines that the person is writing in its place. Null while nobody splits it. */
  readonly split: string | null;
}

/** What the AI says about a line. */
export interface LineAnswer {
  /** The one that it suggests, in its RTA form. */
  readonly item: InventoryItem | null;
  /** Null where the line's own note says more. */
  readonly note: string | null;
  /** The items that it sees in the line, if there are several. */
  readonly pieces: readonly string[];
  /** The pasted row that it takes for the rest of the line. */
  readonly rest: string | null;
}

/** What decides the version of a row's item. */
export interface Assembly {
  readonly assembled: boolean;
  readonly items: readonly InventoryItem[];
}

export const ReviewRow = {
  of(line: ListLine, id: number): ListReviewRow {
    return { id, line, included: true, typedQuantity: null, pick: null, answer: null, split: null };
  },

  quantity({ typedQuantity, line }: ListReviewRow): Decimal {
    return typedQuantity ?? line.quantity;
  },

  /**
   * The pick, or else what the rules are sure of, or else what the AI suggests. The rules' item doesn't stand in for a lost
   * pick: the person had turned it down. The AI's waits until a doubtful quantity has been settled.
   */
  choice({ pick, line, typedQuantity, answer }: ListReviewRow): InventoryItem | null {
    if (pick) return pick === "lost" ? null : pick;
    if (isSure(line)) return line.candidates[0] ?? null;
    return line.quantityDoubt === null || typedQuantity ? (answer?.item ?? null) : null;
  },

  /** Its item is the AI's, and the person has yet to check it. */
  isSuggested(row: ListReviewRow): boolean {
    return row.answer !== null && ReviewRow.choice(row) !== null;
  },

  /** Neither the rules nor the person have an item for it, and the AI has suggested none. */
  isOpen(row: ListReviewRow): boolean {
    return row.included && !isSure(row.line) && !ReviewRow.choice(row) && !row.answer?.item;
  },

  /** What the person can pick from. */
  candidates({ line: { candidates }, answer }: ListReviewRow): readonly InventoryItem[] {
    const suggested = answer?.item;
    return !suggested || candidates.includes(suggested) ? candidates : [suggested, ...candidates];
  },

  /** What the AI says takes the place of the rules' note, but not of a doubt about the quantity. */
  note({ line, answer }: ListReviewRow): string | null {
    return answer?.note ? joinPresent([line.quantityDoubt ?? "", answer.note], " ") : line.note;
  },

  /** The row when its list has been matched again. What the AI said is over once the rules are sure. */
  withLine(row: ListReviewRow, line: ListLine): ListReviewRow {
    return { ...row, line, answer: isSure(line) ? null : row.answer };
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
    return isMissing ? missingVersionNote(choice.sku, assembly.assembled, assembly.items) : null;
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
    if (ReviewRow.isSuggested(row)) return "suggested";
    return status === "likely" || (status === "exact" && choice === candidates[0]) ? status : "picked";
  },
};

function versionsOfChoice(row: ListReviewRow, { assembled, items }: Assembly): readonly InventoryItem[] | null {
  const choice = ReviewRow.choice(row);
  return choice && versions(choice, assembled, items);
}
