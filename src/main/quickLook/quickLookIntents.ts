/*
 * Connects Quick Look and the context menu of a quote line to the app model. For the menu, the
 * item is looked up by ID, `lineItemMenu` builds the entries, and `windows` shows them. The
 * entries run later, when the user picks one, and call the same model methods as the other intents
 * or their neighbours.
 */
import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { InventoryItem } from "../../core/catalog/inventoryItem";
import type { QuickLookIntents } from "../../core/quickLook/quickLookView";
import { withText } from "../bridge/arguments";
import type { MenuItem } from "../desktop/desktop";
import type { PanelActions } from "../shell/appWindows";

export function quickLookIntents(app: AppModel, windows: PanelActions): IntentTable<QuickLookIntents> {
  const { catalog, quickLook, lineItems } = app;
  return {
    // `canOpen` counts only if it is exactly `true`; any other value opens Quick Look with false.
    quickLook: (id, canOpen) => {
      if (typeof id === "string") quickLook.open(id, canOpen === true);
    },
    closeQuickLook: () => quickLook.close(),
    openItem: withText(id => lineItems.openItemByID(id)),
    openItemInZoho: withText(id => lineItems.openItemInZoho(id)),
    showLineItemMenu: (id, canOpen) => {
      // Becomes false if the ID isn't text, and then no menu is shown, just as when the catalog
      // has no item for it.
      const item = typeof id === "string" && catalog.lineItemFor(id, "");
      if (item) windows.showPanelMenu(lineItemMenu(app, item, canOpen === true));
    },
  };
}

/**
 * Context menu for the item of a line. Its actions find the item by ID, because a sync may replace the item while the
 * menu is open.
 */
function lineItemMenu(app: AppModel, { id, sku }: InventoryItem, canOpen: boolean): readonly MenuItem[] {
  // An item without a SKU keeps a disabled "Copy SKU", whereas entries that don't apply to the
  // line or to the demo are left out.
  const { quickLook, lineItems, connection } = app;
  return [
    { title: "Quick Look", run: () => quickLook.open(id, canOpen) },
    ...(canOpen ? [{ title: "Open in Items", run: () => lineItems.openItemByID(id) }] : []),
    "separator",
    { title: "Copy SKU", isEnabled: sku !== "", run: () => lineItems.copyItemSKU(id) },
    ...(connection.isDemo ? [] : [{ title: "Open in Zoho", run: () => lineItems.openItemInZoho(id) }]),
  ];
}
