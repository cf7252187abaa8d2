import type { RecordSalesperson } from "../../../core/records/documents/recordSalesperson";
import type { RecordView } from "../../../core/records/documents/recordView";
import { type EditedKind, RecordKind } from "../../../core/records/recordKind";
import { RecordEditError } from "../../../core/records/recordWrite";
import { TessanError } from "../../../core/values/errors";
import { uuid } from "../../../core/values/text";
import type { ZohoRegion } from "../../../core/zoho/region";
import type { FileStorage } from "../../storage/persistence";
import { PendingSalespeopleStore, type PendingSalesperson } from "./pendingSalespeopleStore";

/** A record of one of Zoho's organizations. */
export interface RecordPlace {
  readonly region: ZohoRegion;
  readonly organizationID: string;
  readonly kind: EditedKind;
  readonly id: string;
}

/**
 * The salespeople who were chosen for records, until Books shows them there. It may save a record and keep the one that
 * it had, and an answer may be lost.
 */
export class PendingSalespeople {
  private readonly store: PendingSalespeopleStore;
  /** Of all records, oldest first. Null until they could be read. */
  private notes: readonly PendingSalesperson[] | null = null;
  /** Those whose saves haven't been answered. */
  private readonly underWay = new Set<PendingSalesperson>();
  /** Whom Books has, by record. Null when it didn't say, and missing when nobody has looked since the latest change. */
  private readonly shown = new Map<string, string | null>();
  /** The records whose notes are newer than the file. */
  private readonly unwritten = new Set<string>();
  /** The record that was read first. With it the person is told of a damaged file, until they open another. */
  private first: string | null = null;

  constructor(storage: FileStorage) {
    this.store = new PendingSalespeopleStore(storage);
  }

  /**
   * Runs a save that gives a record another salesperson, who is on the disk before it begins. Throws without running it
   * when that can't be, and while an earlier one of the record is under way.
   */
  async saveNoted(
    place: RecordPlace,
    salesperson: RecordSalesperson,
    save: () => Promise<RecordView>,
  ): Promise<RecordView> {
    const note = this.begin(place, salesperson);
    try {
      const saved = await save();
      this.confirm(note);
      return saved;
    } catch (error) {
      if (!(error instanceof RecordEditError) || error.kind === "conflict") this.forget([note]);
      else if (!error.saved) this.shown.delete(note.record);
      else if (isShown(note, error.saved)) this.confirm(note);
      else this.shown.set(note.record, null);
      throw error;
    } finally {
      this.underWay.delete(note);
    }
  }

  /** With the record as Books has it now. */
  recordRead(place: RecordPlace, record: RecordView): void {
    const key = keyOf(place);
    this.load();
    const confirmed = this.of(key).findLast(note => isShown(note, record));
    if (confirmed) this.confirm(confirmed);
    else if (this.unwritten.size > 0) this.write(this.all);
    this.shown.set(key, record.salespersonGiven ? (record.salesperson?.name ?? "no salesperson") : null);
    this.first ??= key;
    if (this.first !== key && this.notes) this.store.trouble = null;
  }

  /** What the person should know about the salesperson of a record. */
  warning(place: RecordPlace): string | null {
    const key = keyOf(place);
    const kind = RecordKind.singular(place.kind);
    const sentences = [
      unconfirmed(
        this.of(key).filter(note => !this.underWay.has(note)),
        this.shown.get(key),
      ),
      this.unwritten.has(key) &&
        `Tessan couldn't update its recovery note for this ${kind}'s salesperson, so after a restart it may show an old change as unconfirmed. It tries again when you reopen the ${kind}.`,
      (this.first === key || !this.notes) && this.store.trouble,
    ];
    return sentences.filter(Boolean).join(" ") || null;
  }

  /** For a sign-out. Throws when something stays on the disk. */
  clear(): void {
    this.notes = null;
    this.shown.clear();
    this.unwritten.clear();
    this.store.clear();
  }

  private get all(): readonly PendingSalesperson[] {
    return this.notes ?? [];
  }

  /** Gives whether they are known. */
  private load(): boolean {
    if (!this.notes) {
      this.notes = this.store.load();
      this.shown.clear(); // Nobody has looked since for whom these ask.
    }
    return this.notes !== null;
  }

  private of(record: string): readonly PendingSalesperson[] {
    return this.all.filter(note => note.record === record);
  }

  private begin(place: RecordPlace, salesperson: RecordSalesperson): PendingSalesperson {
    const note = { record: keyOf(place), salesperson, attempt: uuid() };
    if ([...this.underWay].some(({ record }) => record === note.record)) {
      const kind = RecordKind.singular(place.kind);
      throw TessanError.message(
        `A salesperson change for this ${kind} is still being saved. Wait for Zoho Books to answer, then reopen the ${kind}.`,
      );
    }
    if (!this.load() || !this.write([...this.all, note])) {
      throw TessanError.message(
        `Tessan couldn't save its recovery note, so the salesperson change wasn't sent. Try again. ${this.store.whyUnsaved}`,
      );
    }
    this.underWay.add(note);
    return note;
  }

  /** Books has this one, so those before are past. */
  private confirm(note: PendingSalesperson): void {
    const notes = this.of(note.record);
    this.forget(notes.slice(0, notes.indexOf(note) + 1));
  }

  /** What a sign-out or a read has settled already is no more there. */
  private forget(settled: readonly PendingSalesperson[]): void {
    const left = this.all.filter(note => !settled.includes(note));
    if (left.length === this.all.length) return;
    this.notes = left;
    if (!this.write(left)) for (const { record } of settled) this.unwritten.add(record);
  }

  /** False leaves all as it was. */
  private write(notes: readonly PendingSalesperson[]): boolean {
    if (!this.store.write(notes)) return false;
    this.notes = notes;
    this.unwritten.clear();
    return true;
  }
}

function keyOf({ region, organizationID, kind, id }: RecordPlace): string {
  return `${region}:${organizationID}/${kind}:${id}`;
}

function isShown({ salesperson }: PendingSalesperson, record: RecordView): boolean {
  return record.salespersonGiven && record.salesperson?.id === salesperson.id;
}

/** Names everybody once, whoever was chosen last at the end. */
function unconfirmed(notes: readonly PendingSalesperson[], shown: string | null | undefined): string | null {
  const latestFirst = notes.toReversed().map(({ salesperson }) => [salesperson.id, salesperson.name] as const);
  const names = [...new Map(latestFirst).values()].reverse();
  const check = "Choose again, or check it in Zoho Books.";
  if (names.length === 0) return null;
  if (names.length > 1) {
    const instead = shown ? `: Zoho Books has ${shown}` : "";
    return `The salespeople you chose (${names.join(", then ")}) aren't confirmed${instead}. ${check}`;
  }
  if (shown) return `Zoho Books has ${shown}, not ${names.join()} as you chose. ${check}`;
  return shown === null
    ? "The salesperson you chose isn't confirmed: Zoho Books didn't show it when the record was read back. Check it in Zoho Books."
    : "The salesperson you chose isn't confirmed. Check in Zoho Books whether it has them.";
}
