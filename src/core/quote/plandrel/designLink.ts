import { MAKER } from "../../maker";
import { prefixFittingUTF16 } from "../../values/text";
import type { BooksQuoteReference } from "../books/booksRecords";

/** Kitchen design from which a quote was made. */
export interface DesignLink {
  readonly id: string;
  readonly name: string;
  /** Whether the design is saved online. Local designs have no web page. */
  readonly cloud: boolean;
  /** Quote that the company's service has already created in Books for this design. */
  readonly plandrelQuote?: BooksQuoteReference;
}

/** Maximum length of a reference number in Books, in UTF-16 units. */
const LONGEST_REFERENCE = 100;
/** Reference number that links a quote in Books to its design. Existing quotes contain it, so the format must not change. */
const REFERENCE = /^(.{1,150}) \(Plandrel (local )?design ([^ ]+)\)$/;

export const DesignLink = {
  /** Accepts only characters that are safe in a URL, because the ID becomes part of one. */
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

  /** Returns "Smith kitchen (Plandrel design k7Qe2)". A long name is shortened, but the ID never is. */
  booksReference({ id, name, cloud }: DesignLink): string {
    const mark = ` (Plandrel ${cloud ? "" : "local "}design ${id})`;
    const room = LONGEST_REFERENCE - mark.length;
    return (name.length <= room ? name : `${prefixFittingUTF16(name, room - 1)}…`) + mark;
  },

  /**
   * Finds the design in a quote's reference number. Null if the number names no design, for example because a user
   * typed it.
   */
  fromBooksReference(text: string): DesignLink | null {
    const [, name = "", local, id = ""] = REFERENCE.exec(text) ?? [];
    return DesignLink.isDesignID(id) ? { id, name, cloud: !local } : null;
  },
};
