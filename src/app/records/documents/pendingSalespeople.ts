import type { RecordSalesperson } from "../../../core/records/documents/recordSalesperson";
import type { RecordView } from "../../../core/records/documents/recordView";
import { type EditedKind, RecordKind } from "../../../core/records/recordKind";
import { RecordEditError } from "../../../core/records/recordWrite";
import { TessanError } from "../../../core/values/errors";
import { uuid } from "../../../core/values/text";
import type { ZohoRegion } from "../../../core/zoho/region";
import type { FileStorage } from "../../storage/persistence";
import { PendingSalespeopleStore, type PendingSalesperson } from "./pendingSalespeopleStore";

/** Identifies a record across Zoho organizations. */
export interface RecordPlace {
  readonly region: ZohoRegion;
  readonly organizationID: string;
  readonly kind: EditedKind;
  readonly id: string;
}

/**
 * Warns if Books hasn't confirmed the salesperson that the user chose for a record. Books may save the record but keep
 * the previous salesperson.
 */
export class PendingSalespeople {
  private readonly store: PendingSalespeopleStore;
  /** Chosen salespeople that Books hasn't confirmed, oldest first for each record. Null until the file has been read. */
  private notes: readonly PendingSalesperson[] | null = null;
  /** Chosen salespeople whose save request is in flight. */
  private readonly underWay = new Set<PendingSalesperson>();
  /**
   * Name of each record's salesperson in Books. Null if Books' response left it unclear. Records that have to be read
   * again have no entry.
   */
  private readonly shown = new Map<string, string | null>();
  /**
   * Keys of records whose data in the file of unconfirmed salesperson changes is outdated, because the file couldn't be
   * written.
   */
  private readonly unwritten = new Set<string>();
  /**
   * Key of the first record opened for editing. A warning about a damaged file of salespeople appears only in its
   * editor, not in every one.
   */
  private first: string | null = null;

  constructor(storage: FileStorage) {
    this.store = new PendingSalespeopleStore(storage);
  }

  /** Writes the chosen salesperson to disk, then saves the record. If the file can't be written, throws without saving. */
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

  /**
   * Checks whether the record in Books now has the salesperson that the user chose. If so, the user is no longer warned
   * about the change.
   */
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

  /**
   * Warning about the record's salesperson, such as that Books may not have saved the user's choice. Null if there is
   * nothing to warn about.
   */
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

  /**
   * Deletes all unconfirmed salesperson changes from memory and disk. Called at sign-out. Throws if a file can't be
   * deleted.
   */
  clear(): void {
    this.notes = null;
    this.shown.clear();
    this.unwritten.clear();
    this.store.clear();
  }

  private get all(): readonly PendingSalesperson[] {
    return this.notes ?? [];
  }

  /** Reads the file if that hasn't been done yet. Returns false while another program blocks it. */
  private load(): boolean {
    if (!this.notes) {
      this.notes = this.store.load();
      this.shown.clear(); // Outdated: the records have to be compared with the notes just loaded.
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

  /** Removes a salesperson change from the unconfirmed ones, together with earlier changes for the same record. */
  private confirm(note: PendingSalesperson): void {
    const notes = this.of(note.record);
    this.forget(notes.slice(0, notes.indexOf(note) + 1));
  }

  /** Removes salesperson changes from the list of unconfirmed changes and from its file. */
  private forget(settled: readonly PendingSalesperson[]): void {
    const left = this.all.filter(note => !settled.includes(note));
    if (left.length === this.all.length) return;
    this.notes = left;
    if (!this.write(left)) for (const { record } of settled) this.unwritten.add(record);
  }

  /** Saves the list in the file and in memory. Returns false and changes nothing if the file can't be written. */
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

/**
 * Warning that Books hasn't confirmed the chosen salespeople, named in the order in which the user chose them. Null if
 * there are none.
 */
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
