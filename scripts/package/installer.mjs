import { createRequire } from "node:module";
import { join } from "node:path";
import { root } from "../folders.mjs";
import { stop } from "../prepare.mjs";
import { source } from "./source.mjs";

/** Loads a module from the packages that make the installer. */
export const packager = createRequire(import.meta.url);

/**
 * Settings for electron-builder, which makes the installer. `output` is the target folder.
 * @param {string} output
 * @param {import("./release.mjs").Release} release
 * @param {{ productName: string, quorvel: { bundleID: string } }} description
 */
export async function installerConfiguration(output, { version, build, revision, preview }, description) {
  const { AppStorageIdentity } = await source("core/storage/appStorageIdentity.ts");
  const { installerName } = await source("core/updates/updateFeed.ts");
  const file = installerName(version, build, revision).replace("QuorvelTessan", AppStorageIdentity.directory(preview));
  return {
    appId: description.quorvel.bundleID,
    productName: description.productName,
    electronVersion: packager("electron/package.json").version,
    directories: { output, buildResources: join(root, "scripts", "package") },
    files: ["**/*"],
    npmRebuild: false, // No package has to be rebuilt, and rebuilding needs Node.js 22.
    publish: null,
    electronFuses: {
      runAsNode: true, // The quoting server is this program, run as Node.js.
      enableNodeOptionsEnvironmentVariable: false,
      enableNodeCliInspectArguments: false,
      enableEmbeddedAsarIntegrityValidation: true,
      onlyLoadAppFromAsar: true,
    },
    win: { target: [{ target: "nsis", arch: ["x64"] }], icon: join(root, "assets", "app.ico") },
    nsis: {
      artifactName: file,
      oneClick: true,
      perMachine: false,
      packElevateHelper: false,
      differentialPackage: false,
    },
  };
}

/** @param {Awaited<ReturnType<typeof installerConfiguration>>} configuration */
export async function checkConfiguration(configuration) {
  const { validateConfiguration } = packager("app-builder-lib/out/util/config/config");
  const { DebugLogger } = packager("builder-util");
  try {
    await validateConfiguration(configuration, new DebugLogger(false));
  } catch (error) {
    stop(error instanceof Error ? error.message : String(error));
  }
}

/**
 * Returns the path of the installer.
 * @param {string} appFolder
 * @param {Awaited<ReturnType<typeof installerConfiguration>>} config
 */
export async function makeInstaller(appFolder, config) {
  const { build, Platform } = packager("electron-builder");
  try {
    await build({ projectDir: appFolder, targets: Platform.WINDOWS.createTarget(), config, publish: "never" });
  } catch (error) {
    const reason = error instanceof Error ? error.message : error;
    stop(`The installer could not be made: ${reason}\nIt takes Electron's program and NSIS from GitHub.`);
  }
  return join(config.directories.output, config.nsis.artifactName);
}
