/*
 * Turns the command line and the package description into a running Shell. The identity and the
 * local service are determined first, because together they decide the data folder, and the Shell
 * needs all three. The desktop receives the Shell before it starts and decides whether this
 * process goes on.
 */
import { join } from "node:path";
import { QuotingSetup } from "../../core/assistants/quotingSetup";
import { MAKER } from "../../core/maker";
import { quotingHint } from "../assistants/quotingSetup";
import type { Desktop } from "../desktop/desktop";
import { filesReleased } from "../storage/heldFiles";
import { DESKTOP_FOLDER } from "../storage/leftovers";
import { dataFolderOf } from "./dataFolder";
import { readIdentity } from "./identity";
import { localService } from "./localService";
import { Shell } from "./shell";

/** Starts the app. If it already runs, only passes the command-line arguments to it. */
export async function launch(desktop: Desktop): Promise<void> {
  // Checked before the identity is read, so a process with this flag prints the hint and ends with
  // code 2 without creating a Shell.
  if (desktop.args.includes(QuotingSetup.flag)) {
    console.error(quotingHint(desktop.appFolder));
    process.exit(2);
  }
  const identity = readIdentity(desktop.appFolder, desktop.isPackaged);
  const service = localService(desktop);
  const dataFolder = dataFolderOf(identity.preview, service, desktop.folder("applicationData"));
  const shell = new Shell(desktop, identity, dataFolder, service ?? MAKER.service);
  const description = { name: identity.productName, id: identity.bundleID, folder: join(dataFolder, DESKTOP_FOLDER) };
  if (!(await desktop.begin(description, shell))) return;
  // The Shell starts only once this has resolved. If it rejects, launch() rejects too and start()
  // is never called.
  await filesReleased(dataFolder);
  shell.start();
}
