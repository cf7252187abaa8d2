import { join } from "node:path";
import { AppStorageIdentity } from "../../core/storage/appStorageIdentity";

/** Folder for the app's files. A separate folder is used during development with a local copy of the company's service. */
export function dataFolderOf(preview: string | null, service: string | null, applicationData: string | null): string {
  const userFolder = process.env.LOCALAPPDATA || applicationData;
  if (!userFolder) throw new Error("This system names no folder for application data.");
  const folder = AppStorageIdentity.directory(preview);
  return join(userFolder, service ? `${folder}-Service` : folder);
}
