/*
 * Loads a record for editing, saves it back and lists salespeople, all over the same
 * `PlandrelClient`. Loading and saving check the IDs and number before the request, and compare
 * both again with the answer, so a record is handed on only if it's the one asked for. A mismatch
 * while loading is a plain failure. After a save it's reported as "uncertain", because the change
 * may already have been written.
 */
import type { PlandrelClient } from "../../plandrel/plandrelClient";
import { PlandrelError } from "../../plandrel/plandrelError";
import { TessanError } from "../../values/errors";
import { sameIgnoringCase, trim } from "../../values/text";
import { isLinkID } from "../../zoho/identifiers";
import { type EditedKind, RecordKind } from "../recordKind";
import { checkRecordIDs, errorAbout, saveInDoubt } from "../recordRefusals";
import { RecordEditError, writeOnce } from "../recordWrite";
import { withSent } from "../unread";
import { missingAfterSave } from "./readBack";
import { type RecordInput, recordInputJSON, recordTextsJSON } from "./recordInput";
import { recordInputProblems } from "./recordProblems";
import { RecordSalesperson } from "./recordSalesperson";
import { type RecordView, recordView } from "./recordView";

const READ_TIMEOUT = 30_000;
const SAVE_TIMEOUT = 60_000;
const NO_SALESPEOPLE =
  "The Plandrel can't list salespeople for Tessan yet. Ask your administrator to update the Plandrel.";

export interface AskedRecord {
  readonly kind: EditedKind;
  readonly organizationID: string;
  readonly id: string;
  /** Record number shown in the panel. May be empty. */
  readonly number: string;
}

/** Loads a record from the company's service for editing. */
export async function recordForEditing(
  client: PlandrelClient,
  asked: AskedRecord,
  signal?: AbortSignal,
): Promise<RecordView> {
  const { kind, organizationID, id } = asked;
  check(asked);
  const query = [
    ["organizationId", organizationID],
    ["id", id],
  ] as const;
  const request = {
    method: "GET",
    path: RecordKind.path(kind),
    scope: "records",
    query,
    timeout: READ_TIMEOUT,
  } as const;
  const answer = await client.send(request, signal).catch(error => {
    throw errorAbout(kind, error);
  });
  const record = recordView(answer.record, kind);
  // `recordView` gives null for an answer it can't read, and `record?.id` is then undefined, so
  // this one test catches both an unreadable answer and a record with another ID.
  if (record?.id !== id) {
    const what = RecordKind.singular(kind);
    // Chosen by the first letter: "an invoice", but "a quote".
    const article = /^[aeiou]/.test(what) ? "an" : "a";
    throw new PlandrelError(
      "unavailable",
      `The Plandrel returned ${article} ${what} Tessan could not read. Try again.`,
    );
  }
  if (!hasNumber(record, asked)) throw TessanError.message(elsewhere(kind));
  return record;
}

/**
 * Saves changes and returns the record as saved. Throws a `RecordEditError` if the outcome is unknown or a colleague
 * was faster.
 */
export async function saveRecord(
  client: PlandrelClient,
  asked: AskedRecord,
  input: RecordInput,
  signal?: AbortSignal,
): Promise<RecordView> {
  const { kind, organizationID, id } = asked;
  check(asked);
  // Only the first problem is reported, and nothing is sent while there is one.
  const [problem] = recordInputProblems(input);
  if (problem) throw TessanError.message(problem);
  // The version comes from `input.read`, the state that the changes are based on. Sending a newer
  // one would hide a colleague's save.
  const body = { organizationId: organizationID, id, version: input.read.version, record: recordInputJSON(input) };
  const request = {
    method: "PUT",
    path: RecordKind.path(kind),
    scope: "records",
    body,
    timeout: SAVE_TIMEOUT,
  } as const;
  const doubt = saveInDoubt(kind);
  const answer = await writeOnce(client, request, doubt, { signal }).catch(error => {
    throw errorAbout(kind, error);
  });
  // The sent texts are put in before `recordView` runs, because that is where the fields are read
  // and `unread` is worked out.
  const saved = recordView(withSent(answer.record, recordTextsJSON(input)), kind);
  // The service has answered by now, so an unreadable answer doesn't prove that nothing was saved.
  // A plain error here would suggest that the save failed.
  if (saved?.id !== id) throw new RecordEditError("uncertain", `The Plandrel's answer couldn't be read. ${doubt}`);
  if (!hasNumber(saved, asked)) throw new RecordEditError("uncertain", `${elsewhere(kind)} ${doubt}`);
  const missing = missingAfterSave(input, saved);
  // Unlike the two errors above, this one carries `saved`: the record was readable and has the
  // right ID and number.
  if (missing) throw new RecordEditError("uncertain", missing, saved);
  return saved;
}

/**
 * Loads the organization's active salespeople in the background. An expired sign-in makes it fail without signing the
 * user out.
 */
export async function recordSalespeople(
  client: PlandrelClient,
  organizationID: string,
  signal?: AbortSignal,
): Promise<readonly RecordSalesperson[]> {
  if (!isLinkID(organizationID)) throw TessanError.message("Invalid Books organization ID.");
  const query = [["organizationId", organizationID]] as const;
  const path = "/api/tessan/salespeople";
  const request = { method: "GET", path, scope: "salespeople", query, timeout: READ_TIMEOUT } as const;
  const answer = await client.send(request, signal).catch(error => {
    // Only "unsupported" gets its own text, with the same kind and the original error attached.
    // Other errors are thrown on unchanged.
    const isMissing = error instanceof PlandrelError && error.kind === "unsupported";
    throw isMissing ? new PlandrelError(error.kind, NO_SALESPEOPLE, error) : error;
  });
  const people = RecordSalesperson.list(answer.salespeople);
  // An empty list is truthy, so it's returned as a valid answer. Only null, for a list that can't
  // be read in full, gets past this line.
  if (people) return people;
  throw new PlandrelError("unavailable", "The Plandrel returned salespeople Tessan could not read. Try again.");
}

function check({ kind, organizationID, id, number }: AskedRecord): void {
  checkRecordIDs(kind, organizationID, id);
  // A blank number such as "  " is refused here because `hasNumber` would have nothing to compare.
  // Kinds whose number isn't checked may have none.
  if (!RecordKind.checksNumber(kind) || trim(number) !== "") return;
  throw TessanError.message(
    `Tessan doesn't have this ${RecordKind.singular(kind)}'s number, so it can't make sure Books has the same one. Refresh it and try again.`,
  );
}

/** Checks the record number, because one ID can belong to different records in Zoho Inventory and Books. */
function hasNumber(record: RecordView, { kind, number }: AskedRecord): boolean {
  // With "INV-1" in the record, an asked number of " inv-1 " still matches.
  return !RecordKind.checksNumber(kind) || sameIgnoringCase(record.number, trim(number));
}

/**
 * Loading shows this sentence alone, while saving adds its `doubt` after it.
 */
function elsewhere(kind: EditedKind): string {
  return `This ${RecordKind.singular(kind)} isn't in your Books organization.`;
}
