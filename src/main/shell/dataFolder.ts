import { join } from "node:path";
import { AppStorageIdentity } from "../../core/storage/appStorageIdentity";

/** Where the app keeps its files. One that uses a stand-in for the service has a folder of its own. */
export function dataFolderOf(preview: string | null, service: string | null, applicationData: string | null): string {
  const userFolder = process.env.LOCALAPPDATA || applicationData;
  if (!userFolder) throw new Error("This system names no folder for application data.");
  const folder = AppStorageIdentity.directory(preview);
  return join(userFolder, service ? `${folder}-Service` : folder);
}
