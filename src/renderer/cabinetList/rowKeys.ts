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
  /** The controls in which it counts. */
  readonly on: string;
  /** The step is -1 for Up and Left, else 1. */
  readonly run: (control: HTMLElement, row: Element, step: -1 | 1) => void;
  /** It is typed as well, into the field to which it has led. */
  readonly isTyped?: true;
}

const UP_AND_DOWN = /^Arrow(Up|Down)$/;
const LETTER = /^\S$/u;

/** The first that takes a key ends it. */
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

/** From the buttons below the rows. */
export function returnToRows(event: KeyboardEvent): void {
  if (!UP_AND_DOWN.test(event.key)) return;
  event.preventDefault();
  leadTo(leadOf(currentRow()));
}

/** From the first one back to the search. */
function moveAmongResults(result: HTMLElement, row: Element, step: -1 | 1): void {
  const next = beside(result, step);
  if (next instanceof HTMLButtonElement) next.focus();
  else if (step < 0) leadTo(leadOf(row));
}

function moveAmongChoices(choice: HTMLElement, _row: Element, step: -1 | 1): void {
  const next = beside(choice, step);
  if (next instanceof HTMLButtonElement) next.focus();
}

/** Passes over the lines that are sure. */
function moveAmongDoubts(_choice: HTMLElement, row: Element, step: -1 | 1): void {
  let next = beside(row, step);
  while (next && !next.querySelector(CHOICE)) next = beside(next, step);
  leadTo(leadOf(next));
}

function moveInColumn(column: string): RowKey["run"] {
  return (_control, row, step) => leadTo(beside(row, step)?.querySelector<HTMLElement>(column));
}

/** Its figure is selected there, so that a digit takes its place. */
function leadToQuantity(_control: HTMLElement, row: Element): void {
  leadTo(row.querySelector<HTMLElement>(QUANTITY));
}

/** Whoever types at a line that needs an item is looking for it. */
function leadToSearch(_control: HTMLElement, row: Element): void {
  const field = row.querySelector<HTMLElement>(SEARCH_FIELD);
  if (field) leadTo(field);
  else row.querySelector<HTMLElement>(SEARCH_BUTTON)?.click();
}

function pick(chip: HTMLElement, row: Element): void {
  chip.click();
  leadToOpenRow(row);
}

/** Only from a line that was open does it lead on: whoever strikes out a sure one is reading down the list. */
function leaveOut(_control: HTMLElement, row: Element): void {
  const wasOpen = row.matches(OPEN);
  row.querySelector<HTMLElement>(`${INCLUDE}:checked`)?.click();
  if (wasOpen) leadToOpenRow(row);
}

function beside(element: Element, step: -1 | 1): Element | null {
  return step < 0 ? element.previousElementSibling : element.nextElementSibling;
}
