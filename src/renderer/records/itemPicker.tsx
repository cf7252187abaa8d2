import { type KeyboardEvent, useLayoutEffect, useRef } from "react";
import type { RecordPicker } from "../../core/records/documents/recordEditView";
import { trim } from "../../core/values/text";
import { Amount, Button } from "../controls/controls";
import { TextField } from "../controls/fields";
import { Icon } from "../controls/icons";
import { ignoreSecondClick } from "../controls/lists";
import { send } from "../panel/send";
import { moveInList } from "../replace/replaceKeys";

/** Item search, shown at the line that gets the item. Enter picks the first result, unless the search field is empty. */
export function ItemPicker({ picker }: { readonly picker: RecordPicker }) {
  const { label, query, results, first, empty, note } = picker;
  const box = useRef<HTMLElement>(null);
  const search = useRef<HTMLInputElement>(null);

  useLayoutEffect(() => {
    search.current?.focus();
    box.current?.scrollIntoView({ block: "nearest" });
  }, []);

  function takeKey(event: KeyboardEvent) {
    const { key, ctrlKey } = event;
    if (key === "Enter" && !ctrlKey) {
      // The app picks the first result, because the list on screen may lag behind the typed text.
      if (trim(search.current?.value ?? "") !== "") send("pickRecordItem", null);
    } else if (key === "ArrowDown") box.current?.querySelector<HTMLElement>("li > button")?.focus();
    else return;
    event.preventDefault();
  }

  return (
    <search ref={box} className="item-picker" aria-label={label}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the keys are those of the search in it */}
      <div className="item-picker-search" onKeyDown={takeKey}>
        <Icon name="magnifyingglass" size={14} />
        <TextField
          inputRef={search}
          label="Search items"
          placeholder="Search the catalog by SKU or name"
          value={query}
          onChange={text => send("setRecordPickerQuery", text)}
        />
        <Button
          kind="plain"
          small
          title="Cancel · Esc"
          label="Cancel the choice"
          onClick={() => send("closeRecordPicker")}
        >
          Cancel
        </Button>
      </div>
      {empty && (
        <p className="caption" data-news="found" data-turn={query}>
          {empty}
        </p>
      )}
      {note && (
        <p className="caption" data-news>
          {note}
        </p>
      )}
      <p hidden data-news>
        {first}
      </p>
      <ul
        aria-label="Items"
        className="scroller"
        onKeyDown={event => moveInList(event, search.current)}
        onClickCapture={ignoreSecondClick}
      >
        {results.map(({ id, sku, name, rate }, place) => (
          <li key={id}>
            <Button
              kind="plain"
              tabIndex={place === 0 ? 0 : -1}
              label={`${sku}, ${name}, ${rate}`}
              onClick={() => send("pickRecordItem", id)}
            >
              <code>{sku}</code>
              <span className="caption" title={name}>
                {name}
              </span>
              <span className="figure">
                <Amount text={rate} />
              </span>
            </Button>
          </li>
        ))}
      </ul>
    </search>
  );
}
