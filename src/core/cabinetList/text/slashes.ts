import { linesOf } from "../rows/listRows";
import { isHeaderRow } from "../table/tableHeader";

const AT_SLASHES = / \/ |; ?/;

/** "Code / Qty / Notes" above rows of the same form is a table too. */
export function withCellsAtSlashes(text: string): string {
  const lines = linesOf(text).map(line => line.replace(/ (?:_+|\.{3,} ?)(\d*)_*\s*$/, "\t$1"));
  const isTable = lines.some(line => AT_SLASHES.test(line) && isHeaderRow(line.split(AT_SLASHES)));
  return lines.map(line => (isTable ? line.split(AT_SLASHES).join("\t") : line)).join("\n");
}
