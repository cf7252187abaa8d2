/*
 * Sends a quote to Books and returns the estimate only after the answer has shown a readable
 * record, a valid ID and the status draft. If one of these is missing, the error is marked as
 * uncertain, because the quote may exist in Books nevertheless.
 */
import { objectValue } from "../../values/json";
import { CRMRequestError } from "../../zoho/crmRequestError";
import { fieldID, fieldText } from "../../zoho/fields";
import type { ZohoSource } from "../../zoho/zohoSource";
import { Draft, type QuoteDraft } from "../quoteDraft";
import { askBooks } from "./booksReads";
import { type CreatedEstimate, createdEstimate } from "./booksRecords";
import { createEstimatePayload } from "./estimatePayload";

/**
 * Creates the quote in Books as a draft, without e-mailing it. Sends the request only once, because a retry could
 * create a second quote.
 */
export async function createEstimate(source: ZohoSource, draft: QuoteDraft): Promise<CreatedEstimate> {
  const body = createEstimatePayload(draft);
  const estimate = objectValue((await askBooks(source, "estimates", { query: [["send", "false"]], body })).estimate);
  if (!estimate) throw unconfirmed("Zoho Books created no readable draft quote.");
  if (!fieldID(estimate.estimate_id)) throw unconfirmed("Zoho Books did not return a valid quote ID.");
  if (fieldText(estimate.status).toLowerCase() !== "draft")
    throw unconfirmed("Zoho Books did not confirm the new quote as a draft.");
  const created = createdEstimate(estimate);
  // Prefers the total from Books, which may be rounded differently, and falls back to the draft's
  // own if the answer has none.
  return { ...created, total: created.total ?? Draft.total(draft) };
}

function unconfirmed(what: string): CRMRequestError {
  return CRMRequestError.uncertain(`${what} Check Zoho before trying again.`);
}
