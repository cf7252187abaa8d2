import { type KeyboardEvent, useLayoutEffect } from "react";
import { moveUpAndDown } from "../controls/lists";
import { RowTexts, type SaleTexts } from "./rowTexts";

interface OpenRow extends SaleTexts {
  readonly id: string;
  /** Tooltip that says what a click opens. Null if the row can't be opened. */
  readonly open?: string | null;
}

interface OpenRowsProps {
  readonly rows: readonly OpenRow[];
  readonly onOpen: (id: string) => void;
}

/** List of sales or orders that open on a click. The arrow keys move between them. */
export function OpenRows({ rows, onOpen }: OpenRowsProps) {
  return (
    <ol className="shop-rows" onKeyDown={moveBetweenRows}>
      {rows.map(({ id, open, ...texts }) => (
        <li key={id}>
          <button
            type="button"
            className="row shop-row"
            data-row={id}
            disabled={open === null}
            title={open ?? undefined}
            onClick={() => onOpen(id)}
          >
            <RowTexts {...texts} />
          </button>
        </li>
      ))}
    </ol>
  );
}

/** Focuses the first row when the list has loaded. After closing a row's details, focuses that row (`left`) instead. */
export function useSaleFocus(hasRows: boolean, left: string | null = null): void {
  // biome-ignore lint/correctness/useExhaustiveDependencies: what was left matters only when the list comes
  useLayoutEffect(() => {
    if (!hasRows || !document.activeElement?.matches("body, article")) return;
    const rows = rowsIn(openSheet());
    (rows.find(({ dataset }) => dataset.row === left) ?? rows[0])?.focus();
  }, [hasRows]);

  useLayoutEffect(() => {
    if (document.activeElement === document.body) openSheet()?.focus();
  });
}

/** Moves the focus from a field above the list to the first row on Arrow Down. */
export function enterRows({ key, target }: KeyboardEvent): void {
  if (key === "ArrowDown" && target instanceof HTMLInputElement) rowsIn(target.closest("article"))[0]?.focus();
}

/** Moves the focus between the rows with the arrow keys. Arrow Up on the first row moves it to the search field. */
function moveBetweenRows(event: KeyboardEvent<HTMLElement>): void {
  const field = event.currentTarget.closest("article")?.querySelector("input");
  moveUpAndDown(event, [...(field ? [field] : []), ...rowsIn(event.currentTarget)]);
}

function openSheet(): HTMLElement | null {
  return document.querySelector("dialog[open] > article");
}

function rowsIn(element: Element | null): readonly HTMLElement[] {
  return [...(element?.querySelectorAll<HTMLElement>("button[data-row]:enabled") ?? [])];
}
