import { objectValue } from "../../core/values/json";
import { clock } from "../http/runtime";
import { HeldFile } from "./files";
import type { TriedAgain } from "./keptChoices";
import { type NamedFile, PREVIOUS } from "./keptFiles";
import type { FileStorage } from "./persistence";

interface Saved<Entry> {
  readonly entries: readonly Entry[];
  readonly lostAt: number | null;
}

interface Format<Entry> {
  /** The file's member that has the entries. */
  readonly member: string;
  readonly isEntry: (row: unknown) => row is Entry;
}

/** What left this PC, or may have, so that nothing leaves twice. It also knows that it has forgotten something. */
export class SentLog<Entry extends object> implements TriedAgain {
  entries: readonly Entry[] = [];
  /** What left before this time may be missing, because the file was damaged. */
  lostAt: number | null = null;
  /** Another program has the file since the app was started. What left before that may be missing until it can be read. */
  trouble: "held" | null = null;
  /** The file doesn't have all of this. */
  private isBehind = false;

  constructor(
    private readonly storage: FileStorage,
    readonly file: NamedFile,
    private readonly format: Format<Entry>,
  ) {
    this.read();
    storage.choices.push(this);
  }

  tryAgain(): void {
    if (this.trouble) this.read();
    else if (this.isBehind) this.trySave();
  }

  /** Whoever sends something hears of it. */
  seen(): void {}

  /** Throws when the device hasn't taken it. */
  save(): void {
    if (this.trouble) throw new HeldFile(`${this.file} has to be read before it is written.`);
    const { entries, lostAt } = this;
    this.storage.write(this.file, { [this.format.member]: entries, lostAt }, { flush: true });
    this.isBehind = false;
  }

  /** For what counts all the same: it is tried again until it is written. */
  trySave(): void {
    try {
      this.save();
    } catch (error) {
      console.error(error);
      this.isBehind = true;
    }
  }

  /** Until the app ends it still knows, and nothing but a new entry is written. Throws after it has tried each file. */
  removeAll(): void {
    this.isBehind = false;
    this.storage.removeAll(this.file);
  }

  /** Removes what is kept beside the file. Throws after it has tried each. */
  removeCopies(): void {
    this.storage.removeEach(this.storage.beside(this.file));
  }

  private read(): void {
    const reading = this.storage.read(this.file, saved => this.decode(saved));
    this.trouble = reading.kind === "held" ? "held" : null;
    if (this.trouble) return;
    // A missing file with a copy beside it was there once. The first write may have been killed, and then nothing was sent.
    const isNew =
      reading.kind === "missing" && this.storage.beside(this.file).every(name => this.storage.isLeftover(name));
    const isLost = reading.kind !== "there" && !isNew;
    this.isBehind = isLost || this.entries.length > 0;
    this.lostAt = reading.kind === "there" ? reading.value.lostAt : isLost ? clock.now() : null;
    this.entries = [...(reading.kind === "there" ? reading.value.entries : this.remains), ...this.entries];
    if (this.isBehind) this.trySave(); // Or the next start would take it for a new loss.
  }

  private decode(saved: unknown): Saved<Entry> | null {
    const { [this.format.member]: rows, lostAt } = objectValue(saved) ?? {};
    if (!Array.isArray(rows) || !rows.every(this.format.isEntry)) return null;
    return { entries: rows, lostAt: typeof lostAt === "number" ? Math.min(lostAt, clock.now()) : null };
  }

  /** What can still be understood of a damaged file, or of the copy that stays until a newer one is known to hold. */
  private get remains(): readonly Entry[] {
    const rows = [this.file, this.file + PREVIOUS].map(
      name => objectValue(this.storage.readCopy(name))?.[this.format.member],
    );
    return (rows.find(Array.isArray) ?? []).filter(this.format.isEntry);
  }
}
