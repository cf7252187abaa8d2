import type { RefObject } from "react";
import type { Choice } from "../../core/controls/choice";
import { SalesHistoryFilter } from "../../core/salesHistory/salesHistoryFilter";
import { Button, Dropdown } from "../controls/controls";
import { TextField } from "../controls/fields";
import { send } from "../panel/send";
import { useUnsent } from "../panel/unsent";
import { enterRows } from "./saleRows";

type Kind = NonNullable<SalesHistoryFilter["kind"]> | "";

const KINDS: readonly Choice<Kind>[] = [
  { value: "", title: "All" },
  { value: "checkout", title: "Checkouts" },
  { value: "refund", title: "Refunds" },
  { value: "exchange", title: "Exchanges" },
];

const DAYS = [
  { name: "from", label: "From" },
  { name: "to", label: "To" },
] as const;

interface FiltersProps {
  /** That of the list. Only this changes it. */
  readonly filter: SalesHistoryFilter;
  readonly isFiltered: boolean;
  readonly firstField: RefObject<HTMLInputElement | null>;
}

export function HistoryFilters({ filter, isFiltered, firstField }: FiltersProps) {
  const [kept, type] = useUnsent<SalesHistoryFilter | null>("historyFilter", null);
  const typed = kept ?? filter;

  function search(changes: Partial<SalesHistoryFilter> = {}) {
    const next = SalesHistoryFilter.read({ ...typed, ...changes });
    type(next);
    send("searchSalesHistory", next);
  }

  function clear() {
    search(SalesHistoryFilter.everything);
    firstField.current?.focus();
  }

  const field = (name: "text" | "from" | "to") => ({
    value: typed[name],
    onChange: (text: string) => type({ ...typed, [name]: text }),
    onCommit: () => search(),
    onLeave: () => {
      if (typed[name] !== filter[name]) search();
    },
  });
  return (
    <search className="history-filters line-below" onKeyDown={enterRows}>
      <TextField {...field("text")} inputRef={firstField} placeholder="Customer or document number" />
      <Button onClick={() => search()}>Search</Button>
      <Dropdown
        title="Kind"
        value={typed.kind ?? ""}
        options={KINDS}
        onChange={kind => search({ kind: kind || null })}
      />
      {DAYS.map(({ name, label }) => (
        // biome-ignore lint/a11y/noLabelWithoutControl: the field is its control
        <label key={name}>
          {label} <TextField {...field(name)} label={label} placeholder="YYYY-MM-DD" />
        </label>
      ))}
      {isFiltered && (
        <Button kind="plain" onClick={clear}>
          Clear
        </Button>
      )}
    </search>
  );
}
