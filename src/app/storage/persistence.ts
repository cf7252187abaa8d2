import { checkCancellation } from "../../core/http/http";
import type { Steps } from "../../core/http/steps";
import { reviveDecimals } from "../../core/values/decimal";
import { describe, fileProblem } from "../../core/values/errors";
import { Format } from "../../core/values/format";
import { inTurns } from "../http/inTurns";
import { clock } from "../http/runtime";
import { type Files, HeldFile } from "./files";
import type { RetriedFile } from "./keptChoices";
import { type KeptFile, PREVIOUS } from "./keptFiles";

/** Suffix of a large file while it is being written. */
export const UNFINISHED = ".tmp";

/** Ending of a file that is still being written: ".tmp" for a large file, otherwise ".tmp-1234" with the process ID. */
const TEMPORARY = /\.tmp(-\d+)?$/;
const LINE_FEED = 0x0a;
const UNKNOWN = "The disk may be full, or its folder protected.";

/** Result of reading a file. After "damaged" and "held", it is unknown what was saved. */
export type Reading<Value> =
  | { readonly kind: "there"; readonly value: Value }
  | { readonly kind: "missing" }
  /** The content is invalid, or the disk has reported an error. */
  | { readonly kind: "damaged" }
  /** Another program has the file open, or access is denied. Its content may be fine. */
  | { readonly kind: "held" };

/** The app's data folder. File names are relative to it and may contain folders: "Photos/photo-index-v2.json". */
export class FileStorage {
  readonly retriedFiles: RetriedFile[] = [];
  /** Index in `retriedFiles` of the file whose failed read or write was retried last. */
  private turn = -1;
  /** Existing files that couldn't be read, so their content is unknown. */
  private readonly unread = new Map<string, "damaged" | "held">();
  private readonly unconfirmed = new Set<string>();
  /** Why the last read or write failed, by file name. */
  private readonly problems = new Map<string, string>();
  /** Paths of large files that are being written now. */
  private readonly unfinished = new Set<string>();

  constructor(
    readonly root: string,
    readonly files: Files,
  ) {}

  path(...parts: readonly string[]): string {
    return this.files.join(this.root, ...parts);
  }

  /**
   * Reads a file that can't be downloaded again. `decode` returns null for damaged content. An unreadable file is never
   * overwritten.
   */
  read<Value extends object>(
    name: KeptFile | `${KeptFile}${typeof PREVIOUS}`,
    decode: (saved: unknown) => Value | null,
  ): Reading<Value> {
    const reading = this.reading(name, decode);
    if (reading.kind === "damaged" || reading.kind === "held") {
      this.unread.set(name, reading.kind);
      this.problems.set(name, reading.kind === "held" ? describe(new HeldFile()) : "What was saved before is damaged.");
    } else {
      this.unread.delete(name);
      this.problems.delete(name);
    }
    return reading;
  }

  whyUnsaved(name: string): string {
    const problem = this.problems.get(name) ?? this.problems.get(name + PREVIOUS);
    return problem ?? UNKNOWN;
  }

  /** Reads a file that can be downloaded again or isn't important. Null if it is missing, unreadable or not JSON. */
  readCopy(name: string): unknown {
    try {
      const bytes = this.readBytes(name);
      return bytes && parsed(bytes, new Map());
    } catch {
      return null;
    }
  }

  /**
   * Saves the value as JSON. If this throws, the old content still exists. With `flush`, waits until the value is on
   * the disk.
   */
  write(name: string, value: object, { flush = false } = {}): void {
    try {
      this.spareUnread(name);
      const bytes = new TextEncoder().encode(JSON.stringify(value));
      if (flush) this.writeFlushed(name, bytes);
      else this.writeBytes(name, bytes);
      this.problems.delete(name);
    } catch (error) {
      this.problems.set(name, fileProblem(error) ?? UNKNOWN);
      throw error;
    }
  }

  /** Retries failed reads and writes. Stops at the first new failure, because each failure blocks the app for a moment. */
  tryAgain(): void {
    for (let left = this.retriedFiles.length; left > 0; left -= 1) {
      this.turn = (this.turn + 1) % this.retriedFiles.length;
      const file = this.retriedFiles[this.turn];
      file?.tryAgain();
      if (file?.trouble === "held" || file?.trouble === "unwritten") return;
    }
  }

  /** Repeats all failed reads and writes once more before the app ends. */
  tryAll(): void {
    for (const each of this.retriedFiles) each.tryAgain();
  }

  /** Removes the notice about damaged files. Called when the panel closes, because the user has seen it then. */
  seen(): void {
    for (const each of this.retriedFiles) each.seen();
  }

