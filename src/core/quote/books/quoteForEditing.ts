/*
 * Reads one quote from Books and hands it to the import, which makes the draft.
 */
import { TessanError } from "../../values/errors";
import { objectValue } from "../../values/json";
import { fieldID } from "../../zoho/fields";
import { isID } from "../../zoho/identifiers";
import type { ZohoSource } from "../../zoho/zohoSource";
import { type BooksEstimateImport, booksEstimateImport, QUOTE_KEPT } from "./booksEstimateImport";
import { askBooks } from "./booksReads";

/** Loads a quote from Books as a new draft. The quote in Books stays unchanged. */
export async function quoteForEditing(source: ZohoSource, id: string): Promise<BooksEstimateImport> {
  // The ID becomes part of the request path: "41/email" would address something other than quote
  // 41.
  if (!isID(id) || !isID(source.organizationID)) throw TessanError.message("Invalid Zoho quote or organization ID.");
  const estimate = objectValue((await askBooks(source, `estimates/${id}`)).estimate);
  // Throws before a draft exists, so the caller gets nothing that could replace its current quote.
  if (!estimate || fieldID(estimate.estimate_id) !== id) {
    throw TessanError.message(`Zoho did not return the requested quote. ${QUOTE_KEPT}`);
  }
  return booksEstimateImport(estimate);
}
