import type { AppModel } from "../app/appModel";
import type { SearchMode } from "../core/panel/searchMode";
import { connectionWith } from "./plandrel";
import type { ZohoRecords } from "./service/zoho";
import { relayed } from "./service/zohoAnswers";
import { readZoho } from "./service/zohoRelay";
import { serviceAtHand, signedInFiles, signedInModel } from "./signedIn";

/** The open panel of somebody who is signed in to these records. Zoho denies the paths that `denied` has by then. */
export function officeModel(
  zoho: ZohoRecords,
  denied: readonly string[] = [],
  files = signedInFiles(connectionWith()),
): AppModel {
  const transport = serviceAtHand(query =>
    denied.includes(String(query.path)) ? relayed(403, { code: 57, message: "No." }) : readZoho(zoho, query),
  );
  const app = signedInModel(files, { transport });
  app.shown();
  return app;
}

/** Syncs the mode and searches in it. Done when the record that it finds has been read. */
export async function lookUp(app: AppModel, mode: SearchMode, text = ""): Promise<AppModel> {
  app.search.search(text, mode);
  app.search.records.sync();
  await atRest(app);
  return app;
}

export async function atRest(app: AppModel): Promise<void> {
  const { records } = app.search;
  while (records.isSyncing || records.isRefreshing) await new Promise(resolve => setTimeout(resolve));
}
