import { AppModel } from "../../app/appModel";
import { panelState } from "../../app/panel/panelState";
import type { PanelState } from "../../core/panel/panelView";

/** What the panel shows at the first start, with the test's own changes. */
export function panelShowing(changes: Partial<PanelState> = {}): PanelState {
  return { ...panelState(new AppModel(), "1.2.0", "0a1b2c3d4e5f"), ...changes };
}

/** The most that the frame has to hold: a long name, every banner at once and the quote composer's key hints. */
export const crowdedPanel = panelShowing({
  organizationName:
    "Quorvel Cabinets of Northern New England and the Maritime Provinces, Incorporated, Wholesale Division",
  banners: [
    { text: "Demo · Fictional products, customers, and documents", symbol: "theatermasks", info: true },
    { text: "Alt+Space is taken by another program. Choose other keys in Settings.", symbol: "keyboard" },
    {
      text: "The catalog could not be read because Zoho Inventory didn’t answer in time. Prices and stock are 2 days old and may have changed since. Check the connection, then press Ctrl+Shift+R to read the catalog again.",
      symbol: "exclamationmark.triangle",
    },
  ],
  footer: {
    toast: null,
    hints: [
      { keys: "↑↓", label: "Select" },
      { keys: "Alt+Enter", label: "Add item" },
      { keys: "Alt+Shift+Enter", label: "Remove one" },
      { keys: "Ctrl+Shift+C", label: "Copy text" },
      { keys: "Ctrl+Alt+C", label: "Copy link" },
      { keys: "Ctrl+Alt+P", label: "Picture" },
      { keys: "Ctrl+Enter", label: "Open in Quotes" },
    ],
    right: "Estimated total · $12,345.00",
  },
});
