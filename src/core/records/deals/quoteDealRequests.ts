import type { PlandrelClient, ServiceRequest } from "../../plandrel/plandrelClient";
import { PlandrelError } from "../../plandrel/plandrelError";
import { TessanError } from "../../values/errors";
import { isID } from "../../zoho/identifiers";
import { checkRecordIDs, errorAbout } from "../recordRefusals";
import { RecordEditError, writeOnce } from "../recordWrite";
import { type QuoteDealState, quoteDealState } from "./quoteDeal";

const ROUTE = { path: "/api/tessan/quote-deal", scope: "records" } as const;
const READ_TIMEOUT = 30_000;
const SAVE_TIMEOUT = 60_000;
const UNSUPPORTED =
  "The Plandrel can't show quote deals for Tessan yet. Ask your administrator to update the Plandrel.";
const DOUBT =
  "Tessan couldn't tell whether the quote's deal changed. Reopen the quote to see what Zoho has before trying again.";
const CHANGED = "This quote's deal changed in Zoho since you opened it. Reopen it to see its deal now.";
/** Matches the service's general conflict message, which is replaced by a message about the deal. */
const ANY_RECORD_CHANGED = /^This record changed in Zoho /;

/** Loads the CRM deal of a quote, and the deals that the user can choose instead. */
export async function quoteDeal(
  client: PlandrelClient,
  organizationID: string,
  quoteID: string,
  signal?: AbortSignal,
): Promise<QuoteDealState> {
  checkRecordIDs("quote", organizationID, quoteID);
  const query = [
    ["organizationId", organizationID],
    ["id", quoteID],
  ] as const;
  const request: ServiceRequest = { ...ROUTE, method: "GET", query, timeout: READ_TIMEOUT };
  const answer = await client.send(request, signal).catch(fail);
  const state = quoteDealState(answer);
  if (state?.quoteID === quoteID) return state;
  throw new PlandrelError("unavailable", "The Plandrel returned a quote deal Tessan could not read. Try again.");
}

/**
 * Links a quote to a deal, or removes the deal if `dealID` is null. After a `RecordEditError`, the deal must be read
 * again.
 */
export async function changeQuoteDeal(
  client: PlandrelClient,
  organizationID: string,
  quoteID: string,
  dealID: string | null,
  expectedDealID: string | null,
): Promise<QuoteDealState> {
  checkRecordIDs("quote", organizationID, quoteID);
  if (![dealID, expectedDealID].every(id => id === null || isID(id))) throw TessanError.message("Invalid CRM deal ID.");
  const body = { organizationId: organizationID, id: quoteID, dealId: dealID, expectedDealId: expectedDealID };
  const request: ServiceRequest = { ...ROUTE, method: "PUT", body, timeout: SAVE_TIMEOUT };
  const answer = await writeOnce(client, request, DOUBT).catch(fail);
  const state = quoteDealState(answer);
  if (state?.quoteID !== quoteID) throw doubtful("The Plandrel's answer couldn't be read.");
  if (state.dealID !== dealID) throw doubtful("The quote doesn't read back with the deal that was chosen.");
  return state;
}

function doubtful(why: string): RecordEditError {
  return new RecordEditError("uncertain", `${why} ${DOUBT}`);
}

function fail(error: unknown): never {
  if (error instanceof RecordEditError && error.kind === "conflict" && ANY_RECORD_CHANGED.test(error.message)) {
    throw new RecordEditError("conflict", CHANGED);
  }
  if (error instanceof PlandrelError && error.kind === "unsupported") {
    throw new PlandrelError("unsupported", UNSUPPORTED, error);
  }
  throw errorAbout("quote", error);
}
