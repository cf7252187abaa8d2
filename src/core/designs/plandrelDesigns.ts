import type { QueryItem } from "../http/query";
import type { PlandrelClient } from "../plandrel/plandrelClient";
import { PlandrelError } from "../plandrel/plandrelError";
import { TessanError } from "../values/errors";
import { objectArray } from "../values/json";
import { trim } from "../values/text";
import { isLinkID } from "../zoho/identifiers";
import { type LinkedDesign, linkedDesign } from "./linkedDesign";

const ROUTE = { method: "GET", path: "/api/tessan/designs", scope: "designs" } as const;
/** Maximum length of a quote's reference in UTF-16 units. A longer one isn't sent to the service. */
const LONGEST_REFERENCE = 100;
const MOST_DESIGNS = 20;

/** Values by which the service finds the designs of a quote. */
export interface DesignedQuote {
  readonly organizationID: string;
  readonly estimateID: string;
  readonly reference: string;
  readonly customerID: string | null;
}

/** Loads the designs that belong to a quote, best match first. */
export async function plandrelDesigns(client: PlandrelClient, quote: DesignedQuote): Promise<readonly LinkedDesign[]> {
  const { organizationID, estimateID, customerID } = quote;
  if (!isLinkID(estimateID) || !isLinkID(organizationID)) {
    throw TessanError.message("Invalid Books quote or organization ID.");
  }
  const reference = trim(quote.reference);
  const query: QueryItem[] = [
    ["estimate", estimateID],
    ["organization", organizationID],
  ];
  if (reference && reference.length <= LONGEST_REFERENCE) query.push(["reference", reference]);
  if (isLinkID(customerID)) query.push(["customer", customerID]);
  const rows = objectArray((await client.send({ ...ROUTE, query })).designs);
  if (!rows) throw new PlandrelError("unavailable", "The Plandrel returned designs Tessan could not read. Try again.");
  return rows.slice(0, MOST_DESIGNS).flatMap(row => linkedDesign(row, client.session.current.baseURL) ?? []);
}
