import { NO_PAYMENTS } from "../../core/plandrel/sentences";
import { composing, crowdedPanel, itemsShowing, longToast, panelShowing, undoOffered } from "../pages/panelStates";
import { LARGE_TEXT, NORMAL, type Shot, SMALLEST } from "../shot";

const TOAST = { ...panelShowing().footer, toast: "SKU copied" };
const SIGNED_OUT = { banners: [{ text: NO_PAYMENTS, symbol: "exclamationmark.triangle" }] } as const;
const PINNED = { panelPinned: true, footer: { ...TOAST, toast: "Pinned: the panel stays up when you click away" } };

export const SHOTS: readonly Shot[] = [
  { name: "panel", state: panelShowing(), viewport: NORMAL },
  { name: "panel-small", state: panelShowing(), viewport: SMALLEST },
  { name: "panel-signed-out-small", state: panelShowing(SIGNED_OUT), viewport: SMALLEST },
  { name: "panel-toast", state: panelShowing({ query: "b30", footer: TOAST }), viewport: NORMAL },
  { name: "panel-crowded", state: crowdedPanel, viewport: NORMAL },
  { name: "panel-crowded-small", state: crowdedPanel, viewport: SMALLEST },
  { name: "panel-composing", state: composing(), viewport: NORMAL },
  { name: "panel-composing-large-text", state: { ...composing(), ...LARGE_TEXT }, viewport: SMALLEST },
  { name: "panel-undo-small", state: undoOffered, viewport: SMALLEST },
  { name: "panel-long-toast-small", state: longToast, viewport: SMALLEST },
  { name: "items-pinned", state: itemsShowing("B30_WSx", { panel: PINNED }), viewport: SMALLEST },
];
