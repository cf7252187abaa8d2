import { crowdedPanel, itemsShowing, panelShowing } from "../pages/panelStates";
import { NORMAL, type Shot, SMALLEST } from "../shot";

const TOAST = { toast: "SKU copied", hints: [], right: "Tessan · Zoho Inventory" };
const PINNED = { panelPinned: true, footer: { ...TOAST, toast: "Pinned: the panel stays up when you click away" } };

export const SHOTS: readonly Shot[] = [
  { name: "panel", state: panelShowing(), viewport: NORMAL },
  { name: "panel-small", state: panelShowing(), viewport: SMALLEST },
  { name: "panel-toast", state: panelShowing({ query: "b30", footer: TOAST }), viewport: NORMAL },
  { name: "panel-crowded", state: crowdedPanel, viewport: NORMAL },
  { name: "panel-crowded-small", state: crowdedPanel, viewport: SMALLEST },
  { name: "items-pinned", state: itemsShowing("B30_WSx", { panel: PINNED }), viewport: SMALLEST },
];
