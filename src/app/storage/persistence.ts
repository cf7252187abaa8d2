import { checkCancellation } from "../../core/http/http";
import type { Steps } from "../../core/http/steps";
import { reviveDecimals } from "../../core/values/decimal";
import { describe, fileProblem } from "../../core/values/errors";
import { Format } from "../../core/values/format";
import { inTurns } from "../http/inTurns";
import { clock } from "../http/runtime";
import { type Files, HeldFile } from "./files";
import type { TriedAgain } from "./keptChoices";
import { type KeptFile, PREVIOUS } from "./keptFiles";

/** Ends the name under which a large file is written. */
export const UNFINISHED = ".tmp";

/** An unfinished large file, or the new bytes of `Files.replace` before they take their name. */
const TEMPORARY = /\.tmp(-\d+)?$/;
const LINE_FEED = 0x0a;
const UNKNOWN = "The disk may be full, or its folder protected.";

/** What came of reading a file. Only a missing one, or one that is there, tells what was saved. */
export type Reading<Value> =
  | { readonly kind: "there"; readonly value: Value }
  | { readonly kind: "missing" }
  /** Nobody can understand it, or the disk doesn't give it out any more. */
  | { readonly kind: "damaged" }
  /** Another program has it now. It may well be whole. */
  | { readonly kind: "held" };

/** The data folder. Names are relative to it and may hold folders: "Photos/photo-index-v2.json". */
export class FileStorage {
  /** What people have chosen, a file each. */
  readonly choices: TriedAgain[] = [];
  /** The place of those that were tried last. */
  private turn = -1;
  /** Files that are there, but whose content nobody here knows. */
  private readonly unread = new Map<string, "damaged" | "held">();
  private readonly unconfirmed = new Set<string>();
  /** Why the last read or write of a file came to nothing. */
  private readonly problems = new Map<string, string>();
  /** The paths under which large files are being written. */
  private readonly unfinished = new Set<string>();

  constructor(
    readonly root: string,
    readonly files: Files,
  ) {}

  path(...parts: readonly string[]): string {
    return this.files.join(this.root, ...parts);
  }

  /**
   * For what is nowhere else. `decode` gives null for what it can't understand. No later write takes the place of a file
   * that is held before it was read, and a damaged one is set aside.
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

  /** Why a file doesn't have what was to be saved, for whoever says so. */
  whyUnsaved(name: string): string {
    const problem = this.problems.get(name) ?? this.problems.get(name + PREVIOUS);
    return problem ?? UNKNOWN;
  }

  /** For what can be had again, or isn't missed. Null when the file is missing, can't be read or isn't JSON. */
  readCopy(name: string): unknown {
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

  /**
   * For every now and then: choices are read or written that couldn't be. At a file that somebody still has, the app stands
   * still for a moment, so the others wait for their turn then.
   */
  tryAgain(): void {
    for (let left = this.choices.length; left > 0; left -= 1) {
      this.turn = (this.turn + 1) % this.choices.length;
      const choices = this.choices[this.turn];
      choices?.tryAgain();
      if (choices?.trouble === "held" || choices?.trouble === "unwritten") return;
    }
  }

  /** For the end. */
  tryAll(): void {
    for (const each of this.choices) each.tryAgain();
  }

  /** Whoever had the panel open has read what is wrong. */
  seen(): void {
    for (const each of this.choices) each.seen();
  }

  /** A large file, with a value on each line. The app goes on meanwhile. Null as for `readCopy`. */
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

  /** For copies: the next one is written again. */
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
    this.unread.delete(name);
  }

  /** Gives a damaged file another name, under which nothing changes it. Gives that name. Throws when it stays. */
  setAside(name: string): string {
    const time = Format.iso8601(clock.now()).replaceAll(":", "-");
    let copy = `${name}.corrupt-${time}`;
    for (let count = 2; this.exists(copy); count += 1) copy = `${name}.corrupt-${time}-${count}`;
    this.rename(name, copy);
    this.unread.delete(name);
    return copy;
  }

  /** Makes room for a new file: nothing in the old one is lost by that. Throws when it stays. */
  spareUnread(name: string): void {
    const trouble = this.unread.get(name);
    if (trouble === "held") throw new HeldFile(`${name} has to be read before it is written.`);
    if (trouble === "damaged") this.setAside(name);
  }

  /** What is kept beside a file: copies, damaged ones, unfinished writes. */
  beside(name: string): readonly string[] {
    const folder = name.slice(0, name.lastIndexOf("/") + 1);
    const names = this.list(folder.slice(0, -1)).map(each => folder + each);
    return names.filter(each => each.startsWith(`${name}.`));
  }

  /** With all that is kept beside it. Throws after it has tried each. */
  removeAll(name: string): void {
    this.removeEach([name, ...this.beside(name)]);
  }

  /** Throws after it has tried each. */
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
  return withDecimals(JSON.parse(new TextDecoder("utf-8", { fatal: true }).decode(bytes)), known);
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
