import { type KeyboardEvent, useLayoutEffect, useRef } from "react";
import type { ListCandidate, ListPaneRow, ListSearchState } from "../../core/cabinetList/listView";
import { trim } from "../../core/values/text";
import { Button } from "../controls/controls";
import { TextField } from "../controls/fields";
import { Icon } from "../controls/icons";
import { send } from "../panel/send";

export interface DrawnRow {
  readonly row: ListPaneRow;
  /** The revision that it was drawn from. */
  readonly seen: number;
  readonly tabIndex: number;
}

/** Why a line isn't sure, and what else it could be. */
export function RowChoices({ search, ...drawn }: DrawnRow & { readonly search: ListSearchState | null }) {
  const { row, seen, tabIndex } = drawn;
  // The only one, and chosen, stands in the row already.
  const candidates = row.candidates.some(({ chosen }) => !chosen) ? row.candidates : [];
  return (
    <div className="list-doubt">
      <div className="list-choices">
        <p className="caption">
          <b>{row.statusLabel}</b> {row.note}
        </p>
        <Chips {...drawn} items={candidates} />
        <Suggestions {...drawn} />
        {!search && (
          <Button
            kind="plain"
            small
            class="list-search-button"
            tabIndex={tabIndex}
            onClick={() => send("searchList", row.index, "", seen)}
          >
            <Icon name="magnifyingglass" /> Search…
          </Button>
        )}
      </div>
      {search && <RowSearch {...drawn} search={search} />}
    </div>
  );
}

/** One Tab stop together. Left and Right lead to the others. */
function Chips({ row, seen, tabIndex, items }: DrawnRow & { readonly items: readonly ListCandidate[] }) {
  const stop = items.find(({ chosen }) => chosen) ?? items[0];
  return items.map(item => (
    <button
      key={item.id}
      type="button"
      className="button secondary small list-chip"
      title={item.name}
      aria-pressed={item.chosen}
      tabIndex={item === stop ? tabIndex : -1}
      onClick={() => send("chooseListItem", row.index, item.id, seen)}
    >
      <strong>{item.sku}</strong> <span>· {item.price}</span>
    </button>
  ));
}

/** How the AI would write the line. */
function Suggestions({ row: { index, row, next, suggestedSplit, suggestedJoin }, seen, tabIndex }: DrawnRow) {
  return (
    <>
      {suggestedSplit && (
        <Button
          small
          tabIndex={tabIndex}
          title={suggestedSplit.join("\n")}
          onClick={() => send("splitListLine", index, suggestedSplit, seen)}
        >
          <Icon name="sparkles" /> Split into {suggestedSplit.length} lines
        </Button>
      )}
      {suggestedJoin && next !== null && (
        <Button
          small
          tabIndex={tabIndex}
          title={`Put line ${next} on the same line as line ${row}`}
          onClick={() => send("joinListLine", index, seen)}
        >
          <Icon name="sparkles" /> Join with line {next}
        </Button>
      )}
    </>
  );
}

function RowSearch({ search: { query, results }, ...drawn }: DrawnRow & { readonly search: ListSearchState }) {
  const { row, seen } = drawn;
  const box = useRef<HTMLElement>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the results of each query need room of their own
  useLayoutEffect(() => void box.current?.scrollIntoView({ block: "nearest" }), [query]);

  function closeOnEscape(event: KeyboardEvent) {
    if (event.key !== "Escape") return;
    event.stopPropagation();
    send("searchList", null, "", seen);
  }

  return (
    <search ref={box} className="list-search" onKeyDown={closeOnEscape}>
      <TextField
        label={`Search the catalog for line ${row.row}`}
        placeholder="Search the catalog by SKU or name"
        value={query}
        autoFocus
        onChange={typed => send("searchList", row.index, typed, seen)}
      />
      <div className="list-choices">
        <Chips {...drawn} items={results} />
        <p className="caption" role="status">
          {results.length === 0 && trim(query) !== "" && "No catalog items match."}
        </p>
      </div>
    </search>
  );
}
