import type { PanelState } from "../../core/panel/panelView";
import { Button, IconButton, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { KeyHint } from "../controls/keys";
import { SearchInput } from "../controls/searchInput";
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
          symbol="questionmark.circle"
          title="Help · Ctrl+H"
          label="Open help"
          onClick={() => send("showHelp")}
        />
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

/** Search field of the current mode. Recreated for each mode, so that Ctrl+Z doesn't restore text from another mode. */
function SearchField({ state }: { readonly state: PanelState }) {
  const results = state.items ?? state.customers ?? state.documents;
  return (
    <SearchInput
      class="bare-field search-field"
      value={state.query}
      placeholder={state.placeholder}
      label={state.searchLabel}
      hasList={results?.empty === null}
      selectedID={state.selectedID ?? undefined}
      focusRequest={state.focusRequest}
      typesOn={state.typesOn}
      isCovered={state.palette !== null || state.tour !== null || state.quickLook !== null}
      onChange={text => send("setQuery", text)}
    />
  );
}
