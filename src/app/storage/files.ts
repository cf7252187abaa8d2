/** Thrown if a file exists but can't be used: another program has it open, or access is denied. */
export class HeldFile extends Error {
  readonly code = "EBUSY";
}

/** File system functions that the storage needs. */
export interface Files {
  join(...parts: readonly string[]): string;
  /** Null if the file is missing. Throws a `HeldFile` if another program has it open. */
  read(path: string): Uint8Array | null;
  /**
   * Writes a file in one step: readers get the old or the new bytes, even if the app crashes. Creates missing folders.
   * If it throws, the old file is unchanged; a `HeldFile` means that another program has it open. `flush` waits until
   * the new bytes are on the disk. Until then they are in a second file, which ends with ".tmp-" and the process ID.
   */
  replace(path: string, bytes: Uint8Array, options?: { readonly flush: boolean }): void;
  /** Reads a large file without blocking the app. Null if the file is missing. */
  readLarge(path: string): Promise<Uint8Array | null>;
  /** Writes a large file piece by piece, without blocking the app. */
  writeLarge(path: string, pieces: Iterable<Uint8Array>): Promise<void>;
  /** Returns when the file is on the disk, with its name if the system can ensure that. */
  flush(path: string): void;
  exists(path: string): boolean;
  rename(path: string, to: string): void;
  /** Removes a file, or a folder with its content. Does nothing if it is missing. */
  remove(path: string): void;
  /** Names of the files in a folder. Empty if the folder is missing. */
  list(path: string): readonly string[];
}
