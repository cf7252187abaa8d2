/*
 * Keeps files in a map from path to bytes, so a folder exists only as the prefix of some path.
 */
import type { Files } from "../../app/storage/files";

export function memoryFiles(files = new Map<string, Uint8Array>()): Files {
  // The slash keeps `a` from also matching `ab/c`.
  const inside = (folder: string) => [...files.keys()].filter(path => path === folder || path.startsWith(`${folder}/`));
  const move = (path: string, to: string) => {
    files.set(to, files.get(path) ?? new Uint8Array());
    files.delete(path);
  };
  return {
    join: (...parts) => parts.filter(Boolean).join("/"),
    read: path => files.get(path) ?? null,
    replace: (path, bytes) => void files.set(path, bytes),
    readLarge: async path => files.get(path) ?? null,
    async writeLarge(path, pieces) {
      const written: Uint8Array[] = [];
      for await (const piece of pieces) written.push(piece);
      files.set(path, Buffer.concat(written));
    },
    flush: () => {},
    exists: path => files.has(path),
    rename: move,
    remove: path => {
      for (const file of inside(path)) files.delete(file);
    },
    list(path) {
      // An empty path stays empty, a prefix that every file has, and so lists the root.
      const folder = path && `${path}/`;
      const inIt = [...files.keys()].filter(file => file.startsWith(folder));
      // For the folder `a`, `a/b/c` and `a/b/d` both shorten to `b`, which the set lists once.
      return [...new Set(inIt.map(file => file.slice(folder.length).replace(/\/.*/, "")))];
    },
  };
}
