import type { PlandrelClient } from "../plandrel/plandrelClient";
import { PlandrelError } from "../plandrel/plandrelError";
import { said } from "../plandrel/refusal";
import { NO_RECORDS } from "../plandrel/sentences";
import { TessanError } from "../values/errors";
import type { JSONObject } from "../values/json";
import { isLinkID } from "../zoho/identifiers";
import { cannotEdit } from "./recordRefusals";
import { RecordEditError, writeOnce } from "./recordWrite";
import { withSent } from "./unread";

const READ_TIMEOUT = 30_000;
const SAVE_TIMEOUT = 60_000;

/** Identifies an item or package in Zoho Inventory for requests that load or save it. */
interface AskedRecord<View> {
  /** Type of record, and its key in requests and responses. */
  readonly what: "item" | "package";
  /** IDs sent with every request to load or save the record. */
  readonly ids: { readonly organizationId: string; readonly id: string; readonly kind?: string };
  /** Parses the record in a response. Null if the response is invalid or contains another record. */
  readonly view: (json: unknown) => View | null;
}

/** Loads an item or a package for editing. If this fails, throws an error with a message for the user. */
export async function readFromInventory<View>(
  client: PlandrelClient,
  { what, ids, view }: AskedRecord<View>,
  signal?: AbortSignal,
): Promise<View> {
  checkIDs(what, ids);
  const request = { method: "GET", path: pathOf(what), scope: "records", timeout: READ_TIMEOUT } as const;
  const answer = await client.send({ ...request, query: Object.entries(ids) }, signal).catch(error => {
    throw errorAbout(what, error);
  });
  const record = view(answer[what]);
  if (record) return record;
  const article = what === "item" ? "an" : "a";
  throw new PlandrelError("unavailable", `The Plandrel returned ${article} ${what} Tessan could not read. Try again.`);
}

/** Saves changes without retrying, and returns the saved record. Throws a `RecordEditError` if it has to be loaded again. */
export async function saveToInventory<View>(
  client: PlandrelClient,
  { what, ids, view }: AskedRecord<View>,
  version: string | null,
  change: JSONObject,
): Promise<View> {
  checkIDs(what, ids);
  const doubt = `Tessan couldn't tell whether the changes were saved. Reopen the ${what} to see what Zoho has before saving again.`;
  const request = { method: "PUT", path: pathOf(what), scope: "records", timeout: SAVE_TIMEOUT } as const;
  const body = { ...ids, version, [what]: change };
  const answer = await writeOnce(client, { ...request, body }, doubt).catch(error => {
    throw errorAbout(what, error);
  });
  const record = view(withSent(answer[what], change));
  if (record) return record;
  throw new RecordEditError("uncertain", `The Plandrel's answer couldn't be read. ${doubt}`);
}

function pathOf(what: string): string {
  return `/api/tessan/${what}s`;
}

function checkIDs(what: string, { organizationId, id }: AskedRecord<unknown>["ids"]): void {
  if (!isLinkID(organizationId) || !isLinkID(id)) throw TessanError.message(`Invalid ${what} or organization ID.`);
}

/** Rewrites general error messages of the service, so that they name the item or package. */
function errorAbout(what: string, error: unknown): unknown {
  if (error instanceof RecordEditError && error.kind === "conflict") {
    return new RecordEditError("conflict", error.message.replace(/^This record changed /, `This ${what} changed `));
  }
  if (!(error instanceof PlandrelError)) return error;
  if (error.kind === "unsupported") {
    const words = `The Plandrel can't edit ${what}s for Tessan yet. Ask your administrator to update the Plandrel.`;
    return new PlandrelError(error.kind, words, error);
  }
  if (error.message === NO_RECORDS) return new PlandrelError(error.kind, cannotEdit(`${what}s`), error);
  const isUnexplained = error.status === 404 && said(error.body, "error") === "";
  return isUnexplained
    ? new PlandrelError(error.kind, `The Plandrel can't read this ${what} with your Zoho connection.`, error)
    : error;
}
