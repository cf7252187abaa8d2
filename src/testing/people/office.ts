import type { AppModel } from "../../app/appModel";
import type { Files } from "../../app/storage/files";
import type { SearchMode } from "../../core/panel/searchMode";
import { nextTurn } from "../computer/timers";
import { MemoryService } from "../service/memoryService";
import { connectionWith } from "../service/plandrel";
import type { ZohoRecords } from "../service/zoho/zoho";
import { signedInFiles, signedInModel } from "./signedIn";

/** The open panel of somebody who is signed in to these records. Zoho denies the paths that `denied` has by then. */
export function officeModel(zoho: ZohoRecords, denied: readonly string[] = [], files?: Files): AppModel {
  return officeModelAt(new MemoryService(zoho, denied), files);
}

/** The same at a service that the test holds: to see what it was asked, or to let a request go wrong. */
export function officeModelAt({ transport }: MemoryService, files = signedInFiles(connectionWith())): AppModel {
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

/** Done when the editor neither reads nor saves. */
export async function editorAtRest(editor: { readonly isLoading: boolean; readonly isSaving: boolean }): Promise<void> {
  do await nextTurn();
  while (editor.isLoading || editor.isSaving);
  await nextTurn();
}

export async function atRest(app: AppModel): Promise<void> {
  const { records } = app.search;
  while (records.isSyncing || records.isRefreshing) await nextTurn();
}
