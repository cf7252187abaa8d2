import { join } from "node:path";
import { root } from "../folders.mjs";

/**
 * A module of the app, for what an installer and the app have to agree on.
 * @param {string} file
 */
export async function source(file) {
  const { runnerImport } = await import("vite");
  const { module } = await runnerImport(join(root, "src", file), { root, configFile: false, logLevel: "warn" });
  return module;
}
