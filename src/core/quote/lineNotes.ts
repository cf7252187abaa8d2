import { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { excerpt, joinPresent, trim } from "../values/text";
import { lineLabel, type QuoteLine } from "./quoteLine";

/** The description of the item that a line sells. Null if the catalog lacks the item. */
export type ItemText = (line: QuoteLine) => string | null;

/** Pieces that leave a line for another one. */
export interface MovedPieces {
  readonly from: QuoteLine;
  readonly count: Decimal;
}

/** "2 × Hinges LEFT", of a line with more pieces. */
const COUNTED = /^([\d,.]+) × (.+)$/;

/** What somebody wrote on a line beside its item's description: "Hinges LEFT". Null if that isn't in it as it is now. */
export function noteOf(line: QuoteLine, itemText: ItemText): string | null {
  const [description, own] = [trim(line.description), itemText(line)];
  if (description === "") return "";
  return own !== null && description.includes(trim(own)) ? trim(description.replace(trim(own), "")) : null;
}

/** A line that had `before` pieces, with the notes of those that came. A note says how many pieces it is for if not all. */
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

/** Names what is written on a line that gives way. Empty if nothing is. */
export function notTakenOver(line: QuoteLine, itemText: ItemText): string {
  const text = noteOf(line, itemText) ?? line.description;
  return text === "" ? "" : `Not taken over from ${lineLabel(line)}: “${excerpt(text, 80)}”.`;
}
