import { type KeyboardEvent, useLayoutEffect, useRef } from "react";
import type { ListCandidate, ListPaneRow, ListSearchState } from "../../core/cabinetList/review/listView";
import { Button } from "../controls/controls";
import { TextField } from "../controls/fields";
import { Icon } from "../controls/icons";
import { useUntilAnswered } from "../controls/useUntilAnswered";
import { useWhose, Whose } from "../controls/whose";
import { send } from "../panel/send";
import { CHIP, leadTo } from "./rowFocus";

export interface DrawnRow {
  readonly row: ListPaneRow;
  /** Revision of the displayed list. The main process ignores requests with an outdated revision. */
  readonly seen: number;
  readonly tabIndex: number;
}

interface Choosing extends DrawnRow {
  readonly onPick: (itemID: string) => void;
}

/** Explains why the match of a row is uncertain, and offers other items. */
export function RowChoices({ search, ...drawn }: Choosing & { readonly search: ListSearchState | null }) {
  const { row, seen, tabIndex } = drawn;
  /** Shows the search field without waiting for the main process, so that it receives what the user types next. */
  const [isSearching, openSearch] = useUntilAnswered(search !== null, () => send("searchList", row.index, "", seen));
  // Hides a single suggestion that is already chosen, because the row shows it. After the user's pick, suggestions
  // stay, so that no row moves.
  const isOffered = row.mark === "picked" || row.candidates.some(({ chosen }) => !chosen);
  const candidates = isOffered ? row.candidates : [];
  return (
    <div className="list-doubt">
      <div className="list-choices">
        <p className="caption" title={row.note ?? undefined}>
          <b>{row.statusLabel}</b> {row.note}
        </p>
        <Chips {...drawn} items={candidates} />
        <Suggestions {...drawn} />
        {!isSearching && (
          <Button kind="plain" small class="list-search-button" tabIndex={tabIndex} onClick={() => openSearch(true)}>
            <Icon name="magnifyingglass" /> Search…
          </Button>
        )}
      </div>
      {isSearching && (
        <RowSearch {...drawn} search={search ?? { index: row.index, query: "", results: [], found: "" }} />
      )}
    </div>
  );
}

/** Buttons for suggested items. Tab reaches only one of them, and the left and right arrow keys move between them. */
function Chips({ tabIndex, onPick, items }: Choosing & { readonly items: readonly ListCandidate[] }) {
  const stop = items.find(({ chosen }) => chosen) ?? items[0];
  return items.map(item => (
    <Chip key={item.id} item={item} tabIndex={item === stop ? tabIndex : -1} onPick={() => onPick(item.id)} />
  ));
}

interface ChipProps {
  readonly item: ListCandidate;
  readonly tabIndex: number;
  readonly onPick: () => void;
}

function Chip({ item: { sku, name, price, chosen }, tabIndex, onPick }: ChipProps) {
  return (
    <button
      {...useWhose()}
      type="button"
      className="button secondary small list-chip"
      title={name}
      aria-label={`${sku}, ${name}, ${price}`}
      // biome-ignore lint/a11y/useValidAriaValues: empty, or its title would be read after all that
      aria-description=""
      aria-pressed={chosen}
      tabIndex={tabIndex}
      onClick={onPick}
    >
      <strong>{sku}</strong> <span>· {price}</span>
    </button>
  );
}

/** The AI's suggestions to split a row, or to join it with the next row. */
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

function RowSearch({ search: { query, results, found }, ...drawn }: Choosing & { readonly search: ListSearchState }) {
  const { row, seen } = drawn;
  const box = useRef<HTMLElement>(null);
  const typed = useRef(query);
  /**
   * True if the user pressed Enter before the results for the latest text arrived. The focus moves to the first result
   * when they arrive.
   */
  const isAwaited = useRef(false);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the results of each query need room of their own
  useLayoutEffect(() => {
    box.current?.scrollIntoView({ block: "nearest" });
    if (isAwaited.current) leadToResults();
  }, [query]);

  function search(text: string) {
    typed.current = text;
    isAwaited.current = false;
    send("searchList", row.index, text, seen);
  }

  function leadToResults() {
    isAwaited.current = typed.current !== query;
    if (!isAwaited.current) leadTo(box.current?.querySelector<HTMLElement>(CHIP));
  }

  function takeKey(event: KeyboardEvent) {
    const { key, target, ctrlKey, altKey, shiftKey } = event;
    const leadsOn = /^(Enter|ArrowDown)$/.test(key) && !(ctrlKey || altKey || shiftKey);
    if (key === "Escape") send("searchList", null, "", seen);
    else if (leadsOn && target instanceof HTMLInputElement) {
      event.preventDefault();
      if (typed.current !== query) search(typed.current); // Repeats a search that was ignored because the list was matched again.
      leadToResults();
    } else return;
    event.stopPropagation();
  }

  return (
    <search ref={box} className="list-search" onKeyDown={takeKey}>
      <TextField
        label="Search the catalog for"
        placeholder="Search the catalog by SKU or name"
        value={query}
        autoFocus
        onChange={search}
      />
      <div className="list-choices">
        <Whose name={`found for line ${row.row}`}>
          <Chips {...drawn} items={results} />
        </Whose>
        <p className="caption" hidden={results.length > 0} data-news="found" data-turn={query}>
          {found}
        </p>
      </div>
    </search>
  );
}
