import { checkCancellation } from "../../core/http/http";
import type { Steps } from "../../core/http/steps";
import { reviveDecimals } from "../../core/values/decimal";
import { inTurns } from "../http/inTurns";
import type { Files } from "./files";

/** Ends the name under which a file stays as it was until a flushed write of it is known to hold. */
export const PREVIOUS = ".prev";
/** Ends the name under which a large file is written. */
export const UNFINISHED = ".tmp";

/** An unfinished large file, or the new bytes of `Files.replace` before they take their name. */
const TEMPORARY = /\.tmp(-\d+)?$/;
const LINE_FEED = 0x0a;

/** The data folder. Names are relative to it and may hold folders: "Photos/photo-index-v2.json". */
export class FileStorage {
  private readonly unconfirmed = new Set<string>();
  /** The paths under which large files are being written. */
  private readonly unfinished = new Set<string>();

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
      return bytes && parsed(bytes, new Map());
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

  /** A large file, with a value on each line. The app goes on meanwhile. Null as for `read`. */
  async readLines(name: string, signal?: AbortSignal): Promise<readonly unknown[] | null> {
    try {
      const bytes = await this.files.readLarge(this.path(name));
      return bytes && (await inTurns(parsingLines(bytes), signal));
    } catch {
      checkCancellation(signal);
      return null;
    }
  }

  /**
   * Writes a value on each line while the app goes on, one write of a file at a time. The file is as it was unless all
   * is written and the signal hasn't aborted by then.
   */
  async writeLines(name: string, values: Iterable<object>, signal?: AbortSignal): Promise<void> {
    function* lines() {
      for (const value of values) {
        checkCancellation(signal);
        yield new TextEncoder().encode(`${JSON.stringify(value)}\n`);
      }
    }
    const path = this.path(name + UNFINISHED);
    this.unfinished.add(path);
    try {
      await this.files.writeLarge(path, lines());
      checkCancellation(signal);
      this.rename(name + UNFINISHED, name);
    } catch (error) {
      this.tryRemove(name + UNFINISHED);
      throw error;
    } finally {
      this.unfinished.delete(path);
    }
  }

  /**
   * Whether a file is what remains of a write that never ended. The answer holds for this turn only: the next write
   * may take the same name.
   */
  isLeftover(name: string): boolean {
    return TEMPORARY.test(name) && !this.unfinished.has(this.path(name));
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

/** By their texts: a catalog has the same few figures thousands of times. */
type KnownDecimals = Map<string, unknown>;

function* parsingLines(bytes: Uint8Array): Steps<readonly unknown[]> {
  const known: KnownDecimals = new Map();
  const values: unknown[] = [];
  for (let start = 0; start < bytes.length; ) {
    const end = bytes.indexOf(LINE_FEED, start) + 1 || bytes.length;
    values.push(parsed(bytes.subarray(start, end), known));
    start = end;
    yield;
  }
  return values;
}

function parsed(bytes: Uint8Array, known: KnownDecimals): unknown {
  return withDecimals(JSON.parse(new TextDecoder().decode(bytes)), known);
}

/** The same as a reviver of JSON.parse would give, in a fraction of the time. */
function withDecimals(value: unknown, known: KnownDecimals): unknown {
  if (typeof value !== "object" || value === null) return value;
  if (Array.isArray(value)) return value.map(element => withDecimals(element, known));
  // A parsed "__proto__" is a member like any other, so this sets no prototype.
  const record = value as Record<string, unknown>;
  const text = record.$decimal;
  if (typeof text === "string" && Object.keys(record).length === 1) {
    if (!known.has(text)) known.set(text, reviveDecimals("", record));
    return known.get(text);
  }
  for (const key in record) record[key] = withDecimals(record[key], known);
  return record;
}
