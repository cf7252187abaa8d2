import { objectValue } from "../../core/values/json";
import { clock } from "../http/runtime";
import { HeldFile } from "./files";
import type { RetriedFile } from "./keptChoices";
import { type NamedFile, PREVIOUS } from "./keptFiles";
import type { FileStorage } from "./persistence";

interface Saved<Entry> {
  readonly entries: readonly Entry[];
  readonly lostAt: number | null;
}

interface Format<Entry> {
  /** Name of the JSON property with the entries. */
  readonly member: string;
  readonly isEntry: (row: unknown) => row is Entry;
}

/** Log of sent messages, or of sent quotes that Zoho hasn't confirmed. Prevents sending one twice. */
export class SentLog<Entry extends object> implements RetriedFile {
  entries: readonly Entry[] = [];
  /** Entries before this time may be missing, because the file was damaged or lost. Null if none were lost. */
  lostAt: number | null = null;
  /**
   * "held" if another program has had the file open since the app started. Older entries are unknown until it can be
   * read.
   */
  trouble: "held" | null = null;
  /** True while some entries aren't saved in the file. */
  private isUnsaved = false;

  constructor(
    private readonly storage: FileStorage,
    readonly file: NamedFile,
    private readonly format: Format<Entry>,
  ) {
    this.read();
    storage.retriedFiles.push(this);
  }

  tryAgain(): void {
    if (this.trouble) this.read();
    else if (this.isUnsaved) this.trySave();
  }

  /**
   * Called when the user has seen the notice about damaged files. Does nothing, because this log never causes that
   * notice.
   */
  seen(): void {}

  /** Throws if the entries couldn't be written to the disk. */
  save(): void {
    if (this.trouble) throw new HeldFile(`${this.file} has to be read before it is written.`);
    const { entries, lostAt } = this;
    this.storage.write(this.file, { [this.format.member]: entries, lostAt }, { flush: true });
    this.isUnsaved = false;
  }

  /** Saves the entries. If that fails, they stay in memory and are saved later. */
  trySave(): void {
    try {
      this.save();
    } catch (error) {
      console.error(error);
      this.isUnsaved = true;
    }
  }

  /**
   * Deletes the log's files, but keeps the entries in memory until the app ends. If one can't be deleted, deletes the
   * rest before it throws.
   */
  removeAll(): void {
    this.isUnsaved = false;
    this.storage.removeAll(this.file);
  }

  /** Removes the backup copy and damaged versions, but not the log itself. */
  removeCopies(): void {
    this.storage.removeEach(this.storage.beside(this.file));
  }

  private read(): void {
    const reading = this.storage.read(this.file, saved => this.decode(saved));
    this.trouble = reading.kind === "held" ? "held" : null;
    if (this.trouble) return;
    // If the log is missing but has copies, it was lost. If only an unfinished write is left, nothing was sent yet.
    const isNew =
      reading.kind === "missing" && this.storage.beside(this.file).every(name => this.storage.isLeftover(name));
    const isLost = reading.kind !== "there" && !isNew;
    this.isUnsaved = isLost || this.entries.length > 0;
    this.lostAt = reading.kind === "there" ? reading.value.lostAt : isLost ? clock.now() : null;
    this.entries = [...(reading.kind === "there" ? reading.value.entries : this.recoveredEntries), ...this.entries];
    if (this.isUnsaved) this.trySave(); // Otherwise the next start would count the same loss again.
  }

  private decode(saved: unknown): Saved<Entry> | null {
    const { [this.format.member]: rows, lostAt } = objectValue(saved) ?? {};
    if (!Array.isArray(rows) || !rows.every(this.format.isEntry)) return null;
    return { entries: rows, lostAt: typeof lostAt === "number" ? Math.min(lostAt, clock.now()) : null };
  }

  /** Valid entries of the damaged log. If none of it can be read, those of its backup copy. */
  private get recoveredEntries(): readonly Entry[] {
    const rows = [this.file, this.file + PREVIOUS].map(
      name => objectValue(this.storage.readCopy(name))?.[this.format.member],
    );
    return (rows.find(Array.isArray) ?? []).filter(this.format.isEntry);
  }
}
