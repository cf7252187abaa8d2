import { askBooks } from "../quote/books/booksReads";
import { type CreatedEstimate, createdEstimate } from "../quote/books/booksRecords";
import { TessanError } from "../values/errors";
import { objectValue } from "../values/json";
import { fieldID } from "../zoho/fields";
import { isID } from "../zoho/identifiers";
import type { ZohoSource } from "../zoho/zohoSource";

/** Thrown if Books has the quote, but hasn't linked it to its CRM deal. */
export class UnlinkedEstimate extends TessanError {
  override name = "UnlinkedEstimate";

  constructor(text: string) {
    super("message", text);
  }
}

/** Reads the created quote again. Throws unless Books has linked it to the deal. */
export async function verifyEstimateCRMDeal(
  source: ZohoSource,
  estimateID: string,
  dealID: string,
): Promise<CreatedEstimate> {
  if (!isID(estimateID) || !isID(dealID)) throw TessanError.message("The quote or CRM deal ID is invalid.");
  const estimate = objectValue((await askBooks(source, `estimates/${estimateID}`)).estimate);
  if (!estimate || fieldID(estimate.estimate_id) !== estimateID || fieldID(estimate.zcrm_potential_id) !== dealID) {
    throw new UnlinkedEstimate(
      `Quote ${estimateID} exists in Books, but Zoho has not confirmed its link to CRM deal ${dealID}. Check the CRM Finance integration, then retry verification. Do not create another quote.`,
    );
  }
  return createdEstimate({ ...estimate, status: "draft" }); // `createdEstimate` only accepts drafts, but the quote may have been sent since.
}
