import type { DocumentRecord } from "../../documents/document";
import { objectValue } from "../../values/json";
import { localizedStandardCompare } from "../../values/text";
import { fieldText } from "../../zoho/fields";

export interface RecordSalesperson {
  readonly id: string;
  readonly name: string;
  /** May be empty. */
  readonly email: string;
}

export const RecordSalesperson = {
  isID: (text: string): boolean => /^\d{1,40}$/.test(text),

  /** Reads a salesperson from a response. Null if the ID is invalid. */
  parse(json: unknown): RecordSalesperson | null {
    const { id, name, email } = objectValue(json) ?? {};
    const ownID = fieldText(id);
    if (!RecordSalesperson.isID(ownID)) return null;
    return { id: ownID, name: fieldText(name) || `Salesperson ${ownID}`, email: fieldText(email) };
  },

  /** Reads the list of salespeople from a response. Null if any entry is invalid, so that the menu is never incomplete. */
  list(json: unknown): readonly RecordSalesperson[] | null {
    if (!Array.isArray(json)) return null;
    const people = json.map(RecordSalesperson.parse).filter(person => person !== null);
    return people.length === json.length ? people : null;
  },

  /** Salesperson named on a document, or null. Makes up an ID from the name if the document has none. */
  ofDocument({ salesperson, salespersonID }: DocumentRecord): RecordSalesperson | null {
    if (!salesperson) return null;
    return { id: salespersonID ?? idOfName(salesperson), name: salesperson, email: "" };
  },

  /** All salespeople named on the documents, sorted by name. */
  named(documents: readonly DocumentRecord[]): readonly RecordSalesperson[] {
    const people = new Map<string, RecordSalesperson>();
    for (const document of documents) {
      const person = RecordSalesperson.ofDocument(document);
      if (person && !people.has(person.id)) people.set(person.id, person);
    }
    return [...people.values()].sort((left, right) => localizedStandardCompare(left.name, right.name));
  },
};

/** Makes a numeric ID from a name, ignoring case (FNV-1a hash). */
function idOfName(name: string): string {
  let hash = 0x811c9dc5;
  for (const byte of new TextEncoder().encode(name.toLowerCase())) hash = Math.imul(hash ^ byte, 0x01000193) >>> 0;
  return String(hash);
}
