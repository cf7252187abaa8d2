import { PlandrelError } from "../plandrel/plandrelError";
import { said } from "../plandrel/refusal";
import { NO_RECORDS } from "../plandrel/sentences";
import { TessanError } from "../values/errors";
import { isLinkID } from "../zoho/identifiers";
import { RecordKind } from "./recordKind";

export function checkRecordIDs(kind: RecordKind, organizationID: string, id: string): void {
  if (isLinkID(organizationID) && isLinkID(id)) return;
  throw TessanError.message(`Invalid Books ${RecordKind.singular(kind)} or organization ID.`);
}

/** What the person is told when a save may have landed. */
export function saveInDoubt(kind: RecordKind): string {
  return `Tessan couldn't tell whether the changes were saved. Reopen the ${RecordKind.singular(kind)} to see what Zoho has before saving again.`;
}

/** `NO_RECORDS` for other records. */
export function cannotEdit(records: string): string {
  return `This Plandrel sign-in can't edit ${records}. Sign in to the Plandrel again in Settings → Plandrel to edit them.`;
}

/** The service's refusals speak of quotes and sales orders, or of nothing. These speak of the kind. */
export function inWordsOf(kind: RecordKind, error: unknown): unknown {
  if (!(error instanceof PlandrelError)) return error;
  const words = refusal(kind, error);
  return words ? new PlandrelError(error.kind, words, error) : error;
}

function refusal(kind: RecordKind, error: PlandrelError): string | null {
  if (error.kind === "unsupported") {
    return `The Plandrel can't edit ${RecordKind.plural(kind)} for Tessan yet. Ask your administrator to update the Plandrel.`;
  }
  if (error.message === NO_RECORDS && kind !== "quote" && kind !== "salesOrder") {
    return cannotEdit(RecordKind.plural(kind));
  }
  if (error.status === 404 && said(error.body, "error") === "") {
    return `The Plandrel can't read this ${RecordKind.singular(kind)} with your Zoho Books connection.`;
  }
  return null;
}
