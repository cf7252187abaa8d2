import type { QuotingCatalog } from "../../core/assistants/quotingCatalog";
import { QuotingSetup } from "../../core/assistants/quotingSetup";
import { DemoData } from "../../core/catalog/demoData";
import { itemIsActive } from "../../core/catalog/inventoryItem";
import { TessanError } from "../../core/values/errors";
import { objectValue } from "../../core/values/json";
import type { ZohoRegion } from "../../core/zoho/region";
import { CATALOG_FILE, CatalogStore } from "../catalog/catalogStore";
import { clock } from "../http/runtime";
import type { FileStorage } from "../storage/persistence";
import { PREFERENCES_FILE, Preferences } from "../storage/preferences";

const HELD = "Another program is using Tessan's settings on this PC. Try again in a moment.";

type SavedItems = Pick<QuotingCatalog, "items" | "syncedAt">;
type LoadCatalog = () => Promise<QuotingCatalog>;

/**
 * Returns a function that loads the saved catalog for AI assistants. Cached until `stateOf` shows that the file has
 * changed.
 */
export function savedQuotingCatalog(storage: FileStorage, stateOf: (path: string) => string): LoadCatalog {
  const store = new CatalogStore(storage);
  let latest: { readonly state: string; readonly saved: Promise<SavedItems | null> } | null = null;

  return async () => {
    const preferences = storage.read(PREFERENCES_FILE, objectValue);
    if (preferences.kind === "held") throw TessanError.message(HELD);
    const { organization, region } = Preferences.decode(preferences.kind === "there" ? preferences.value : {});
    if (!organization) throw TessanError.message(QuotingSetup.notConnected);
    const state = [organization.id, region, stateOf(storage.path(CATALOG_FILE))].join(" ");
    if (latest?.state !== state) latest = { state, saved: savedItems(store, organization.id, region) };
    const saved = await latest.saved;
    if (saved) return { ...saved, organization: organization.name, currencyCode: organization.currencyCode };
    latest = null; // Another program may have locked the file, so the next call retries.
    throw TessanError.message(QuotingSetup.notSynced(organization.name));
  };
}

export function demoQuotingCatalog(): LoadCatalog {
  const items = DemoData.items(clock.now());
  return async () => ({ items, syncedAt: null, organization: "Quorvel · Demo", currencyCode: "USD" });
}

async function savedItems(store: CatalogStore, organizationID: string, region: ZohoRegion): Promise<SavedItems | null> {
  const snapshot = await store.load(organizationID, region);
  // Building the search index is much faster with the items in this order.
  return snapshot && { items: snapshot.searchOrder.filter(itemIsActive), syncedAt: snapshot.syncedAt };
}
