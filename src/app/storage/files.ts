/** The file is there, but not to be had now: another program has it open, or it may not be touched at all. */
export class HeldFile extends Error {
  readonly code = "EBUSY";
}

/** What the storage asks of the file system. Each call has done its work when it returns, or when its promise ends. */
export interface Files {
  /** Joins the parts of a path by the system's rules. */
  join(...parts: readonly string[]): string;
  /** Null when the file is missing. Throws a `HeldFile` for one that somebody else has. */
  read(path: string): Uint8Array | null;
  /**
   * Writes a file in one step, and the folders that it needs. Whoever reads it gets the old bytes or the new ones,
   * even when the process ends in the middle. When this throws, the file is as it was, and a `HeldFile`
   * says that somebody else has it. With `flush` the new bytes are
   * on the device before they take the old ones' place. Until then they are in a file beside it, whose name goes on
   * with ".tmp-" and the number of the process.
   */
  replace(path: string, bytes: Uint8Array, options?: { readonly flush: boolean }): void;
  /** For large files, while the app goes on. Null when the file is missing. */
  readLarge(path: string): Promise<Uint8Array | null>;
  /** Takes each piece when the one before is written, so that the app goes on between them. */
  writeLarge(path: string, pieces: Iterable<Uint8Array>): Promise<void>;
  /** Done when the device has the file, and its name too where the system can wait for that. */
  flush(path: string): void;
  exists(path: string): boolean;
  rename(path: string, to: string): void;
  /** Removes a file, or a folder with all that is in it. A missing one is no failure. */
  remove(path: string): void;
  /** The names in a folder, none when it is missing. */
  list(path: string): readonly string[];
}
