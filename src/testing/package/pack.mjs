import { copyFileSync, mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { makeAppFolder } from "../../../scripts/package/appFolder.mjs";
import {
  checkConfiguration,
  installerConfiguration,
  makeInstaller,
  packager,
} from "../../../scripts/package/installer.mjs";
import { INSTALLER_TOOLS } from "../../../scripts/package/tools.mjs";
import { electronProgram, emptyLibrary } from "./windowsFiles.mjs";

// Makes an installer like `npm run package`, but without downloading Electron, NSIS and 7-Zip.

/** Functions of NSIS plugins that the installer's script calls. Empty libraries replace the plugins here. */
const PLUGINS = {
  Nsis7z: ["Extract"],
  SpiderBanner: ["Show"],
  StdUtils: ["ExecShellAsUser", "GetAllParameters", "GetParentPath", "TestParameter"],
  WinShell: ["SetLnkAUMI", "UninstAppUserModelId", "UninstShortcut"],
};

const [, , folder = "", asked = ""] = process.argv;
const release = JSON.parse(asked);

const electronDist = join(folder, "electron");
mkdirSync(electronDist);
writeFileSync(join(electronDist, "electron.exe"), electronProgram());

const plugins = join(folder, "nsis", "plugins", "x86-unicode");
mkdirSync(plugins, { recursive: true });
for (const [name, functions] of Object.entries(PLUGINS)) {
  writeFileSync(join(plugins, `${name}.dll`), await emptyLibrary(functions));
}
process.env.ELECTRON_BUILDER_NSIS_RESOURCES_DIR = join(folder, "nsis");
process.env.ELECTRON_BUILDER_NSIS_DIR = join(INSTALLER_TOOLS.nsis, "..");
process.env.ELECTRON_BUILDER_7ZIP_PATH = INSTALLER_TOOLS["7zip"];

// A first installer would write the uninstaller, but runs only on Windows. Its copy serves as the uninstaller here.
packager("app-builder-lib/out/vm/WineVm").WineVmManager.prototype.exec = async (/** @type {string} */ installer) =>
  copyFileSync(installer, installer.replace(/exe$/, "__uninstaller.exe"));

const app = join(folder, "app");
const description = await makeAppFolder(app, release);
const configuration = await installerConfiguration(join(folder, "installer"), release, description);
await checkConfiguration(configuration);
await makeInstaller(app, { ...configuration, electronDist });
