import { join } from "node:path";
import { AppStorageIdentity } from "../../core/storage/appStorageIdentity";
import type { Desktop } from "../desktop/desktop";
import { readIdentity } from "./identity";
import { Shell } from "./shell";

/** Starts the app, or hands this start to the one that runs. */
export async function launch(desktop: Desktop): Promise<void> {
  const identity = readIdentity(desktop.appFolder, desktop.isPackaged);
  const userFolder = process.env.LOCALAPPDATA || desktop.folder("applicationData");
  if (!userFolder) throw new Error("This system names no folder for application data.");
  const dataFolder = join(userFolder, AppStorageIdentity.directory(identity.preview));
  const shell = new Shell(desktop, identity, dataFolder);
  const description = { name: identity.productName, id: identity.bundleID, folder: join(dataFolder, "Shell") };
  if (await desktop.begin(description, shell)) shell.start();
}
