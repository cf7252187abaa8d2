/*
 * Puts the import form and the buttons for new themes above the gallery. Whether the form is open
 * is known only here; the themes and the limit on adding more come from the main process.
 */
import { useState } from "react";
import type { AppearanceState } from "../../core/appearance/appearanceView";
import { Button } from "../controls/controls";
import { Gallery } from "./gallery";
import { ImportBox } from "./importBox";
import { send } from "./send";
import { TabPage } from "./tabPage";

export function ThemesTab({ state }: { readonly state: AppearanceState }) {
  const { canAddTheme, themeCount } = state;
  // The form is removed when this is false, so reopening it starts with an empty text box. The
  // Import button toggles it, and the form closes itself through `onClose`.
  const [isImporting, setImporting] = useState(false);
  return (
    <TabPage class="themes">
      <div className="themes-head">
        <p>Choose a theme for every window. Each has a light and a dark look; Auto & access sets which one shows.</p>
        <div className="button-row">
          <Button expanded={isImporting} onClick={() => setImporting(!isImporting)}>
            Import…
          </Button>
          <Button
            kind="primary"
            disabled={!canAddTheme}
            title={canAddTheme ? "" : themeCount}
            onClick={() => send("newTheme")}
          >
            New theme…
          </Button>
        </div>
      </div>
      {isImporting && <ImportBox onClose={() => setImporting(false)} />}
      <Gallery state={state} />
    </TabPage>
  );
}
