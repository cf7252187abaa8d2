import { type KeyboardEvent, useLayoutEffect } from "react";
import type { SaleRow } from "../../core/salesHistory/saleRow";
import { Amount } from "../controls/controls";
import { moveUpAndDown } from "../controls/lists";
import { StateBadge } from "../shop/stateBadge";

interface SaleRowsProps {
  readonly rows: readonly SaleRow[];
  readonly onOpen: (id: string) => void;
}

/** Sales that open at a click. The arrow keys go from one to the next. */
export function SaleRows({ rows, onOpen }: SaleRowsProps) {
  return (
    <ol className="shop-rows sale-rows" onKeyDown={moveBetweenRows}>
      {rows.map(row => (
        <li key={row.id}>
          <Sale row={row} onOpen={onOpen} />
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

function Sale({ row, onOpen }: Pick<SaleRowsProps, "onOpen"> & { readonly row: SaleRow }) {
  const { id, title, badge, tone, state, amount, customer, details, when, problem, open } = row;
  return (
    <button
      type="button"
      className="row shop-row sale-row"
      data-row={id}
      disabled={open === null}
      title={open ?? undefined}
      onClick={() => onOpen(id)}
    >
      <span>
        <strong className="document-number">{title}</strong> <StateBadge tone={tone} title={badge} />
        <span className="caption">{state}</span>
      </span>
      <strong className="figure">
        <Amount text={amount} />
      </strong>
      <span className="caption">
        {customer && <span className="person-name">{customer}</span>}
        {customer && details && " · "}
        {details}
      </span>
      <span className="caption figure">{when}</span>
      {problem && <span className="caption warning sale-problem">{problem}</span>}
    </button>
  );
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
  return [...(element?.querySelectorAll<HTMLElement>(".sale-row:enabled") ?? [])];
}
