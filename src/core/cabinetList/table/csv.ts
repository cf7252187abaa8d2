/** Matches a CSV field. If a closing quotation mark is missing, the field extends to the end of the line. */
const FIELD = /(?<=^|,) *(?:"((?:[^"]|"")*)("?))?([^,]*),?/gy;

/** Splits a line into CSV fields: `a, "b, c" d ,e` gives "a", "b, c d" and "e". */
export function csvCells(line: string): readonly string[] {
  if (!line.includes('"')) return line.split(",").map(cell => cell.trim());
  return Array.from(line.matchAll(FIELD), ([, quoted = "", , plain = ""]) => (unescaped(quoted) + plain).trim());
}

/** True if a line ends inside a quoted field. `open` is true if the line also begins inside one. */
export function quoteOpen(line: string, open: boolean): boolean {
  if (!line.includes('"')) return open;
  return [...(open ? `"${line}` : line).matchAll(FIELD)].some(([, , closingQuote]) => closingQuote === "");
}

function unescaped(quoted: string): string {
  return quoted.replaceAll('""', '"');
}
