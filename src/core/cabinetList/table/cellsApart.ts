import { KIND_LETTERS } from "../../language/aliases";
import { withoutContactDetails } from "../../language/contactDetails";
import { isCabinetSize } from "../../language/families";
import { isVague, phraseAmong } from "../../language/familyPhrases";
import { wordsOf } from "../../language/words";
import { loneCount } from "../count/loneCount";
import { takeQuantity } from "../count/takeQuantity";
import type { ListRow } from "../rows/listRows";
import { isSameItem, type Named, namedIn } from "../rows/splitItems";
import { withoutPlaceNumbers } from "../rows/titles";
import { workingText } from "../text/workingText";
import type { Card } from "./cards";
import { holdsCode } from "./tableCells";
import { columnsShownBy } from "./tableColumns";
import { headingOf } from "./tableHeader";

/** Row that contains only an item ("i") or only a quantity ("c"). */
interface Cell {
  readonly sign: "i" | "c";
  readonly text: string;
  readonly places: readonly number[];
}

/** Sequence of rows in which items ("i") and quantities ("c") alternate regularly, such as "icic" or "cici". */
const IN_TURNS = /^(c*)i(c*)(?:\1i\2)*$/;
/**
 * Sequence of rows in which each quantity ("c") follows its item ("i"), such as "iicic". Some items may have no
 * quantity.
 */
const BEHIND = /^(?:i+c)+$/;

/** Joins items with quantities that were pasted as separate rows, as from a web cart, unless their order is unclear. */
export function withCellsTogether(rows: readonly (ListRow | Card)[]): readonly (ListRow | Card)[] {
  if (!rows.some(row => !("columns" in row) && loneCount(row.text)?.about === "row")) return rows;
  const runs = runsOf(rows);
  const counts = runs.flat().filter(({ sign }) => sign === "c");
  // A single quantity may apply to the whole list.
  const isClear = runs.length > 1 || counts.length > 1 || runs.flat().length === 2;
  const moved = new Map(isClear ? runs.flatMap(run => cardsOf(run, rows)) : []);
  return rows.flatMap((row, place): readonly (ListRow | Card)[] => moved.get(place) ?? [row]);
}

/**
 * Finds groups of rows that each contain only an item or only a quantity. A group ends before a row with both an item
 * and a quantity.
 */
function runsOf(rows: readonly (ListRow | Card)[]): readonly (readonly Cell[])[] {
  const runs: Cell[][] = [[]];
  for (const [place, row] of rows.entries()) {
    const run = runs.at(-1) ?? [];
    const last = run.at(-1);
    const count = "columns" in row ? null : loneCount(row.text);
    const above = last?.sign === "i" ? itemIn(last.text) : null;
    const item = /:$/.test(row.text) ? null : itemIn(row.text, above?.isCode);
    const cell =
      count?.about === "row" && count.count ? { sign: "c" as const, text: count.count, places: [place] } : null;
    if (cell && count?.pointsAbove) runs.push(above ? [...run.splice(-1), cell] : [], []);
    else if (cell) run.push(cell);
    else if (item && ("columns" in row || isCounted(row.text))) runs.push([]);
    else if (last && item && above && describes(item, above) && !isForARoom(row.text))
      run.splice(-1, 1, { ...last, text: `${last.text} ${row.text}`, places: [...last.places, place] });
    else if (item) run.push({ sign: "i", text: row.text, places: [place] });
  }
  return runs;
}

/** Finds the item that a row names. General words such as "base cabinet" are enough if the row next to it has a code. */
function itemIn(text: string, isBesideCode = false): Named | null {
  const working = withoutPlaceNumbers(workingText(withoutContactDetails(text)));
  const phrase = phraseAmong(wordsOf(working));
  const isSaid = phrase && (isBesideCode || !isVague(phrase));
  const named = namedIn(working) ?? (isSaid ? { isCode: false, families: phrase.families, sizes: [] } : null);
  // "FRIDGE PANEL 3096" is a SKU.
  return named && { ...named, isCode: named.isCode || /\b\d{4}\b/.test(working) };
}

/**
 * True if two rows name the same item, one by its code and one in words. If the code is another seller's, one matching
 * size is enough.
 */
function describes(item: Named, above: Named): boolean {
  const isForeign = [item, above].some(
    ({ isCode, families }) => isCode && !families.some(each => KIND_LETTERS.has(each)),
  );
  const isSameSize = item.sizes.some(size => above.sizes.includes(size));
  return isSameItem(item, above) || (item.isCode !== above.isCode && isForeign && isSameSize);
}

