import type { KeyboardEvent } from "react";
import type { ListMark } from "../../core/cabinetList/review/listView";
import { beginStep } from "../controls/sheetKeys";

export const ROW = ".list-row";
export const CHOICE = ".list-choices > button";
export const CHIP = ".list-chip";
export const SEARCH_FIELD = ".list-search > input";
export const SEARCH_BUTTON = ".list-search-button";
export const QUANTITY = "[name=quantity]";
export const INCLUDE = "[type=checkbox]";

/** It is to be added, and has no item yet. */
export const OPEN = ".open";

/** Where the keyboard lands in a row: the first of these that it has. */
const LEADS = [SEARCH_FIELD, `${CHOICE}[aria-pressed=true]`, CHOICE, INCLUDE];

/** Where it lands when its control has gone, maybe under somebody's fingers: no Enter may pick an item there. */
const SAFE_LEADS = [SEARCH_FIELD, `${CHOICE}[aria-pressed=true]`, SEARCH_BUTTON, INCLUDE];

/** To this one the sheet has led the keyboard by itself. */
let unaimed: Element | null = null;

export function currentRow(): Element | null {
  return document.querySelector(`${ROW}.current`);
}

export function leadOf(row: Element | null, leads: readonly string[] = LEADS): HTMLElement | undefined {
  return leads.flatMap(lead => row?.querySelector<HTMLElement>(lead) ?? [])[0];
}

/** Shows the whole row of a control, and not only the control. */
export function leadTo(control: HTMLElement | null | undefined): void {
  control?.closest(ROW)?.scrollIntoView({ block: "nearest" });
  control?.focus();
}

/** A row that is out of sight comes to the middle, between its neighbours. One in sight stays where the eye has it. */
function jumpTo(row: Element): void {
  bringIntoSight(row);
  leadOf(row)?.focus();
}

function bringIntoSight(row: Element): void {
  const list = row.closest(".scroller")?.getBoundingClientRect();
  const { top, bottom } = row.getBoundingClientRect();
  if (list && (top < list.top || bottom > list.bottom)) row.scrollIntoView({ block: "center" });
}

/**
 * What is said above or below the lines takes room from them. The one with the keyboard stays in sight, or Enter would pick
 * something unseen.
 */
export function keepRowInSight(list: HTMLElement | null): (() => void) | undefined {
  if (!list) return undefined;
  const observer = new ResizeObserver(() => {
    const row = document.activeElement?.closest(ROW);
    if (row && list.contains(row)) bringIntoSight(row);
  });
  observer.observe(list);
  return () => observer.disconnect();
}

export function leadIntoSheet(sheet: HTMLElement | null): void {
  const field = sheet?.querySelector<HTMLElement>(`.writing-sheet > textarea, ${SEARCH_FIELD}`);
  if (field) leadTo(field);
  else leadToOpenRow();
}

/** To the first line that needs the person, or to the next one after a line that was just settled. With none left, to Add. */
export function leadToOpenRow(settled?: Element): void {
  const row = rowsAfter(settled).find(other => other !== settled && other.matches(OPEN));
  if (settled) beginStep();
  if (row) jumpTo(row);
  else document.querySelector<HTMLElement>(".list-add")?.focus();
  unaimed = document.activeElement;
}

/** Enter presses what the sheet leads to. A space is only for what somebody has gone to: it may be part of what they type. */
export function ignoreUnaimedSpace(event: KeyboardEvent): void {
  if (event.key === " " && event.target === unaimed && !unaimed.matches(SEARCH_FIELD)) event.preventDefault();
}

export function forgetUnaimed(): void {
  unaimed = null;
}

export function leadToMark(mark: ListMark): void {
  const row = rowsAfter(currentRow()).find(other => other.classList.contains(mark));
  if (row) jumpTo(row);
}

/** For the row that had the focus. */
export function catchFocus(row: Element | null): void {
  if (document.activeElement !== document.body) return;
  leadOf(row, SAFE_LEADS)?.focus({ preventScroll: true });
  unaimed = document.activeElement;
}

/** All of them, going round: the one named comes last. */
function rowsAfter(row: Element | null | undefined): readonly Element[] {
  const rows = [...document.querySelectorAll(ROW)];
  const next = row ? rows.indexOf(row) + 1 : 0;
  return [...rows.slice(next), ...rows.slice(0, next)];
}
