import { useLayoutEffect, useRef } from "react";
import type { PanelState } from "../../core/panel/panelView";
import { Button } from "../controls/controls";
import { useEditable } from "../controls/fields";
import { reportFocus } from "../controls/focus";
import { Icon } from "../controls/icons";
import { KeyHint } from "../controls/keys";
import { send } from "./send";

export function PanelHead({ state }: { readonly state: PanelState }) {
  const { organizationName, buildLabel } = state;
  return (
    <header className="panel-head">
      <Icon name="magnifyingglass" size={22} class="panel-badge" />
      <h1 className="brand">
        <b>QUORVEL TESSAN</b>
        {organizationName && <span title={organizationName}> · {organizationName}</span>}
      </h1>
      <SearchField key={state.searchMode} state={state} />
      <div className="panel-tools">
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
  const { query, placeholder, searchLabel, focusRequest } = state;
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
      autoComplete="off"
      spellCheck={false}
      onChange={event => {
        isElsewhere.current = false;
        edit(event.currentTarget.value);
      }}
      onBlur={() => {
        isElsewhere.current = true;
      }}
      onPointerDown={() => {
        isElsewhere.current = false;
      }}
    />
  );
}
