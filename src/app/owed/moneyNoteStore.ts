import { MoneyNotes } from "../../core/owed/moneyNotes";
import { PREVIOUS } from "../storage/keptFiles";
import type { FileStorage } from "../storage/persistence";

const FILE = "refund-starts-v1.json";
/** The copy from before is there while nobody knows whether the newer one outlives a power cut. What either has is noted. */
const FILES = [`${FILE}${PREVIOUS}`, FILE] as const;

/**
 * Keeps what must outlast a lost answer, a crash and a change of person. A request that a note protects leaves only after `keep`
 * has given true. A damaged file is never written over: whoever took it for an empty one would refund a sale twice.
 */
export class MoneyNoteStore {
  /** Null while they can't be read. Then nothing may be sent that needs one. */
  notes: MoneyNotes | null;
  /** What the device hasn't taken. It counts all the same, and the next write has it too. */
  private readonly unwritten = new Map<string, string>();

  constructor(private readonly storage: FileStorage) {
    this.notes = this.read();
  }

  /** Tries again, in case the file has been mended. */
  read(): MoneyNotes | null {
    try {
      this.notes = this.saved();
    } catch (error) {
      console.error(error);
      this.notes = null;
    }
    return this.notes;
  }

  /** Another program has them at this moment, and nobody can tell what they say. A damaged file stays so, and no shop can wait for it. */
  areHeld(): boolean {
    if (this.notes ?? this.read()) return false;
    return FILES.some(name => this.storage.read(name, MoneyNotes.read).kind === "held");
  }

  /** Gives true only when the device has the note for certain. */
  async keep(name: string, value: string): Promise<boolean> {
    this.unwritten.set(name, value);
    const isWritten = this.write(() => {});
    return isWritten && this.notes?.get(name) === value && (await this.storage.durable(FILE));
  }

  /** Gives true only when the device has no such note any more, for certain. With a value that one alone is forgotten. */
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
