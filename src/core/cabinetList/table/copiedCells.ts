import { unescaped } from "./csv";

/** A spreadsheet copies a cell that has line breaks in quotes, with its own quotes doubled. */
const OPENS = /(?:^|\t)"(?:[^"\t]|"")+$/;
const GOES_ON = /^(?:[^"\t]|"")*$/;
const CLOSES = /^(?:[^"\t]|"")*"(?:\t|$)/;
const QUOTED = /(?<=^|\t)"((?:[^"\t]|"")+)"(?=\t|$)/g;

/** The place of the line on which a copied row ends. Read line by line, it would lose the quantity after such a cell. */
export function copiedRowEnd(lines: readonly string[], first: number): number {
  let last = first;
  for (let next = cellEnd(lines, last); next !== null; next = cellEnd(lines, last)) last = next;
  return last;
}

export function withoutCellQuotes(row: string): string {
  return row.replace(QUOTED, (_, cell: string) => unescaped(cell));
}

/** Without a tab beside them, the quotes are somebody's own. */
function cellEnd(lines: readonly string[], start: number): number | null {
  const opening = lines[start] ?? "";
  if (!OPENS.test(opening)) return null;
  let end = start + 1;
  while (end < lines.length && GOES_ON.test(lines[end] ?? "")) end += 1;
  const closing = lines[end] ?? "";
  return CLOSES.test(closing) && (opening + closing).includes("\t") ? end : null;
}
