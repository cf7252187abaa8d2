/** Thrown if a file exists but can't be used: another program has it open, or access is denied. */
export class HeldFile extends Error {
  readonly code = "EBUSY";
}

/** File system functions that the storage needs. */
export interface Files {
  join(...parts: readonly string[]): string;
  /** Null if the file is missing. Throws a `HeldFile` if it is locked. */
  read(path: string): Uint8Array | null;
  /**
   * Writes the whole file in one step, so that a crash never leaves half of it. Throws a `HeldFile` if the file is
   * locked.
   */
  replace(path: string, bytes: Uint8Array, options?: { readonly flush: boolean }): void;
  /** Reads a large file without blocking the app. Null if the file is missing. */
  readLarge(path: string): Promise<Uint8Array | null>;
  /** Writes a large file piece by piece, without blocking the app. */
  writeLarge(path: string, pieces: Iterable<Uint8Array>): Promise<void>;
  /**
   * Waits until the file's content is on the disk. On Windows, a recent change of the file's name may still be lost in
   * a power cut.
   */
  flush(path: string): void;
  exists(path: string): boolean;
  rename(path: string, to: string): void;
  /** Removes a file, or a folder with its content. Does nothing if it is missing. */
  remove(path: string): void;
  /** Names of the files and folders in a folder. Empty if the folder is missing. */
  list(path: string): readonly string[];
}
