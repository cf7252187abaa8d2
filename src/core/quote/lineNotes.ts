import { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { excerpt, joinPresent, trim } from "../values/text";
import { lineLabel, type QuoteLine } from "./quoteLine";

/** Gets the catalog's description of the item on a line. Null if the catalog lacks the item. */
export type ItemText = (line: QuoteLine) => string | null;

/**
 * Pieces that move from the quote line `from` to another line. The user's notes on `from`, such as "Hinges LEFT", are
 * copied with them.
 */
export interface MovedPieces {
  readonly from: QuoteLine;
  readonly count: Decimal;
}

/** Matches a note for only some pieces of a line, such as "2 × Hinges LEFT". */
const COUNTED = /^([\d,.]+) × (.+)$/;

/**
 * Text that the user added to the item's description, such as "Hinges LEFT". Null if it can't be separated from the
 * catalog's text.
 */
export function noteOf(line: QuoteLine, itemText: ItemText): string | null {
  const [description, own] = [trim(line.description), itemText(line)];
  if (description === "") return "";
  return own !== null && description.includes(trim(own)) ? trim(description.replace(trim(own), "")) : null;
}

/**
 * Adds notes such as "Hinges LEFT" from lines whose pieces were moved to `line`. `before` is the quantity of `line`
 * before the move.
 */
export function withNotesOf(
  line: QuoteLine,
  before: Decimal,
  moved: readonly MovedPieces[],
  itemText: ItemText,
): QuoteLine {
  const [own, coming] = [
    noteOf(line, itemText),
    moved.map(({ from, count }) => [noteOf(from, itemText) ?? "", count] as const),
  ];
  if (moved.length === 0 || own === null || [own, ...coming.map(([note]) => note)].every(note => note === ""))
    return line;
  const counts = new Map<string, Decimal>();
  for (const [note, pieces] of [[own, before] as const, ...coming]) {
    for (const row of note.split("\n").map(trim)) {
      const [, counted, text = row] = COUNTED.exec(row) ?? [];
      const count = Decimal.parse(counted?.replaceAll(",", "") ?? "") ?? pieces;
      counts.set(text, (counts.get(text) ?? Decimal.zero).plus(count.gt(pieces) ? pieces : count));
    }
  }
  const rows = [...counts].map(([text, count]) =>
    text !== "" && count.lt(line.quantity) ? `${Format.quantity(count)} × ${text}` : text,
  );
  return { ...line, description: joinPresent([trim(itemText(line) ?? ""), ...rows], "\n") };
}

/** Message quoting the notes that are lost when a line is replaced. Empty if the line has none. */
export function notTakenOver(line: QuoteLine, itemText: ItemText): string {
  const text = noteOf(line, itemText) ?? line.description;
  return text === "" ? "" : `Not taken over from ${lineLabel(line)}: “${excerpt(text, 80)}”.`;
}
