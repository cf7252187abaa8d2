import { DocumentKind } from "./documentKind";
import { compact } from "./documentText";

/** Tells by the letters before its digits what kind of document a number belongs to. */
export const DocumentNumber = {
  /** "inv" of "INV-00123". Null without digits, or without letters before them. */
  prefix(number: string): string | null {
    const digits = number.search(/\d/);
    return (digits > 0 && compact(number.slice(0, digits))) || null;
  },

  /**
   * The kinds, but for the current mode, whose numbers begin as the text does. `prefixes` has those of each kind's own
   * records. For a kind of which none is known, the standard ones count.
   */
  modes(
    text: string,
    prefixes: Readonly<Record<DocumentKind, readonly string[]>>,
    current: string,
  ): readonly DocumentKind[] {
    const typed = DocumentNumber.prefix(text);
    if (!typed) return [];
    const known = (kind: DocumentKind) =>
      prefixes[kind].length > 0 ? prefixes[kind] : DocumentKind.standardPrefixes(kind).map(compact);
    return DocumentKind.allCases.filter(kind => kind !== current && known(kind).includes(typed));
  },
};
