/*
 * Loads a sales return from the Plandrel and saves changes to it, turning failures into messages
 * for the user. Both functions check the IDs first and accept an answer only if it can be read and
 * has the requested ID. The view from loading is needed for saving, since it supplies the version,
 * the currency and the values to compare with.
 */
import type { PlandrelClient } from "../../plandrel/plandrelClient";
import { PlandrelError } from "../../plandrel/plandrelError";
import { TessanError } from "../../values/errors";
import { RecordKind } from "../recordKind";
import { checkRecordIDs, errorAbout } from "../recordRefusals";
import { RecordEditError, writeOnce } from "../recordWrite";
import { withSent } from "../unread";
import { type SalesReturnInput, salesReturnInputJSON } from "./salesReturnInput";
import { salesReturnInputProblems } from "./salesReturnProblems";
import { type SalesReturnEditView, salesReturnEditView } from "./salesReturnView";

const READ_TIMEOUT = 30_000;
const SAVE_TIMEOUT = 60_000;
const ROUTE = { path: RecordKind.path("salesReturn"), scope: "records" } as const;
const UNCERTAIN =
  "Tessan couldn't tell whether the changes were saved. Reopen the sales return, and check its receipts in Zoho Inventory, before saving again.";
export const NO_RECEIPTS =
  "This Plandrel sign-in can't correct return receipts. Sign in to the Plandrel again in Settings → Plandrel to correct them.";

/** Loads a sales return for editing. If this fails, throws an error with a message for the user. */
export async function salesReturnForEditing(
  client: PlandrelClient,
  organizationID: string,
  { id, currency }: { readonly id: string; readonly currency: string },
  signal?: AbortSignal,
): Promise<SalesReturnEditView> {
  checkRecordIDs("salesReturn", organizationID, id);
  const query = [
    ["organizationId", organizationID],
    ["id", id],
  ] as const;
  const answer = await client.send({ ...ROUTE, method: "GET", query, timeout: READ_TIMEOUT }, signal).catch(error => {
    throw errorAbout("salesReturn", error);
  });
  const read = salesReturnEditView(answer.salesReturn, currency);
  // An answer about another return is treated like an unreadable one.
  if (read?.id === id) return read;
  throw new PlandrelError("unavailable", "The Plandrel returned a sales return Tessan could not read. Try again.");
}

/** Saves changes without retrying, and returns the saved return. Throws a `RecordEditError` if it has to be loaded again. */
export async function saveSalesReturn(
  client: PlandrelClient,
  organizationID: string,
  read: SalesReturnEditView,
  input: SalesReturnInput,
): Promise<SalesReturnEditView> {
  const { id, version, currency, receiptsAllowed } = read;
  checkRecordIDs("salesReturn", organizationID, id);
  // Applies the form's rules again, so invalid input is never sent. Only the first problem is
  // reported.
  const [problem] = salesReturnInputProblems(read, input);
  if (problem) throw TessanError.message(problem);
  const salesReturn = salesReturnInputJSON(input, read);
  const body = { organizationId: organizationID, id, version, salesReturn };
  const request = { ...ROUTE, method: "PUT", body, timeout: SAVE_TIMEOUT } as const;
  const answer = await writeOnce(client, request, UNCERTAIN).catch(error => {
    throw saveFailure(error, input);
  });
  const saved = salesReturnEditView(withSent(answer.salesReturn, salesReturn), currency);
  // The write itself didn't fail here, so the changes may well be saved. The error therefore says
  // "uncertain" and asks the user to reopen the return.
  if (saved?.id !== id) {
    throw new RecordEditError("uncertain", `The Plandrel's answer couldn't be read. ${UNCERTAIN}`);
  }
  // A missing value is read as false, which would lock the receipts after each save, so the loaded
  // value is kept.
  return { ...saved, receiptsAllowed }; // The response to a save doesn't include this.
}

function saveFailure(error: unknown, { receipts }: SalesReturnInput): unknown {
  if (error instanceof RecordEditError && error.kind === "conflict") {
    return new RecordEditError("conflict", error.message.replace(/^This record /, "This sales return "));
  }
  // A missing scope is blamed on receipts only if the save included some. Otherwise the general
  // message for sales returns applies.
  const isRefused = error instanceof PlandrelError && error.kind === "refused" && error.code === "insufficient_scope";
  return isRefused && receipts ? new PlandrelError(error.kind, NO_RECEIPTS, error) : errorAbout("salesReturn", error);
}
