import { decodeSalesRep, type SalesRep } from "../quotePicture/picture";
import { JSONValue } from "../values/json";
import { splitWhitespace } from "../values/text";
import type { PlandrelClient } from "./plandrelClient";
import { PlandrelError } from "./plandrelError";
import { UNREADABLE } from "./sentences";

const MEMBERS = [
  "email",
  "booksOrganizationId",
  "booksOrganizationName",
  "configured",
  "canOverride",
  "assistant",
  "rep",
];
const LONGEST_NAME = 40;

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
  /** The name of the service's AI. Null without one that fits where it is shown. */
  readonly assistant: string | null;
  readonly rep: SalesRep | null;
}

export async function readAccount(client: PlandrelClient): Promise<PlandrelAccount> {
  const answer = await client.send({ method: "GET", path: "/api/tessan/account" });
  // Whoever has no organization leaves their records, so it has to be the account that says so.
  if (!MEMBERS.some(member => member in answer)) throw new PlandrelError("unavailable", UNREADABLE);
  return {
    email: JSONValue.string(answer.email) ?? "",
    booksOrganizationID: JSONValue.string(answer.booksOrganizationId),
    booksOrganizationName: JSONValue.string(answer.booksOrganizationName),
    configured: JSONValue.bool(answer.configured) ?? false,
    canOverride: answer.canOverride === true,
    assistant: assistantName(JSONValue.string(answer.assistant) ?? ""),
    rep: decodeSalesRep(answer.rep),
  };
}

function assistantName(text: string): string | null {
  const name = splitWhitespace(text).join(" ");
  return name !== "" && [...name].length <= LONGEST_NAME ? name : null;
}
