import { type RefObject, useState } from "react";
import type { Choice } from "../../core/controls/choice";
import { SalesHistoryFilter } from "../../core/salesHistory/salesHistoryFilter";
import { Button, Dropdown } from "../controls/controls";
import { DateField } from "../controls/dateField";
import { TextField } from "../controls/fields";
import { send } from "../panel/send";
import { useUnsent } from "../panel/unsent";
import { enterRows } from "../shop/openRows";

type Kind = NonNullable<SalesHistoryFilter["kind"]> | "";

const KINDS: readonly Choice<Kind>[] = [
  { value: "", title: "All" },
  { value: "checkout", title: "Checkouts" },
  { value: "refund", title: "Refunds" },
  { value: "exchange", title: "Exchanges" },
];

interface FiltersProps {
  /** Filter with which the shown list was loaded. */
  readonly filter: SalesHistoryFilter;
  readonly isFiltered: boolean;
  readonly firstField: RefObject<HTMLInputElement | null>;
}

export function HistoryFilters({ filter, isFiltered, firstField }: FiltersProps) {
  const [kept, type] = useUnsent<SalesHistoryFilter | null>("historyFilter", null);
  const typed = kept ?? filter;
  /** Number of clicks on Clear. Each click creates new date fields, which removes half-typed dates. */
  const [clears, setClears] = useState(0);

  function search(changes: Partial<SalesHistoryFilter> = {}) {
    const next = SalesHistoryFilter.read({ ...typed, ...changes });
    type(next);
    send("searchSalesHistory", next);
  }

  function clear() {
    setClears(clears + 1);
    search(SalesHistoryFilter.everything);
    firstField.current?.focus();
  }

  return (
    <search className="list-filters line-below" onKeyDown={enterRows}>
      <div className="sheet-search">
        <TextField
          inputRef={firstField}
          placeholder="Customer or document number"
          value={typed.text}
          onChange={text => type({ ...typed, text })}
          onCommit={() => search()}
          onLeave={() => {
            if (typed.text !== filter.text) search();
          }}
        />
        <Button onClick={() => search()}>Search</Button>
      </div>
      <Dropdown
        title="Kind"
        value={typed.kind ?? ""}
        options={KINDS}
        onChange={kind => search({ kind: kind || null })}
      />
      <span className="button-row" key={`from ${clears}`}>
        From{" "}
        <DateField side="last" label="From" value={typed.from} latest={typed.to} onChange={from => search({ from })} />
      </span>
      <span className="button-row" key={`to ${clears}`}>
        To <DateField side="last" label="To" value={typed.to} earliest={typed.from} onChange={to => search({ to })} />
      </span>
      {isFiltered && (
        <Button kind="plain" onClick={clear}>
          Clear
        </Button>
      )}
    </search>
  );
}
