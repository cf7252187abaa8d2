/*
 * Passes a path through the caller's check before a read, replacement, rename or removal reaches
 * the wrapped files; the remaining operations go through unchecked.
 */
import { type Files, HeldFile } from "../../app/storage/files";

/** Simulates files that another program has locked: reading and changing them throws. */
export function heldFiles(files: Files, isHeld: (path: string) => boolean): Files {
  const free = (path: string) => {
    if (isHeld(path)) throw new HeldFile(`${path} is held`);
    return path;
  };
  return {
    ...files,
    read: path => files.read(free(path)),
    replace: (path, bytes, options) => files.replace(free(path), bytes, options),
    // Being async, it rejects instead of throwing at the call.
    readLarge: async path => files.readLarge(free(path)),
    rename: (path, to) => files.rename(free(path), free(to)),
    remove: path => files.remove(free(path)),
  };
}
