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
