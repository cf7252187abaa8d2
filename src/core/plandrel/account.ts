import { decodeSalesRep, type SalesRep } from "../quotePicture/picture";
import { JSONValue } from "../values/json";
import type { PlandrelClient } from "./plandrelClient";

/** What the service knows of the person who signed in. */
export interface PlandrelAccount {
  readonly email: string;
  /** The Zoho Books organization that the service reaches for this person. */
  readonly booksOrganizationID: string | null;
  readonly booksOrganizationName: string | null;
  /** The service can make payment links. */
  readonly configured: boolean;
  /** The person may override what holds a sales order back. */
  readonly canOverride: boolean;
  /** The name of the service's AI. */
  readonly assistant: string | null;
  readonly rep: SalesRep | null;
}

export async function readAccount(client: PlandrelClient): Promise<PlandrelAccount> {
  const answer = await client.send({ method: "GET", path: "/api/tessan/account" });
  return {
    email: JSONValue.string(answer.email) ?? "",
    booksOrganizationID: JSONValue.string(answer.booksOrganizationId),
    booksOrganizationName: JSONValue.string(answer.booksOrganizationName),
    configured: JSONValue.bool(answer.configured) ?? false,
    canOverride: answer.canOverride === true,
    assistant: JSONValue.string(answer.assistant),
    rep: decodeSalesRep(answer.rep),
  };
}
