import type { AppModel } from "../../app/appModel";
import type { FieldReport } from "../../core/bridge/fieldReport";
import { SearchMode } from "../../core/panel/searchMode";
import { chord } from "../bridge/keys";
import type { KeyPress } from "../desktop/desktop";
import type { PanelWindow } from "./panelWindow";

/** Runs the panel's own keys. True keeps the key from the page; an open sheet has all keys to itself. */
export function panelKey(
  key: KeyPress,
  focus: FieldReport,
  { search }: AppModel,
  panel: Pick<PanelWindow, "hide">,
): boolean {
  if (focus.modal) return false;
  const keys = chord(key);
  const mode = keys === `Ctrl+${key.code}` ? SearchMode.fromKeyCode(key.code) : null;
  if (mode) search.switchMode(mode);
  else if (keys === "Escape") panel.hide();
  else return false;
  return true;
}
