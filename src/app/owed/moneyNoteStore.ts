import { MoneyNotes } from "../../core/owed/moneyNotes";
import { PREVIOUS } from "../storage/keptFiles";
import type { FileStorage } from "../storage/persistence";

const FILE = "refund-starts-v1.json";
/**
 * Previous and current copy of the file. Notes in either are valid, because a power failure may destroy the current
 * copy.
 */
const FILES = [`${FILE}${PREVIOUS}`, FILE] as const;

/**
 * Saves a note before each refund or checkout, so that none is repeated after a crash. Request a refund only after
 * `keep` has returned true.
 */
export class MoneyNoteStore {
  /**
   * Notes about refunds and checkouts whose outcome is unknown. Null while a file is locked or damaged. No refund may
   * be requested then.
   */
  notes: MoneyNotes | null;
  /** Notes that couldn't be written to disk yet. `notes` includes them, and the next write saves them. */
  private readonly unwritten = new Map<string, string>();

  constructor(private readonly storage: FileStorage) {
    this.notes = this.read();
  }

  /** Like `notes`. While a file is locked or damaged, has the notes that couldn't be written to it. */
  get known(): MoneyNotes {
    return this.notes ?? this.unwritten;
  }

  /** Reads the notes about unfinished refunds and checkouts from disk. Null if a file is locked or damaged. */
  read(): MoneyNotes | null {
    try {
      this.notes = this.saved();
    } catch (error) {
      console.error(error);
      this.notes = null;
    }
    return this.notes;
  }

  /**
   * True while another program has locked the saved notes. Payment requests then have to wait. False for damaged notes,
   * or the wait would never end.
   */
  areHeld(): boolean {
    if (this.notes ?? this.read()) return false;
    return FILES.some(name => this.storage.read(name, MoneyNotes.read).kind === "held");
  }

  /** Saves a note. Returns true only if it is safely on disk. */
  async keep(name: string, value: string): Promise<boolean> {
    this.unwritten.set(name, value);
    const isWritten = this.write(() => {});
    return isWritten && this.notes?.get(name) === value && (await this.storage.durable(FILE));
  }

  /**
   * Deletes a note. Returns true only if it is safely gone from disk. If `value` is given, a note with another value
   * stays.
   */
  async forget(name: string, value?: string): Promise<boolean> {
    const has = (notes: MoneyNotes) => notes.has(name) && (value === undefined || notes.get(name) === value);
    if (has(this.unwritten)) this.unwritten.delete(name);
    const isWritten = this.write(notes => void (has(notes) && notes.delete(name)));
    return isWritten && !has(this.notes ?? new Map()) && (await this.storage.durable(FILE));
  }

  private write(change: (notes: Map<string, string>) => void): boolean {
    try {
      const notes = new Map(this.saved());
      change(notes);
      this.storage.write(FILE, MoneyNotes.written(notes), { flush: true });
      this.unwritten.clear();
    } catch (error) {
      console.error(error);
      this.read();
      return false;
    }
    return this.read() !== null;
  }

  private saved(): MoneyNotes {
    return new Map([...FILES.flatMap(name => [...this.entries(name)]), ...this.unwritten]);
  }

  private entries(name: (typeof FILES)[number]): MoneyNotes {
    const notes = this.storage.read(name, MoneyNotes.read);
    if (notes.kind === "missing") return new Map();
    if (notes.kind !== "there") throw new Error(`${name} is ${notes.kind}.`);
    return notes.value;
  }
}
