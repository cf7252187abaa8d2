import { statSync } from "node:fs";
import { demoQuotingCatalog, savedQuotingCatalog } from "../../app/assistants/quotingCatalog";
import type { Files } from "../../app/storage/files";
import { FileStorage } from "../../app/storage/persistence";
import { QuotingTools } from "../../core/assistants/quotingTools";
import { nodeFiles } from "../storage/nodeFiles";
import { sendHandOff } from "./handOff/sendHandOff";

/** Reads large files synchronously, because this process has nothing else to do. This also waits for locked files. */
const files: Files = { ...nodeFiles, readLarge: async path => nodeFiles.read(path) };

/** Creates the tools with which AI assistants prepare quotes. They use the catalog saved in `dataFolder`, or demo items. */
export function openQuotingTools(dataFolder: string, isDemo: boolean): QuotingTools {
  const storage = new FileStorage(dataFolder, files);
  const catalog = isDemo ? demoQuotingCatalog() : savedQuotingCatalog(storage, stateOf);
  return new QuotingTools(catalog, request => sendHandOff(request, dataFolder));
}

/** Returns a text that is different each time the app has replaced the file. */
function stateOf(path: string): string {
  const state = statSync(path, { bigint: true, throwIfNoEntry: false });
  return state ? `${state.ino} ${state.mtimeNs} ${state.size}` : "";
}
