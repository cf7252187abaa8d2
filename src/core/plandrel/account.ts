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

/** Account of the signed-in user, as returned by the service. */
export interface PlandrelAccount {
  readonly email: string;
  /** Zoho Books organization in which the user works. Null if none is connected. */
  readonly booksOrganizationID: string | null;
  readonly booksOrganizationName: string | null;
  /** True if the service is set up for Square payments. */
  readonly configured: boolean;
  /** True if the user may override problems that block a sales order. */
  readonly canOverride: boolean;
  /** Name of the service's AI. Null if missing or too long to be shown. */
  readonly assistant: string | null;
  readonly rep: SalesRep | null;
}

export async function readAccount(client: PlandrelClient): Promise<PlandrelAccount> {
  const answer = await client.send({ method: "GET", path: "/api/tessan/account" });
  // An unrelated response mustn't count as an account without an organization, because the app would then close all
  // records.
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
