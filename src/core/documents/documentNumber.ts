import { DocumentKind } from "./documentKind";
import { compact } from "./documentText";

// Their lengths have limits, since anything can be pasted.
const ANNOUNCED =
  /\b(?:invoice|quote|estimate|order|package|note|payment|return)(?:\W{1,3}(?:number|no|nr))?[^\p{L}\d]{1,4}(\S{0,40}\d\w{0,9})/iu;
const FILE = /(?<!\S)(\S{1,40})\.pdf\b/i;

/** Tells by the letters before its digits what kind of document a number belongs to. */
export const DocumentNumber = {
  /** "inv" of "INV-00123". Null without digits, or without letters before them. */
  prefix(number: string): string | null {
    const digits = number.search(/\d/);
    return (digits > 0 && compact(number.slice(0, digits))) || null;
  },

  /** As subjects and files name it: "INV-00042" of "Re: Invoice INV-00042 from Ann's" and of "INV-00042.pdf". */
  announced: (text: string): string | null => (ANNOUNCED.exec(text) ?? FILE.exec(text))?.[1] ?? null,

  /** "389" and "qt 389" as "QT-00389", where others are written as "QT-00512". Left as it is with other letters. */
  writtenAs(other: string, text: string): string {
    const [, letters = "", digits = ""] = /^(.*?)(\d+)$/.exec(text) ?? [];
    const [, prefix = "", serial = ""] = /^(.*?)(\d+)$/.exec(other) ?? [];
    const isAlike = digits !== "" && (letters === "" || compact(letters) === compact(prefix));
    return isAlike ? prefix + digits.padStart(serial.length, "0") : text;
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
    const typed = [text, DocumentNumber.announced(text) ?? ""].map(DocumentNumber.prefix);
    const known = (kind: DocumentKind) =>
      prefixes[kind].length > 0 ? prefixes[kind] : DocumentKind.standardPrefixes(kind).map(compact);
    return DocumentKind.allCases.filter(kind => kind !== current && known(kind).some(each => typed.includes(each)));
  },
};
