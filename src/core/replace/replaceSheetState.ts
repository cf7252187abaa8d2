import type { InventoryItem } from "../catalog/inventoryItem";
import { Draft } from "../quote/quoteDraft";
import { type Addition, distinctLabels, lineLabel, lineTotal, type QuoteLine } from "../quote/quoteLine";
import type { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { theOnly } from "../values/lists";
import { joinPresent, trim } from "../values/text";
import { ReplaceForm, type ReplacementPick } from "./replaceForm";
import type { Replacement } from "./replacement";
import type { ReplaceLineState, ReplacePickState, ReplaceSheetState } from "./replaceView";

interface ReplaceSurroundings {
  readonly lines: readonly QuoteLine[];
  readonly results: readonly InventoryItem[];
  readonly price: (amount: Decimal | null) => string;
  /** Name of the price list that sets the item's rate. Null if the catalog's rate applies. */
  readonly listFor: (item: InventoryItem) => string | null;
}

export function replaceSheetState(form: ReplaceForm, surroundings: ReplaceSurroundings): ReplaceSheetState {
  const { lines, results } = surroundings;
  const { query, error, replacing } = form;
  const ticked = ReplaceForm.tickedLines(form, lines);
  const replacement = ReplaceForm.replacement(form, lines);
  return {
    lines: lines.map((line, place) => ({
      ...lineState(form, surroundings, line),
      distinctTitle: distinctLabels(lines)[place] ?? "",
    })),
    replacementTitle: ticked.length > 1 ? "Put in their place" : "Put in its place",
    picks: form.picks.map(pick => pickState(form, surroundings, pick)),
    query,
    placeholder: form.picks.length === 0 ? "Search by SKU or name" : "Search for another item",
    results: results.map(item => ({ id: item.id, label: lineLabel(item), name: item.name })),
    first: firstResult(surroundings),
    noMatches: results.length === 0 && trim(query) !== "",
    blocker: ReplaceForm.blocker(form, lines),
    summary: replacement
      ? summary(replacement, ticked) + joinedNote(replacement, lines) + listNote(replacement, surroundings)
      : "",
    error,
    applyTitle: applyTitle(ticked.length, form.picks.length),
    applyDisabled: replacement === null || replacing,
    locked: replacing,
    holdsWork: ReplaceForm.holdsWork(form),
  };
}

/** Tells screen readers what Enter does: "Enter picks B30_WS, 30″ White Shaker Base Cabinet, $189.00." */
function firstResult({ results: [item], price }: ReplaceSurroundings): string {
  return item
    ? `Enter picks ${joinPresent([item.sku, item.name, item.rate ? price(item.rate) : "No rate"], ", ")}.`
    : "";
}

function lineState(
  { ticked }: ReplaceForm,
  { price }: ReplaceSurroundings,
  line: QuoteLine,
): Omit<ReplaceLineState, "distinctTitle"> {
  return {
    id: line.sourceItemID,
    label: lineLabel(line),
    name: line.name,
    ticked: ticked.has(line.sourceItemID),
    quantity: Format.quantity(line.quantity),
    total: price(lineTotal(line)),
  };
}

function pickState(form: ReplaceForm, { lines, price }: ReplaceSurroundings, pick: ReplacementPick): ReplacePickState {
  const { id, sku, name, rate } = pick.item;
  return {
    id,
    label: lineLabel(pick.item),
    name: sku !== "" && name !== "" ? name : null,
    price: rate ? price(rate) : "No rate",
    unpriced: !rate,
    quantity: ReplaceForm.quantityText(form, lines, pick),
  };
}

/** Describes what the replacement will do, such as "Replaces 2 × B36 with 2 × B18, 2 × DB18." */
function summary({ additions }: Replacement, ticked: readonly QuoteLine[]): string {
  const line = theOnly(ticked);
  const going = line ? times(line.quantity, line) : Format.counted(ticked.length, "line");
  return `Replaces ${going} with ${additions.map(({ item, quantity }) => times(quantity, item)).join(", ")}.`;
}

/** Note about picked items that are already on the quote. Their lines get a higher quantity. */
function joinedNote({ lineIDs, additions }: Replacement, lines: readonly QuoteLine[]): string {
  const joined = additions.flatMap(({ item, quantity }: Addition) => {
    const line = Draft.linesOf({ lines }, item).find(({ sourceItemID: id }) => !lineIDs.includes(id));
    return line ? { label: lineLabel(line), sum: line.quantity.plus(quantity) } : [];
  });
  const only = theOnly(joined);
  if (only) return ` ${only.label} has a line already, which goes up to ${only.sum}.`;
  const sums = joined.map(({ label, sum }) => `${label} to ${sum}`).join(", ");
  return sums && ` Lines that are there already go up: ${sums}.`;
}

/** Tells the user which price list will set the rates of the new items, instead of the catalog. Empty if there is none. */
function listNote({ additions }: Replacement, { listFor }: ReplaceSurroundings): string {
  const [list] = additions.flatMap(({ item }) => listFor(item) ?? []);
  return list === undefined ? "" : ` The price list ${list} then sets the rate.`;
}

function times(quantity: Decimal, what: InventoryItem | QuoteLine): string {
  return `${Format.quantity(quantity)} × ${lineLabel(what)}`;
}

function applyTitle(lines: number, picks: number): string {
  if (lines < 2) return "Replace line";
  return `${picks === 1 ? "Combine" : "Replace"} ${Format.counted(lines, "line")}`;
}
