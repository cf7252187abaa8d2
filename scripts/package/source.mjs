import { join } from "node:path";
import { root } from "../folders.mjs";

/**
 * Loads a module of the app, for values that the installer and the app must share.
 * @param {string} file
 */
export async function source(file) {
  const { runnerImport } = await import("vite");
  const { module } = await runnerImport(join(root, "src", file), { root, configFile: false, logLevel: "warn" });
  return module;
}
