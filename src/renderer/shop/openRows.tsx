import { type KeyboardEvent, useLayoutEffect } from "react";
import { moveUpAndDown } from "../controls/lists";
import { RowTexts, type SaleTexts } from "./rowTexts";

interface OpenRow extends SaleTexts {
  readonly id: string;
  /** What a click does, if that isn't plain. Null when it does nothing. */
  readonly open?: string | null;
}

interface OpenRowsProps {
  readonly rows: readonly OpenRow[];
  readonly onOpen: (id: string) => void;
}

/** Sales that open at a click. The arrow keys go from one to the next. */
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

/**
 * A list that has just come gets the keyboard, unless a field has it: at the row that was left, or else the first. When
 * what has the focus goes, such as the button for older sales with the last of them, the sheet gets it.
 */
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

/** For the fields above the list. */
export function enterRows({ key, target }: KeyboardEvent): void {
  if (key === "ArrowDown" && target instanceof HTMLInputElement) rowsIn(target.closest("article"))[0]?.focus();
}

/** Above the first row is the field that filters them. */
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
