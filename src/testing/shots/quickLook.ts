import { panelState } from "../../app/panel/panelState";
import type { PanelState } from "../../core/panel/panelView";
import { toEnd } from "../pages/records/recordShots";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";
import { BUILD, composing } from "../states/panelStates";
import { stockedQuote } from "../states/quickLookStates";
import { quoting, shown } from "../states/quoteStates";

async function lookingAt(place: number): Promise<PanelState> {
  const at = await quoting(["B30_WS", "B30-2DR-FE-SC-FINISHED-LEFT-PLYWOOD_WSx"], "Olivia");
  at.send.quickLook(at.pane.lines[place]?.itemID, true);
  return shown(at);
}

const kit = () => composing(app => app.quickLook.open("102", true));
const lines = async () => panelState(await stockedQuote(), ...BUILD);

export const SHOTS: readonly Shot[] = [
  { name: "quick-look", state: () => lookingAt(0), viewport: NORMAL },
  { name: "quick-look-long-small", state: () => lookingAt(1), viewport: SMALLEST },
  { name: "quick-look-kit", state: kit, viewport: NORMAL },
  { name: "quick-look-large-text-small", state: () => ({ ...kit(), ...LARGE_TEXT }), viewport: SMALLEST },
  { name: "quick-look-document-lines", state: lines, viewport: NORMAL, prepare: toEnd },
  { name: "quick-look-document-lines-small", state: lines, viewport: SMALLEST, prepare: toEnd },
];
