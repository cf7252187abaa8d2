import { linesOf } from "../rows/listRows";
import { isHeaderRow } from "../table/tableHeader";

const AT_SLASHES = / \/ |; ?/;

/** "Code / Qty / Notes" above rows of the same form is a table too. */
export function withCellsAtSlashes(text: string): string {
  const lines = linesOf(text).map(line => line.replace(/ _{2,}(?:(\d+)_*)?\s*$/, "\t$1"));
  const header = lines.findIndex(line => AT_SLASHES.test(line) && isHeaderRow(line.split(AT_SLASHES)));
  return header < 0
    ? lines.join("\n")
    : lines.map((line, place) => (place < header ? line : line.split(AT_SLASHES).join("\t"))).join("\n");
}
