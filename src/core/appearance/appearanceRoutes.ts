import type { PlandrelClient, ServiceRequest } from "../plandrel/plandrelClient";
import { PlandrelError } from "../plandrel/plandrelError";
import { JSONNumber, type JSONObject, jsonNumberValue, objectValue } from "../values/json";
import { type AccountAppearance, type AppearanceDocument, documentJSON, readDocument } from "./appearanceDocument";

const PATH = "/api/tessan/appearance";
const UNREADABLE = "The Plandrel returned appearance settings Tessan could not read. Try again.";
const APPS = new Map<unknown, string>([
  ["plandrel", "the Plandrel"],
  ["tessan", "Quorvel Tessan"],
  ["mernow", "mernow"],
]);

/** Result of saving or deleting the appearance in the user's account. */
export type AppearanceAnswer<Copy extends AccountAppearance | null> =
  | { readonly kind: "done"; readonly copy: Copy }
  /**
   * Nothing was saved or deleted, because another device had changed the appearance. `copy` is the current version, or
   * null if there is none.
   */
  | { readonly kind: "conflict"; readonly copy: AccountAppearance | null }
  /** The service rejected the request, so a retry wouldn't help. */
  | { readonly kind: "refused"; readonly message: string };

/**
 * Returns null if the account has no appearance. `known` is the copy that was read last, and is returned again if
 * nothing has changed.
 */
export async function readAppearance(
  client: PlandrelClient,
  known: AccountAppearance | null,
  signal: AbortSignal,
): Promise<AccountAppearance | null> {
  const { account } = await send(client, { method: "GET" }, signal);
  return account === null ? null : accountAppearance(account, known);
}

/**
 * Saves the appearance if the account still has the revision `baseRevision`. 0 means that the account has no appearance
 * yet.
 */
export function saveAppearance(
  client: PlandrelClient,
  document: AppearanceDocument,
  baseRevision: number,
  signal: AbortSignal,
): Promise<AppearanceAnswer<AccountAppearance>> {
  const body = `{"appearance":${documentJSON(document)},"baseRevision":${baseRevision}}`;
  return answered(async () => accountAppearance((await send(client, { method: "PUT", body }, signal)).account));
}

/** Deletes the appearance from the user's account. All devices keep theirs. */
export function removeAppearance(
  client: PlandrelClient,
  baseRevision: number,
  signal: AbortSignal,
): Promise<AppearanceAnswer<null>> {
  return answered(async () => {
    await send(client, { method: "DELETE", body: { baseRevision } }, signal);
    return null;
  });
}

function send(client: PlandrelClient, request: Omit<ServiceRequest, "path">, signal: AbortSignal): Promise<JSONObject> {
  return client.send({ ...request, path: PATH, scope: "appearance", timeout: 30_000 }, signal);
}

async function answered<Copy extends AccountAppearance | null>(
  write: () => Promise<Copy>,
): Promise<AppearanceAnswer<Copy>> {
  try {
    return { kind: "done", copy: await write() };
  } catch (error) {
    if (!(error instanceof PlandrelError) || error.kind !== "refused") throw error;
    const { status, code, message, body } = error;
    if (status === 409 && code === "appearance_conflict") {
      return { kind: "conflict", copy: body?.account === null ? null : accountAppearance(body?.account) };
    }
    if (status < 400 || status >= 500 || status === 429) throw error; // The service may accept a retry.
    return { kind: "refused", message };
  }
}

/** Reads the account's appearance from a response. Returns `known`, the appearance read last, if nothing has changed. */
function accountAppearance(value: unknown, known: AccountAppearance | null = null): AccountAppearance {
  const account = objectValue(value) ?? {};
  const revision = jsonNumberValue(account.revision) ?? 0;
  const updatedAt = jsonNumberValue(account.updatedAt);
  if (known && known.revision === revision && known.updatedAt === updatedAt) return known;
  const document = readDocument(withDoubles(account.appearance));
  if (!document || !Number.isSafeInteger(revision) || revision < 1) throw new PlandrelError("unavailable", UNREADABLE);
  return { document, revision, updatedAt, updatedBy: APPS.get(account.updatedBy) ?? "another app" };
}

function withDoubles(value: unknown): unknown {
  if (value instanceof JSONNumber) return value.doubleValue;
  if (Array.isArray(value)) return value.map(withDoubles);
  const record = objectValue(value);
  if (!record) return value;
  return Object.fromEntries(Object.entries(record).map(([name, member]) => [name, withDoubles(member)]));
}
