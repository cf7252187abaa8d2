import { type ListLine, matchCabinetList } from "../../core/cabinetList/matchCabinetList";
import { skuCore } from "../../core/catalog/sku";
import { COMPANY_ITEMS } from "../records/cabinets";
import { PASTED_LISTS } from "./pastedLists";

/** Right is sure and what a person would order, or a question where they would ask. Open asks without need. */
export type Outcome = "right" | "open" | "wrong";

/** A row of a list, held against what a good salesperson makes of it. */
export interface ReadRow {
  readonly hand: string;
  readonly typed: string;
  readonly wanted: string;
  readonly got: string;
  readonly outcome: Outcome;
}

type Typed = Pick<ReadRow, "typed" | "wanted">;

/** Every row of the corpus. Those of one list are read together, as they were pasted. */
export function readListCorpus(corpus: string = PASTED_LISTS): readonly ReadRow[] {
  let hand = "";
  return corpus
    .trim()
    .split(/\n\s*\n/)
    .flatMap(list => {
      const rows = list.split("\n");
      hand = rows.findLast(row => row.startsWith("# "))?.slice(2) ?? hand;
      return readList(hand, rows.filter(row => !row.startsWith("# ")).map(typedRow));
    });
}

function typedRow(row: string): Typed {
  const [typed = "", wanted = ""] = row.split(" → ");
  return { typed: typed.replaceAll("⇥", "\t"), wanted: wanted.trim() };
}

function readList(hand: string, rows: readonly Typed[]): readonly ReadRow[] {
  const match = matchCabinetList(rows.map(({ typed }) => typed).join("\n"), COMPANY_ITEMS);
  const mode = match.assembled ? "assembled" : "RTA";
  return rows.map(({ typed, wanted }, place) => {
    const lines = match.lines.filter(({ row }) => row === place + 1);
    const settled = lines.filter(({ status }) => status === "exact" || status === "likely");
    const sure = ordered(settled);
    const isMode = wanted === "assembled" || wanted === "RTA";
    const outcome =
      isMode && wanted !== mode ? "wrong" : outcomeOf(isMode ? "-" : wanted, sure, lines.length > settled.length);
    const open = lines.find(({ status }) => status === "choose" || status === "unmatched");
    const got = [...sure, ...(open ? [`? ${open.note}`] : []), ...(isMode ? [mode] : [])].join(", ");
    return { hand, typed, wanted, got, outcome };
  });
}

/** "2 B30" for each item, as the quote will have it. */
function ordered(lines: readonly ListLine[]): readonly string[] {
  const counts = new Map<string, number>();
  for (const { quantity, candidates } of lines) {
    const core = skuCore(candidates[0]?.sku ?? "");
    counts.set(core, (counts.get(core) ?? 0) + quantity.doubleValue());
  }
  return [...counts].map(([core, count]) => `${count} ${core}`);
}

/**
 * A sure line that nobody wants is wrong, and so is a row of which something is missing without a question. Beside a question
 * there may be fewer of an item than are wanted.
 */
function outcomeOf(wanted: string, sure: readonly string[], isAsked: boolean): Outcome {
  if (wanted.startsWith("?")) return isAsked ? "right" : "wrong";
  const items = wanted === "-" ? [] : wanted.split(", ");
  const isPartOf = (line: string, item: string) =>
    line.replace(/^\d+/, "") === item.replace(/^\d+/, "") && Number.parseInt(line, 10) < Number.parseInt(item, 10);
  const isWanted = (line: string) => items.some(item => line === item || (isAsked && isPartOf(line, item)));
  if (!sure.every(isWanted)) return "wrong";
  if (isAsked) return "open";
  return sure.length === items.length ? "right" : "wrong";
}
