import { MAKER } from "../../maker";
import { prefixFittingUTF16 } from "../../values/text";
import type { BooksQuoteReference } from "../books/booksRecords";

/** The design in the Plandrel that a quote was made from. */
export interface DesignLink {
  readonly id: string;
  readonly name: string;
  /** Only a design that is saved in the cloud has a page, and can be asked about. */
  readonly cloud: boolean;
  /** The quote that the Plandrel itself has saved in Books for it. */
  readonly plandrelQuote?: BooksQuoteReference;
}

/** What Books keeps of a reference number, in UTF-16 units. */
const LONGEST_REFERENCE = 100;
/** Quotes in Books carry it for years: this is a format. */
const REFERENCE = /^(.{1,150}) \(Plandrel (local )?design ([^ ]+)\)$/;

export const DesignLink = {
  /** It becomes part of an address, so it has no sign that means anything there. */
  isDesignID(text: string): boolean {
    return /^[\w-]{1,64}$/.test(text);
  },

  url({ id, cloud }: DesignLink): string | null {
    return cloud ? `${MAKER.service}/designs/${id}` : null;
  },

  plandrelQuoteNote({ plandrelQuote }: DesignLink): string | null {
    if (!plandrelQuote) return null;
    const quote = plandrelQuote.number ? `Books quote ${plandrelQuote.number}` : "a Books quote";
    return `The Plandrel already saved ${quote} for this design, so creating this one makes a second.`;
  },

  /** "Smith kitchen (Plandrel design k7Qe2)". A name that doesn't fit is cut, never the ID. */
  booksReference({ id, name, cloud }: DesignLink): string {
    const mark = ` (Plandrel ${cloud ? "" : "local "}design ${id})`;
    const room = LONGEST_REFERENCE - mark.length;
    return (name.length <= room ? name : `${prefixFittingUTF16(name, room - 1)}…`) + mark;
  },

  /** Null for a reference that somebody typed. */
  fromBooksReference(text: string): DesignLink | null {
    const [, name = "", local, id = ""] = REFERENCE.exec(text) ?? [];
    return DesignLink.isDesignID(id) ? { id, name, cloud: !local } : null;
  },
};
