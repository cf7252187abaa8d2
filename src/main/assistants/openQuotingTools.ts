import { statSync } from "node:fs";
import { demoQuotingCatalog, savedQuotingCatalog } from "../../app/assistants/quotingCatalog";
import type { Files } from "../../app/storage/files";
import { FileStorage } from "../../app/storage/persistence";
import { QuotingTools } from "../../core/assistants/quotingTools";
import { nodeFiles } from "../storage/nodeFiles";
import { sendHandOff } from "./handOff/sendHandOff";

/** Nothing else has to go on while the catalog is read, so it is read in one piece, and again if another program holds it. */
const files: Files = { ...nodeFiles, readLarge: async path => nodeFiles.read(path) };

/** The tools over the app's data folder, or over the demo's items. */
export function openQuotingTools(dataFolder: string, isDemo: boolean): QuotingTools {
  const storage = new FileStorage(dataFolder, files);
  const catalog = isDemo ? demoQuotingCatalog() : savedQuotingCatalog(storage, stateOf);
  return new QuotingTools(catalog, request => sendHandOff(request, dataFolder));
}

/** The app moves a new file into the place of the old one. */
function stateOf(path: string): string {
  const state = statSync(path, { bigint: true, throwIfNoEntry: false });
  return state ? `${state.ino} ${state.mtimeNs} ${state.size}` : "";
}
