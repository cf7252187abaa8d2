import { askBooks } from "../quote/books/booksReads";
import { type CreatedEstimate, createdEstimate } from "../quote/books/booksRecords";
import { TessanError } from "../values/errors";
import { objectValue } from "../values/json";
import { fieldID } from "../zoho/fields";
import { isID } from "../zoho/identifiers";
import type { ZohoSource } from "../zoho/zohoSource";

/** The quote is there, and isn't linked to its deal. */
export class UnlinkedEstimate extends TessanError {
  override name = "UnlinkedEstimate";

  constructor(text: string) {
    super("message", text);
  }
}

/** Reads the created quote again. It fails until Books has the quote linked to the deal, and creates nothing. */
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
  return createdEstimate({ ...estimate, status: "draft" }); // So it was made, whatever has been done with it since.
}