/** True if a row says for which room its item is: "24 base for island". It then doesn't describe the item above. */
export function isForARoom(text: string): boolean {
  const [, label] = /^([a-z ]+): ?\S/i.exec(text) ?? [];
  const isLabelled = label !== undefined && headingOf(label) === null;
  return isLabelled || /\bfor (?:the )?(?:island|kitchen|bath|laundry|pantry)/i.test(text);
}

/** True if two cells name the same item, one by its code and one by its description. */
function saysTheSame(text: string, other: string): boolean {
  const [item, above] = [itemIn(text, true), itemIn(other, true)];
  return item !== null && above !== null && describes(item, above);
}

function isCounted(text: string): boolean {
  const isCode = (text: string) => KIND_LETTERS.has(/^[a-z]+(?=(?:\d|(?:\d\d)+)$)/.exec(text)?.[0].toUpperCase() ?? "");
  return takeQuantity(workingText(text), holdsCode(text), isCode).quantity !== null;
}

/**
 * Groups the items with their quantities. Empty if the sequence of the rows doesn't show which quantity belongs to
 * which item.
 */
function itemsIn(run: readonly Cell[]): readonly (readonly Cell[])[] {
  const signs = run.map(({ sign }) => sign).join("");
  const texts = run.filter(({ sign }) => sign === "i").map(({ text }) => text);
  if (/^icc+$/.test(signs) && run.slice(1).every(({ text }) => isCabinetSize(Number(text)))) return []; // more cabinets
  for (const length of [texts.length, texts.length / 2]) {
    const columns = signs.match(new RegExp(`i{${length}}|c{${length}}`, "g")) ?? [];
    const isColumn = length > 1 && length < signs.length && columns.join("") === signs;
    if (isColumn && texts.every((text, place) => place < length || saysTheSame(text, texts[place - length] ?? "")))
      return run.slice(0, length).map((_, row) => run.filter((_, place) => place % length === row));
  }
  const [, before = "", behind = ""] = IN_TURNS.exec(signs) ?? (BEHIND.test(signs) ? ["", "", "c"] : []);
  const width = before.length + 1 + behind.length;
  if (width === 1) return [];
  return [...signs.matchAll(new RegExp(`${before}i${behind}`, "g"))].map(({ index }) =>
    run.slice(index, index + width),
  );
}

/**
 * Joins items with their quantities if they are in separate rows. Returns the index of each old row with the rows that
 * replace it.
 */
function cardsOf(run: readonly Cell[], rows: readonly ListRow[]): readonly (readonly [number, readonly Card[]])[] {
  const items = itemsIn(run);
  const shown = columnsShownBy(items.map(cells => cells.map(({ text }) => text)));
  return items.flatMap(cells => {
    const places = cells.flatMap(({ places }) => places);
    const [first, end] = [Math.min(...places), Math.max(...places)];
    const isWhole = run.every(cell => cells.includes(cell) || cell.places.every(place => place < first || place > end));
    const inside = isWhole ? rows.slice(first, end + 1).map((_, place) => first + place) : places;
    const fields = inside.map(place => {
      const cell = cells.findIndex(({ places }) => places.includes(place));
      const { sign, text = "" } = cells[cell] ?? {};
      const own = rows[place]?.text ?? "";
      if (sign === "c") return { text, column: shown[cell] ?? (items.length === 1 ? "quantity" : "text") };
      // "Remove" below every item is a button of a web cart, not a note.
      const isNote = headingOf(own) === null && rows.filter(({ text }) => text === own).length === 1;
      return { text: sign || isNote ? own : "", column: sign ? ("text" as const) : ("notes" as const) };
    });
    const [top, last] = [rows[first], rows[isWhole ? end : first]];
    if (!top || !last) return [];
    const texts = fields.map(({ text }) => text);
    const columns = fields.map(({ column }) => column);
    // Not joined if there is a remark in between: "2", "can you do white?", "touch up kit".
    if (items.length === 1 && cells[0]?.sign === "c" && fields.some(({ text, column }) => text && column === "notes"))
      return [];
    const card = { ...top, last: last.last, text: texts.join("\t"), cells: texts, columns };
    return inside.map(place => [place, place === first ? [card] : []] as const);
  });
}
