import type { SyncSettings } from "../../core/settings/settingsView";
import { Button, Spinner } from "../controls/controls";
import { Problem } from "./group";
import { send } from "./send";

export function SyncRows({ sync }: { readonly sync: SyncSettings }) {
  const { catalogSummary, catalogSyncing, catalogNotice } = sync;
  return (
    <div className="sync-rows line-above">
      <p className="setting">
        Catalog
        <span>{catalogSummary}</span>
      </p>
      <div className="button-row">
        <Button disabled={sync.syncCatalogDisabled} onClick={() => send("syncCatalog")}>
          Sync catalog
        </Button>
        <Button disabled={sync.syncModeDisabled} onClick={() => send("syncActiveMode")}>
          Sync this mode
        </Button>
        {catalogSyncing && (
          <span className="caption at-end">
            <Spinner mini title="Syncing catalog" /> Syncing catalog…
          </span>
        )}
      </div>
      {catalogNotice && <Problem text={catalogNotice} />}
    </div>
  );
}
