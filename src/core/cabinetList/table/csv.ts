/** The quoted beginning of a field, which ends with the line if it isn't closed, and what follows up to the comma. */
const FIELD = /(?<=^|,) *(?:"((?:[^"]|"")*)("?))?([^,]*),?/gy;

/** `a, "b, c" d ,e` gives "a", "b, c d" and "e". */
export function csvCells(line: string): readonly string[] {
  if (!line.includes('"')) return line.split(",").map(cell => cell.trim());
  return Array.from(line.matchAll(FIELD), ([, quoted = "", , plain = ""]) => (unescaped(quoted) + plain).trim());
}

/** Whether a line ends within a quoted field. `open` says whether it begins within one. */
export function quoteOpen(line: string, open: boolean): boolean {
  if (!line.includes('"')) return open;
  return [...(open ? `"${line}` : line).matchAll(FIELD)].some(([, , closingQuote]) => closingQuote === "");
}

function unescaped(quoted: string): string {
  return quoted.replaceAll('""', '"');
}

/** A spreadsheet copies a cell that has line breaks in quotes, with its own quotes doubled. */
const ROW = /^(?:(?:"(?:[^"\t]|"")+"|[^\t\n]*)\t)*(?:"(?:[^"\t]|"")+"(?![^\n])|[^\t\n]*)/;
/** No row has more lines. */
const LONGEST = 50;

/** The place of the line on which a copied row ends. Read line by line, it would lose the quantity after such a cell. */
export function copiedRowEnd(lines: readonly string[], first: number): number {
  if (!/(?:^|\t)"/.test(lines[first] ?? "")) return first;
  const [row = ""] = ROW.exec(lines.slice(first, first + LONGEST).join("\n")) ?? [];
  // Without a tab beside them, the quotes are somebody's own.
  return row.includes("\t") ? first + row.split("\n").length - 1 : first;
}
