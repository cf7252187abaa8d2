import { reviveDecimals } from "../../core/values/decimal";
import type { Files } from "./files";

/** The data folder. Names are relative to it and may hold folders: "Photos/photo-index-v2.json". */
export class FileStorage {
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

  /** Throws when the file could not be replaced. It is then as it was. */
  write(name: string, value: object): void {
    this.writeBytes(name, new TextEncoder().encode(JSON.stringify(value)));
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

  /** The names in a folder, none when it is missing. The empty name is the data folder itself. */
  list(name: string): readonly string[] {
    return this.files.list(this.path(name));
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
