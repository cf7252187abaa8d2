import type { SyncSettings } from "../../core/settings/settingsView";
import { Button, Spinner } from "../controls/controls";
import { Problem } from "./group";
import { send } from "./send";

export function SyncRows({ sync }: { readonly sync: SyncSettings }) {
  const { catalogSummary, catalogSyncing, catalogNotice, customerSummary, customersSyncing, customersNotice } = sync;
  return (
    <div className="sync-rows line-above">
      <p className="setting">
        Catalog
        <span>{catalogSummary}</span>
      </p>
      <p className="setting">
        Customers
        <span>{customerSummary}</span>
      </p>
      <div className="button-row">
        <Button disabled={sync.syncCatalogDisabled} onClick={() => send("syncCatalog")}>
          Sync catalog
        </Button>
        <Button disabled={sync.syncModeDisabled} onClick={() => send("syncActiveMode")}>
          Sync this mode
        </Button>
        <span className="caption at-end">
          {catalogSyncing && <Syncing text="Syncing catalog…" />}{" "}
          {customersSyncing && <Syncing text="Syncing customers…" />}
        </span>
      </div>
      <p hidden data-news>
        {sync.catalogNews}
      </p>
      <p hidden data-news>
        {sync.customersNews}
      </p>
      {catalogNotice && <Problem text={catalogNotice} />}
      {customersNotice && customersNotice !== catalogNotice && <Problem text={customersNotice} />}
    </div>
  );
}

function Syncing({ text }: { readonly text: string }) {
  return (
    <>
      <Spinner mini title={text} /> {text}
    </>
  );
}