  /**
   * Reads a large file with one JSON value on each line, without blocking the app. Null if it is missing, unreadable or
   * invalid.
   */
  async readLines(name: string, signal?: AbortSignal): Promise<readonly unknown[] | null> {
    try {
      const bytes = await this.files.readLarge(this.path(name));
      return bytes && (await inTurns(parsingLines(bytes), signal));
    } catch {
      checkCancellation(signal);
      return null;
    }
  }

  /** Writes a large file with one JSON value on each line. Only one call for a file may run at a time. */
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
   * True if the file is left over from an interrupted write. Valid only until the next `await`, because a new write may
   * then use the same name.
   */
  isLeftover(name: string): boolean {
    return TEMPORARY.test(name) && !this.unfinished.has(this.path(name));
  }

  /**
   * True if the last write with `flush` would survive a power cut. Also works for writes from before the app's last
   * start.
   */
  async durable(name: string): Promise<boolean> {
    return !this.unconfirmed.has(name) && !this.exists(name + PREVIOUS);
  }

  /** Saves the value if possible. A failure is only logged. */
  tryWrite(name: string, value: object): void {
    try {
      this.write(name, value);
    } catch (error) {
      console.error(error);
    }
  }

  /** Null if the file is missing. */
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

  /** Removes a file, or a folder with its content. Does nothing if it is missing. */
  remove(name: string): void {
    this.files.remove(this.path(name));
    this.unread.delete(name);
  }

  /** Renames a damaged file so that nothing overwrites it, and returns the new name. Throws if renaming fails. */
  setAside(name: string): string {
    const time = Format.iso8601(clock.now()).replaceAll(":", "-");
    let copy = `${name}.corrupt-${time}`;
    for (let count = 2; this.exists(copy); count += 1) copy = `${name}.corrupt-${time}-${count}`;
    this.rename(name, copy);
    this.unread.delete(name);
    return copy;
  }

  /** Renames a damaged file, so that the next write doesn't destroy its content. Throws if the file was locked. */
  spareUnread(name: string): void {
    const trouble = this.unread.get(name);
    if (trouble === "held") throw new HeldFile(`${name} has to be read before it is written.`);
    if (trouble === "damaged") this.setAside(name);
  }

  /** Names of a file's backup copy, damaged versions and unfinished writes. */
  beside(name: string): readonly string[] {
    const folder = name.slice(0, name.lastIndexOf("/") + 1);
    const names = this.list(folder.slice(0, -1)).map(each => folder + each);
    return names.filter(each => each.startsWith(`${name}.`));
  }

  /**
   * Removes a file with its backup copy and damaged versions. If one can't be removed, removes the rest before it
   * throws.
   */
  removeAll(name: string): void {
    this.removeEach([name, ...this.beside(name)]);
  }

  /** Removes several files. If one can't be removed, removes the rest before it throws. */
  removeEach(names: readonly string[]): void {
    const failures = names.flatMap(name => {
      try {
        this.remove(name);
        return [];
      } catch (error) {
        return [error];
      }
    });
    if (failures.length > 0) throw failures[0];
  }

  /** Removes a file if possible. A failure is only logged. */
  tryRemove(name: string): void {
    try {
      this.remove(name);
    } catch (error) {
      console.error(error);
    }
  }

  /**
   * Names of the files and folders in a folder. Empty if the folder is missing. An empty `name` means the data folder
   * itself.
   */
  list(name: string): readonly string[] {
    return this.files.list(this.path(name));
  }

  private reading<Value extends object>(name: string, decode: (saved: unknown) => Value | null): Reading<Value> {
    try {
      const bytes = this.readBytes(name);
      if (!bytes) return { kind: "missing" };
      const value = decode(parsed(bytes, new Map()));
      return value ? { kind: "there", value } : { kind: "damaged" };
    } catch (error) {
      console.error(error);
      return { kind: error instanceof HeldFile ? "held" : "damaged" };
    }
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

  /**
   * True if the file on the disk contains exactly these bytes. Reads the file again, because Windows can't confirm that
   * a renamed file has reached the disk.
   */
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

/** Decimal numbers that were already parsed, by their text. A catalog repeats the same few numbers thousands of times. */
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
  return withDecimals(JSON.parse(new TextDecoder("utf-8", { fatal: true }).decode(bytes)), known);
}

/** Turns each saved decimal back into a decimal object. Much faster than a reviver of JSON.parse. */
function withDecimals(value: unknown, known: KnownDecimals): unknown {
  if (typeof value !== "object" || value === null) return value;
  if (Array.isArray(value)) return value.map(element => withDecimals(element, known));
  // JSON.parse makes "__proto__" an ordinary property, so writing to it sets no prototype.
  const record = value as Record<string, unknown>;
  const text = record.$decimal;
  if (typeof text === "string" && Object.keys(record).length === 1) {
    if (!known.has(text)) known.set(text, reviveDecimals("", record));
    return known.get(text);
  }
  for (const key in record) record[key] = withDecimals(record[key], known);
  return record;
}
