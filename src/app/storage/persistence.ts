import { reviveDecimals } from "../../core/values/decimal";
import type { Files } from "./files";

/** Ends the name under which a file stays as it was until a flushed write of it is known to hold. */
export const PREVIOUS = ".prev";

/** The data folder. Names are relative to it and may hold folders: "Photos/photo-index-v2.json". */
export class FileStorage {
  private readonly unconfirmed = new Set<string>();

  constructor(
    readonly root: string,
    private readonly files: Files,
  ) {}

  path(...parts: readonly string[]): string {
    return this.files.join(this.root, ...parts);
  }

  /** Null when the file is missing, can't be read or isn't JSON. */
  read(name: string): unknown {
    try {
      const bytes = this.readBytes(name);
      return bytes && withDecimals(JSON.parse(new TextDecoder().decode(bytes)));
    } catch {
      return null;
    }
  }

  /**
   * Throws when the file could not be replaced. It is then as it was. With `flush` it is on the device too, unless
   * `durable` says otherwise: what it held before then stays beside it.
   */
  write(name: string, value: object, { flush = false } = {}): void {
    const bytes = new TextEncoder().encode(JSON.stringify(value));
    if (flush) this.writeFlushed(name, bytes);
    else this.writeBytes(name, bytes);
  }

  /** Whether a file's last flushed write is known to outlive a power cut, be it this process's or an earlier one's. */
  async durable(name: string): Promise<boolean> {
    return !this.unconfirmed.has(name) && !this.exists(name + PREVIOUS);
  }

  /** For choices, which hold even if they can't be written: the next change writes them again. */
  tryWrite(name: string, value: object): void {
    try {
      this.write(name, value);
    } catch (error) {
      console.error(error);
    }
  }

  /** Null when the file is missing. */
  readBytes(name: string): Uint8Array | null {
    return this.files.read(this.path(name));
  }

  writeBytes(name: string, bytes: Uint8Array): void {
    this.files.replace(this.path(name), bytes);
  }

  exists(name: string): boolean {
    return this.files.exists(this.path(name));
  }

  rename(name: string, to: string): void {
    this.files.rename(this.path(name), this.path(to));
  }

  /** Removes a file, or a folder with all that is in it. A missing one is no failure. */
  remove(name: string): void {
    this.files.remove(this.path(name));
  }

  /** For leftovers: the next start tries again. */
  tryRemove(name: string): void {
    try {
      this.remove(name);
    } catch (error) {
      console.error(error);
    }
  }

  /** The names in a folder, none when it is missing. The empty name is the data folder itself. */
  list(name: string): readonly string[] {
    return this.files.list(this.path(name));
  }

  private writeFlushed(name: string, bytes: Uint8Array): void {
    const previous = name + PREVIOUS;
    const before = this.exists(previous) ? null : this.readBytes(name);
    if (before) this.files.replace(this.path(previous), before, { flush: true });
    try {
      this.files.replace(this.path(name), bytes, { flush: true });
    } catch (error) {
      if (before) this.tryRemove(previous);
      throw error;
    }
    if (this.holds(name, bytes)) {
      this.unconfirmed.delete(name);
      this.tryRemove(previous);
    } else {
      this.unconfirmed.add(name);
    }
  }

  /** Reads the file back by its name, since Windows can't flush the folder in which it took that name. */
  private holds(name: string, bytes: Uint8Array): boolean {
    try {
      this.files.flush(this.path(name));
      const read = this.readBytes(name);
      return read?.length === bytes.length && bytes.every((byte, place) => byte === read[place]);
    } catch {
      return false;
    }
  }
}

/** The same as a reviver of JSON.parse would give, in a fraction of the time. */
function withDecimals(value: unknown): unknown {
  if (typeof value !== "object" || value === null) return value;
  if (Array.isArray(value)) return value.map(withDecimals);
  const revived = reviveDecimals("", value);
  if (revived !== value) return revived;
  // A parsed "__proto__" is a member like any other, so this sets no prototype.
  const record = value as Record<string, unknown>;
  for (const key in record) record[key] = withDecimals(record[key]);
  return record;
}
