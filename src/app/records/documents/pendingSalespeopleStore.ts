import { RecordSalesperson } from "../../../core/records/documents/recordSalesperson";
import { type JSONObject, objectValue } from "../../../core/values/json";
import { groupedBy } from "../../../core/values/lists";
import { splitAtFirst } from "../../../core/values/text";
import type { FileStorage } from "../../storage/persistence";

const FILE = "pending-salespeople-v1.json";

const MAY_BE_MISSING =
  "An earlier salesperson change may not show as unconfirmed: check recent salesperson changes in Zoho Books.";
const HELD = `Another program is using Tessan's note of unconfirmed salesperson changes, so no such change is sent now. ${MAY_BE_MISSING}`;

/** Salesperson chosen for a record, not yet confirmed by Books. */
export interface PendingSalesperson {
  /** Region, organization and record, such as "com:60012345/quote:4600000012". */
  readonly record: string;
  readonly salesperson: RecordSalesperson;
  /** Random ID of this salesperson change. Null if it was read from an older file, which has no such IDs. */
  readonly attempt: string | null;
}

/** File of chosen salespeople that Books hasn't confirmed, so that the user is still warned after a restart. */
export class PendingSalespeopleStore {
  /** Error message if the file is damaged or blocked by another program. Null if there is no problem. */
  trouble: string | null = null;

  constructor(private readonly storage: FileStorage) {}

  /**
   * Reads the chosen salespeople that Books hasn't confirmed, oldest first for each record. Null while another program
   * blocks the file.
   */
  load(): readonly PendingSalesperson[] | null {
    const saved = this.storage.read(FILE, objectValue);
    this.trouble = saved.kind === "held" ? HELD : saved.kind === "damaged" ? this.setAside() : null;
    if (saved.kind === "held") return null;
    return saved.kind === "there" ? notesIn(saved.value) : [];
  }

  get whyUnsaved(): string {
    return this.storage.whyUnsaved(FILE);
  }

  /** Saves the salesperson changes in the file. If that fails, keeps the old file and returns false. */
  write(notes: readonly PendingSalesperson[]): boolean {
    try {
      if (notes.length > 0) this.storage.write(FILE, fileOf(notes), { flush: true });
      else this.storage.remove(FILE);
      return true;
    } catch (error) {
      console.error(error);
      return false;
    }
  }

  /** Deletes the file and all its copies, even damaged ones. Throws if anything stays on disk. */
  clear(): void {
    this.trouble = null;
    this.storage.removeAll(FILE);
  }

  /** Renames a damaged file to keep its data, and returns a message for the user. */
  private setAside(): string {
    try {
      return `Tessan's note of unconfirmed salesperson changes couldn't be read, so it was set aside as ${this.storage.setAside(FILE)}. ${MAY_BE_MISSING}`;
    } catch (error) {
      console.error(error);
      return "Tessan's note of unconfirmed salesperson changes couldn't be read or set aside, so salesperson changes aren't sent until it can be. Check recent salesperson changes in Zoho Books.";
    }
  }
}

/**
 * Reads unconfirmed salesperson changes from `{organization: {record: [changes]}}`. Older files have a single change in
 * place of the list.
 */
function notesIn(saved: JSONObject): readonly PendingSalesperson[] {
  const members = (json: unknown) => Object.entries(objectValue(json) ?? {});
  return members(saved).flatMap(([organization, records]) =>
    members(records).flatMap(([record, notes]) =>
      [notes].flat().flatMap(note => noteOf(`${organization}/${record}`, note) ?? []),
    ),
  );
}

function noteOf(record: string, saved: unknown): PendingSalesperson | null {
  const salesperson = RecordSalesperson.parse(saved);
  const attempt = objectValue(saved)?.attempt;
  return salesperson && { record, salesperson, attempt: typeof attempt === "string" && attempt ? attempt : null };
}

function fileOf(notes: readonly PendingSalesperson[]): JSONObject {
  const part = (place: 0 | 1) => (note: PendingSalesperson) => splitAtFirst(note.record, "/")[place] ?? "";
  return byName(notes, part(0), ofOrganization => byName(ofOrganization, part(1), ofRecord => ofRecord.map(entryOf)));
}

function byName(
  notes: readonly PendingSalesperson[],
  nameOf: (note: PendingSalesperson) => string,
  memberOf: (notes: readonly PendingSalesperson[]) => unknown,
): JSONObject {
  return Object.fromEntries(Array.from(groupedBy(notes, nameOf), ([name, own]) => [name, memberOf(own)]));
}

function entryOf({ salesperson: { id, name, email }, attempt }: PendingSalesperson): JSONObject {
  return { id, name, email, ...(attempt !== null && { attempt }) };
}
