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

/** Tells the user that it is unknown whether a save succeeded. */
export function saveInDoubt(kind: RecordKind): string {
  return `Tessan couldn't tell whether the changes were saved. Reopen the ${RecordKind.singular(kind)} to see what Zoho has before saving again.`;
}

/** Explains that the user's sign-in can't edit records of this type, and how to fix that. */
export function cannotEdit(records: string): string {
  return `This Plandrel sign-in can't edit ${records}. Sign in to the Plandrel again in Settings → Plandrel to edit them.`;
}

/** Rewrites general error messages of the service, so that they name the kind of record. */
export function errorAbout(kind: RecordKind, error: unknown): unknown {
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
