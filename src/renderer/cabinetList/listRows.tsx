import { type CSSProperties, type HTMLAttributes, useState } from "react";
import type { ListPaneRow, ListPaneState } from "../../core/cabinetList/review/listView";
import { Icon } from "../controls/icons";
import { ListRow } from "./listRow";
import { keepRowInSight } from "./rowFocus";
import { takeRowKey } from "./rowKeys";

interface ListRowsProps extends Pick<HTMLAttributes<HTMLElement>, "onPointerEnter" | "onPointerLeave"> {
  readonly list: ListPaneState;
}

/** Rows in the order of the pasted text. Tab reaches only one row, and the arrow keys move to the others. */
export function ListRows({ list, ...hand }: ListRowsProps) {
  const { rows, search, revision } = list;
  const [focusedLast, setFocusedLast] = useState({ id: rows[0]?.id, index: 0 });
  const moved = rows.findIndex(({ id }) => id === focusedLast.id);
  const current = moved < 0 ? Math.min(focusedLast.index, rows.length - 1) : moved;
  return (
    <div {...hand} ref={keepRowInSight} className="list-lines scroller" style={columnLengths(rows)}>
      <fieldset disabled={list.adding} aria-label="Lines of the list">
        <ul onKeyDown={takeRowKey}>
          {rows.map(row => (
            <ListRow
              key={row.id}
              row={row}
              seen={revision}
              search={search?.index === row.index ? search : null}
              isCurrent={row.index === current}
              onFocus={setFocusedLast}
            />
          ))}
        </ul>
      </fieldset>
      {list.ignored.length > 0 && <IgnoredRows list={list} />}
    </div>
  );
}

/** Number of characters in the longest text of each column. Needed because each row is laid out separately. */
function columnLengths(rows: readonly ListPaneRow[]): CSSProperties {
  return {
    "--number-length": String(rows.at(-1)?.row).length,
    "--sku-length": Math.max(9, ...rows.map(({ choice }) => choice?.sku.length ?? 0)),
    "--amount-length": Math.max(...rows.map(row => row.lineTotal.length)),
  } as CSSProperties;
}

function IgnoredRows({ list }: { readonly list: ListPaneState }) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <details className="list-ignored caption" onToggle={event => setIsOpen(event.currentTarget.open)}>
      <summary>
        <Icon name={isOpen ? "chevron.down" : "chevron.right"} size={14} />
        {list.ignoredTitle}
      </summary>
      {isOpen && (
        <div ref={showStart} className="selectable">
          {list.ignored.map(({ row, text }, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two parts of one row may read the same
            <p key={place} className="one-line" title={text}>
              Line {row}: {text}
            </p>
          ))}
        </div>
      )}
    </details>
  );
}

/** Scrolls to the ignored rows when the user opens them, because they appear below the visible part of the list. */
function showStart(rows: HTMLElement | null): void {
  rows?.parentElement?.scrollIntoView({ block: "nearest" });
}
