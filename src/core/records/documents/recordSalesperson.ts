import type { DocumentRecord } from "../../documents/document";
import { objectValue } from "../../values/json";
import { localizedStandardCompare } from "../../values/text";
import { fieldText } from "../../zoho/fields";

/** A salesperson of Zoho Books. */
export interface RecordSalesperson {
  readonly id: string;
  readonly name: string;
  /** May be empty. */
  readonly email: string;
}

export const RecordSalesperson = {
  isID: (text: string): boolean => /^\d{1,40}$/.test(text),

  /** Null without a valid ID. */
  parse(json: unknown): RecordSalesperson | null {
    const { id, name, email } = objectValue(json) ?? {};
    const ownID = fieldText(id);
    if (!RecordSalesperson.isID(ownID)) return null;
    return { id: ownID, name: fieldText(name) || `Salesperson ${ownID}`, email: fieldText(email) };
  },

  /** Null as soon as one can't be read: a menu that lacks somebody would look complete. */
  list(json: unknown): readonly RecordSalesperson[] | null {
    if (!Array.isArray(json)) return null;
    const people = json.map(RecordSalesperson.parse).filter(person => person !== null);
    return people.length === json.length ? people : null;
  },

  /** Who sold a document, by all that the document says. Null for nobody. */
  ofDocument({ salesperson, salespersonID }: DocumentRecord): RecordSalesperson | null {
    if (!salesperson) return null;
    return { id: salespersonID ?? idOfName(salesperson), name: salesperson, email: "" };
  },

  /** Everybody who sold one of these documents, by name. */
  named(documents: readonly DocumentRecord[]): readonly RecordSalesperson[] {
    const people = new Map<string, RecordSalesperson>();
    for (const document of documents) {
      const person = RecordSalesperson.ofDocument(document);
      if (person && !people.has(person.id)) people.set(person.id, person);
    }
    return [...people.values()].sort((left, right) => localizedStandardCompare(left.name, right.name));
  },
};

/** Digits like an ID of Books, the same for a name however it is capitalized: its FNV-1a hash. */
function idOfName(name: string): string {
  let hash = 0x811c9dc5;
  for (const byte of new TextEncoder().encode(name.toLowerCase())) hash = Math.imul(hash ^ byte, 0x01000193) >>> 0;
  return String(hash);
}
