import { randomUUID } from "node:crypto";
import { readdir, rm, stat } from "node:fs/promises";
import { join } from "node:path";
import type { FileStorage } from "../../app/storage/persistence";

/** Folder for the desktop system's own files, such as Electron's cache. `sweepLeftovers` must not delete anything in it. */
export const DESKTOP_FOLDER = "Shell";

/** Deletes unfinished files of interrupted writes, without blocking the app. Locked files stay until the next start. */
export async function sweepLeftovers(storage: FileStorage, folder = ""): Promise<void> {
  const entries = await readdir(storage.path(folder), { withFileTypes: true }).catch(() => []);
  for (const entry of entries) {
    const name = join(folder, entry.name);
    if (entry.isDirectory() && name !== DESKTOP_FOLDER) await sweepLeftovers(storage, name);
    else if (entry.isFile() && storage.isLeftover(name)) storage.tryRemove(name);
  }
}

/**
 * Names of the app's temporary folders. Each contains the name of the data folder, because another build of the app may
 * run at the same time.
 */
export const TemporaryFolder = {
  pictures: (app: string): string => `${app}-Pictures-${randomUUID()}`,

  /** Start of the name of a temporary folder for printing. The system adds six letters or digits. */
  print: (app: string): string => `tessan-print-${app}-`,

  isOf(app: string, name: string): boolean {
    const [print, pictures] = [TemporaryFolder.print(app), `${app}-Pictures-`];
    return name.startsWith(pictures)
      ? /^[\da-f-]{36}$/.test(name.slice(pictures.length))
      : name.startsWith(print) && /^[a-z\d]{6}$/i.test(name.slice(print.length));
  },
};

/**
 * Deletes temporary pictures and prints that remain after a crash of the app. Folders created since the app's start
 * stay.
 */
export async function sweepTemporary(root: string, app: string, startedAt = performance.timeOrigin): Promise<void> {
  const names = await readdir(root).catch(() => []);
  for (const name of names.filter(each => TemporaryFolder.isOf(app, each))) {
    const folder = join(root, name);
    try {
      if ((await stat(folder)).mtimeMs < startedAt) await rm(folder, { recursive: true, force: true });
    } catch {
      // Another program still has the folder open. The next start tries again.
    }
  }
}
