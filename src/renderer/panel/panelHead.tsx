import { useLayoutEffect, useRef } from "react";
import type { PanelState } from "../../core/panel/panelView";
import { Button, IconButton, Spinner } from "../controls/controls";
import { reportFocus } from "../controls/focus";
import { Icon } from "../controls/icons";
import { KeyHint } from "../controls/keys";
import { optionID } from "../controls/lists";
import { useEditable } from "../controls/useEditable";
import { PinButton } from "./pinButton";
import { send } from "./send";

export function PanelHead({ state }: { readonly state: PanelState }) {
  const { organizationName, buildLabel } = state;
  return (
    <header className="panel-head line-below">
      <Icon name="magnifyingglass" size={22} class="panel-badge" />
      <h1 className="brand">
        <b>QUORVEL TESSAN</b>
        {organizationName && <span title={organizationName}> · {organizationName}</span>}
      </h1>
      <SearchField key={state.searchMode} state={state} />
      <div className="panel-tools">
        {state.activeSyncing && <Spinner title="Updating search directory" />}
        <PinButton isPinned={state.panelPinned} />
        <IconButton
          symbol="gearshape"
          title="Settings · Ctrl+,"
          label="Open settings"
          onClick={() => send("showSettings")}
        />
        <Button kind="plain" small label="Close search" title="Close search" onClick={() => send("hideSearch")}>
          <KeyHint keys="esc" />
        </Button>
      </div>
      <span
        className="build-label"
        role="note"
        aria-label={`Version ${buildLabel}`}
        title={`Quorvel Tessan ${buildLabel}`}
      >
        {buildLabel}
      </span>
    </header>
  );
}

/** A new one for each search mode, so that undo never brings back the text of another. */
function SearchField({ state }: { readonly state: PanelState }) {
  const { query, placeholder, searchLabel, focusRequest, items } = state;
  const selected = items?.rows.find(row => row.selected);
  const field = useRef<HTMLInputElement>(null);
  const isElsewhere = useRef(true);
  const [text, edit] = useEditable(query, typed => send("setQuery", typed));

  // Whoever comes back, from another field or another program, types over what is there.
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new request counts, whatever its number
  useLayoutEffect(() => {
    field.current?.focus();
    if (isElsewhere.current) field.current?.select();
    isElsewhere.current = false;
    reportFocus();
  }, [focusRequest]);

  return (
    <input
      ref={field}
      className="search-field"
      value={text}
      placeholder={placeholder}
      aria-label={searchLabel}
      aria-activedescendant={selected && optionID(selected.id)}
      autoComplete="off"
      spellCheck={false}
      onChange={event => {
        isElsewhere.current = false;
        edit(event.currentTarget.value);
      }}
      onBlur={({ currentTarget }) => {
        isElsewhere.current = true;
        // Already now: the first letter after the return may be here before the request.
        currentTarget.setSelectionRange(0, currentTarget.value.length);
      }}
      onPointerDown={() => {
        isElsewhere.current = false;
      }}
    />
  );
}
