import { buildingCatalog, type Catalog } from "../../core/catalog/catalog";
import { readCatalog } from "../../core/catalog/catalogReads";
import { checkCancellation } from "../../core/http/http";
import type { Steps } from "../../core/http/steps";
import { inTurns } from "../http/inTurns";
import { clock } from "../http/runtime";
import type { ConnectionModel, ZohoAccess } from "../plandrel/connectionModel";
import type { PreferencesModel } from "../storage/preferencesModel";
import { ListSync } from "../zoho/listSync";
import type { CatalogModel } from "./catalogModel";
import type { CatalogStore } from "./catalogStore";

/** Brings the catalog: from this computer at the start, from Zoho when it is old or somebody asks. */
export class CatalogSync extends ListSync {
  constructor(
    private readonly catalog: CatalogModel,
    readonly store: CatalogStore,
    connection: ConnectionModel,
    private readonly preferences: PreferencesModel,
    notify: () => void,
  ) {
    super(connection, notify);
  }

  /** The sync under way has asked for what was chosen before, so nothing changes while it runs. */
  setIncludeComposite(includeComposite: boolean): void {
    if (this.isSyncing) return;
    this.preferences.change({ includeComposite });
    this.sync();
  }

  protected async load({ organizationID, region }: ZohoAccess, signal: AbortSignal): Promise<void> {
    const saved = await this.store.load(organizationID, region, signal);
    if (!saved) return;
    const catalog = await inTurns(this.readyToSearch(buildingCatalog(saved.items, saved)), signal);
    checkCancellation(signal);
    this.lastSync = saved.syncedAt;
    this.catalog.replace(catalog);
  }

  protected async read({ client, organizationID, region }: ZohoAccess, signal: AbortSignal): Promise<void> {
    const includesComposite = this.preferences.current.includeComposite;
    const items = await readCatalog({ client, organizationID, signal, now: clock.now }, includesComposite);
    const building = buildingCatalog(items, { before: this.catalog.current });
    const catalog = await inTurns(this.readyToSearch(building), signal);
    checkCancellation(signal);
    const syncedAt = clock.now();
    this.stopLoading();
    this.lastSync = syncedAt;
    this.catalog.replace(catalog);
    this.notify();
    const { searchOrder } = catalog.index;
    await this.store.save({ organizationID, region, items, searchOrder, syncedAt, includesComposite }, signal);
  }

  private *readyToSearch(building: Steps<Catalog>): Steps<Catalog> {
    const catalog = yield* building;
    const { catalogAssembly, catalogCategory } = this.preferences.current;
    yield* catalog.index.filtering(catalogAssembly, catalogCategory);
    return catalog;
  }
}
