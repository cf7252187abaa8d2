import { readdir } from "node:fs/promises";
import { join } from "node:path";
import type { FileStorage } from "../../app/storage/persistence";

/** The folder in the data folder in which the desktop system keeps files of its own, temporary ones too. */
export const DESKTOP_FOLDER = "Shell";

/** Removes what killed writes have left, while the app goes on. What can't be had now is left to the next start. */
export async function sweepLeftovers(storage: FileStorage, folder = ""): Promise<void> {
  const entries = await readdir(storage.path(folder), { withFileTypes: true }).catch(() => []);
  for (const entry of entries) {
    const name = join(folder, entry.name);
    if (entry.isDirectory() && name !== DESKTOP_FOLDER) await sweepLeftovers(storage, name);
    else if (entry.isFile() && storage.isLeftover(name)) storage.tryRemove(name);
  }
}
