import type { AppModel } from "../../app/appModel";
import type { Files } from "../../app/storage/files";
import type { SearchMode } from "../../core/panel/searchMode";
import { nextTurn } from "../computer/timers";
import { MemoryService } from "../service/memoryService";
import { connectionWith } from "../service/plandrel";
import type { ZohoRecords } from "../service/zoho/zoho";
import { signedInFiles, signedInModel } from "./signedIn";

/**
 * Opens the panel for a signed-in user with these records. Zoho denies access to the paths in `denied`, which the test
 * may change later.
 */
export function officeModel(zoho: ZohoRecords, denied: readonly string[] = [], files?: Files): AppModel {
  return officeModelAt(new MemoryService(zoho, denied), files);
}

/** Opens the panel for a signed-in user. The test keeps the service, to check requests or make them fail. */
export function officeModelAt({ transport }: MemoryService, files = signedInFiles(connectionWith())): AppModel {
  const app = signedInModel(files, { transport });
  app.shown();
  return app;
}

/** Syncs a search mode, searches in it, and waits until the found record is loaded. */
export async function lookUp(app: AppModel, mode: SearchMode, text = ""): Promise<AppModel> {
  app.search.search(text, mode);
  app.search.records.sync();
  await atRest(app);
  return app;
}

/** Waits until the editor is neither loading nor saving. */
export async function editorAtRest(editor: { readonly isLoading: boolean; readonly isSaving: boolean }): Promise<void> {
  do await nextTurn();
  while (editor.isLoading || editor.isSaving);
  await nextTurn();
}

export async function atRest(app: AppModel): Promise<void> {
  const { records } = app.search;
  while (records.isSyncing || records.isRefreshing) await nextTurn();
}
