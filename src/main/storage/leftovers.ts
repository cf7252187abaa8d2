import { randomUUID } from "node:crypto";
import { readdir, rm, stat } from "node:fs/promises";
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

/**
 * The app's folders among the system's temporary files. Each has the name of the data folder in its own, since another
 * build of the app may run beside this one.
 */
export const TemporaryFolder = {
  pictures: (app: string): string => `${app}-Pictures-${randomUUID()}`,

  /** The system adds six letters or digits. */
  print: (app: string): string => `tessan-print-${app}-`,

  isOf(app: string, name: string): boolean {
    const [print, pictures] = [TemporaryFolder.print(app), `${app}-Pictures-`];
    return name.startsWith(pictures)
      ? /^[\da-f-]{36}$/.test(name.slice(pictures.length))
      : name.startsWith(print) && /^[a-z\d]{6}$/i.test(name.slice(print.length));
  },
};

/** Removes the pictures and prints that a killed app has left, and none of this run. */
export async function sweepTemporary(root: string, app: string, startedAt = performance.timeOrigin): Promise<void> {
  const names = await readdir(root).catch(() => []);
  for (const name of names.filter(each => TemporaryFolder.isOf(app, each))) {
    const folder = join(root, name);
    try {
      if ((await stat(folder)).mtimeMs < startedAt) await rm(folder, { recursive: true, force: true });
    } catch {
      // Another program still reads it. The next start tries again.
    }
  }
}
