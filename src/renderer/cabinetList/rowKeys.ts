import type { KeyboardEvent } from "react";
import {
  CHIP,
  CHOICE,
  currentRow,
  INCLUDE,
  leadOf,
  leadTo,
  leadToOpenRow,
  OPEN,
  QUANTITY,
  ROW,
  SEARCH_BUTTON,
  SEARCH_FIELD,
} from "./rowFocus";

const RESULT = `.list-search ${CHIP}`;
const TOOL = ".list-tools > button";

interface RowKey {
  readonly keys: RegExp;
  /** Selector of the controls on which the key works. */
  readonly on: string;
  /** Action of the key. `step` is -1 for the Up and Left keys, and 1 for all other keys. */
  readonly run: (control: HTMLElement, row: Element, step: -1 | 1) => void;
  /** True if the key's character is typed into the text field to which `run` moves the focus. */
  readonly isTyped?: true;
}

const UP_AND_DOWN = /^Arrow(Up|Down)$/;
const LETTER = /^\S$/u;

/** Keyboard shortcuts in the rows. The first that matches is used. */
const ROW_KEYS: readonly RowKey[] = [
  { keys: UP_AND_DOWN, on: RESULT, run: moveAmongResults },
  { keys: /^Arrow(Left|Right)$/, on: CHOICE, run: moveAmongChoices },
  { keys: UP_AND_DOWN, on: `${CHOICE}, ${SEARCH_FIELD}`, run: moveAmongDoubts },
  ...[QUANTITY, INCLUDE, TOOL].map(column => ({ keys: UP_AND_DOWN, on: column, run: moveInColumn(column) })),
  { keys: /^Enter$/, on: CHIP, run: pick },
  { keys: /^Enter$/, on: `${OPEN} > ${QUANTITY}`, run: (_, row) => leadTo(leadOf(row)) },
  { keys: /^Delete$/, on: `${CHOICE}, ${INCLUDE}, ${TOOL}`, run: leaveOut },
  { keys: /^[1-9]$/, on: `[data-takes-count] > .list-doubt > ${CHOICE}`, run: leadToQuantity, isTyped: true },
  { keys: LETTER, on: `${CHOICE}, ${INCLUDE}, ${TOOL}`, run: leadToSearch, isTyped: true },
];

export function takeRowKey(event: KeyboardEvent): void {
  const { key, target } = event;
  if (event.ctrlKey || event.altKey || (event.shiftKey && !LETTER.test(key))) return;
  if (!(target instanceof HTMLElement)) return;
  const row = target.closest(ROW);
  const taken = ROW_KEYS.find(({ keys, on }) => keys.test(key) && target.matches(on));
  if (!row || !taken) return;
  if (!taken.isTyped) event.preventDefault();
  taken.run(target, row, key === "ArrowUp" || key === "ArrowLeft" ? -1 : 1);
}

/** Moves the focus from the buttons below the rows back to the current row when the user presses Up or Down. */
export function returnToRows(event: KeyboardEvent): void {
  if (!UP_AND_DOWN.test(event.key)) return;
  event.preventDefault();
  leadTo(leadOf(currentRow()));
}

/** Moves the focus between search results, and from the first result up to the search field. */
function moveAmongResults(result: HTMLElement, row: Element, step: -1 | 1): void {
  const next = beside(result, step);
  if (next instanceof HTMLButtonElement) next.focus();
  else if (step < 0) leadTo(leadOf(row));
}

function moveAmongChoices(choice: HTMLElement, _row: Element, step: -1 | 1): void {
  const next = beside(choice, step);
  if (next instanceof HTMLButtonElement) next.focus();
}

/** Moves the focus to the next or previous row. Skips rows with an exact match, because they don't need checking. */
function moveAmongDoubts(_choice: HTMLElement, row: Element, step: -1 | 1): void {
  let next = beside(row, step);
  while (next && !next.querySelector(CHOICE)) next = beside(next, step);
  leadTo(leadOf(next));
}

function moveInColumn(column: string): RowKey["run"] {
  return (_control, row, step) => leadTo(beside(row, step)?.querySelector<HTMLElement>(column));
}

/** Focuses the quantity field. That selects the old quantity, so that the typed digit replaces it. */
function leadToQuantity(_control: HTMLElement, row: Element): void {
  leadTo(row.querySelector<HTMLElement>(QUANTITY));
}

/** Opens the catalog search when the user types on a row. */
function leadToSearch(_control: HTMLElement, row: Element): void {
  const field = row.querySelector<HTMLElement>(SEARCH_FIELD);
  if (field) leadTo(field);
  else row.querySelector<HTMLElement>(SEARCH_BUTTON)?.click();
}

function pick(chip: HTMLElement, row: Element): void {
  chip.click();
  leadToOpenRow(row);
}

/** Excludes the row from the quote. If it had no item, the focus moves to the next row without one. */
function leaveOut(_control: HTMLElement, row: Element): void {
  const wasOpen = row.matches(OPEN);
  row.querySelector<HTMLElement>(`${INCLUDE}:checked`)?.click();
  if (wasOpen) leadToOpenRow(row);
}

function beside(element: Element, step: -1 | 1): Element | null {
  return step < 0 ? element.previousElementSibling : element.nextElementSibling;
}
