import { DocumentKind } from "./documentKind";
import { compact } from "./documentText";

// All lengths are limited, because any text can be pasted and must be matched quickly.
const ANNOUNCED =
  /\b(?:invoice|quote|estimate|order|package|note|payment|return)(?:\W{1,3}(?:number|no|nr))?[^\p{L}\d]{1,4}(\S{0,40}\d\w{0,9})/iu;
const FILE = /(?<!\S)(\S{1,40})\.pdf\b/i;

/** Recognizes and completes document numbers such as "INV-00042". */
export const DocumentNumber = {
  /** Returns "inv" for "INV-00123". Null if the text has no digits, or no letters before them. */
  prefix(number: string): string | null {
    const digits = number.search(/\d/);
    return (digits > 0 && compact(number.slice(0, digits))) || null;
  },

  /**
   * Finds the number in an e-mail subject or a file name: "INV-00042" in "Re: Invoice INV-00042 from Ann's" or
   * "INV-00042.pdf".
   */
  announced: (text: string): string | null => (ANNOUNCED.exec(text) ?? FILE.exec(text))?.[1] ?? null,

  /** Completes a typed number by the example of another. For "QT-00512", "389" becomes "QT-00389". */
  writtenAs(other: string, text: string): string {
    const [, letters = "", digits = ""] = /^(.*?)(\d+)$/.exec(text) ?? [];
    const [, prefix = "", serial = ""] = /^(.*?)(\d+)$/.exec(other) ?? [];
    const isAlike = digits !== "" && (letters === "" || compact(letters) === compact(prefix));
    return isAlike ? prefix + digits.padStart(serial.length, "0") : text;
  },

  /**
   * Finds the kinds of documents that a number such as "INV-42" can belong to, by its prefix. Leaves out the `current`
   * kind.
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
