import { objectValue } from "../values/json";
import type { BooksQuoteReference } from "./booksRecords";
import type { DesignLink } from "./designLink";
import { makeDraft, type QuoteDraft } from "./quoteDraft";

/** A draft that was saved on this computer. What it names of a design or of a quote in Books is whole, or left out. */
export function decodeDraft(stored: unknown): QuoteDraft {
  const draft = (objectValue(stored) ?? {}) as Partial<QuoteDraft>;
  return makeDraft({
    ...draft,
    designLink: decodeLink(draft.designLink),
    booksQuote: decodeReference(draft.booksQuote),
  });
}

function decodeLink(stored: unknown): DesignLink | null {
  const { id, name, cloud, plandrelQuote } = objectValue(stored) ?? {};
  if (typeof id !== "string" || typeof name !== "string" || typeof cloud !== "boolean") return null;
  const saved = decodeReference(plandrelQuote);
  return { id, name, cloud, ...(saved && { plandrelQuote: saved }) };
}

function decodeReference(stored: unknown): BooksQuoteReference | null {
  const { id, number } = objectValue(stored) ?? {};
  return typeof id === "string" && typeof number === "string" ? { id, number } : null;
}
