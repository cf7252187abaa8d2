import type { FieldReport } from "../../core/bridge/fieldReport";
import { chord } from "../bridge/keys";
import type { KeyPress } from "../desktop/desktop";
import type { PanelWindow } from "./panelWindow";

/** Runs the panel's own keys. True keeps the key from the page; an open sheet has all keys to itself. */
export function panelKey(key: KeyPress, focus: FieldReport, panel: Pick<PanelWindow, "hide">): boolean {
  if (focus.modal) return false;
  switch (chord(key)) {
    case "Escape":
      panel.hide();
      return true;
    default:
      return false;
  }
}
