import type { PlandrelClient, ServiceRequest } from "../plandrel/plandrelClient";
import { PlandrelError } from "../plandrel/plandrelError";
import { UNREACHABLE, UNREADABLE } from "../plandrel/sentences";
import type { JSONObject } from "../values/json";
import { type CommandBatch, commandBatch } from "./sentCommand";
import { type CommandAnswer, clip, SHOWN_LIMITS, type ShownPanel } from "./shownPanel";

export const SCREEN_LINK = "/api/tessan/screen-link";
/** Timeout in ms for requesting new commands. While there are none, the service delays its response for up to 25 seconds. */
const LONGEST_WAIT = 40_000;
const TIMEOUT = 15_000;

const MOVED = "ChatGPT control moved to Tessan on another computer.";
const KEEPS_TRYING = "Can't reach the Plandrel. Tessan keeps trying while the switch is on.";

/** Sign-in to the service that passes commands from ChatGPT to the app. */
export interface LinkSignIn {
  readonly client: PlandrelClient;
  /** False after the user has signed out or signed in again. Checked before each request. */
  readonly isInUse: () => boolean;
}

/**
 * Error from the service that passes on ChatGPT's commands. `kind` tells the app to try again, to connect again, or to
 * stop.
 */
export class LinkError extends Error {
  override name = "LinkError";

  constructor(
    readonly kind: "trouble" | "gone" | "over",
    message: string,
  ) {
    super(message);
  }
}

interface ClaimedLink {
  readonly id: string;
  /** True if the service accepts commands only from the company's own ChatGPT workspace. */
  readonly isWorkspaceOnly: boolean;
}

/** Lets ChatGPT control the app on this computer. This ends ChatGPT control on any other computer. */
export async function claimLink(signIn: LinkSignIn): Promise<ClaimedLink> {
  const { id, workspaceOnly } = await ask(signIn, { method: "POST", body: {} });
  if (typeof id !== "string" || id === "") throw new LinkError("trouble", KEEPS_TRYING);
  return { id, isWorkspaceOnly: workspaceOnly === true };
}

/** Waits for commands with a number above `after`. */
export async function nextCommands(
  signIn: LinkSignIn,
  id: string,
  after: number,
  signal: AbortSignal,
): Promise<CommandBatch> {
  const query = [["id", id] as const, ["after", String(after)] as const];
  const batch = commandBatch(await ask(signIn, { method: "GET", query, timeout: LONGEST_WAIT }, signal));
  if (!batch) throw new LinkError("trouble", KEEPS_TRYING);
  return batch;
}

export async function reportPanel(
  signIn: LinkSignIn,
  id: string,
  state: ShownPanel,
  signal: AbortSignal,
): Promise<void> {
  await tell(signIn, { method: "PATCH", body: { id, state } }, signal);
}

/** Sends the result of a command. A retry is safe, because the service accepts only one result for each command. */
export async function answerCommand(
  signIn: LinkSignIn,
  id: string,
  seq: number,
  { ok, note, state }: CommandAnswer,
  signal: AbortSignal,
): Promise<void> {
  const ack = { seq, ok, ...(note !== undefined && { note: clip(note, SHOWN_LIMITS.note) }) };
  await tell(signIn, { method: "PATCH", body: { id, state, ack } }, signal);
}

export async function endLink(signIn: LinkSignIn, id: string): Promise<void> {
  await tell(signIn, { method: "DELETE", body: { id } });
}

type LinkRequest = Pick<ServiceRequest, "method" | "query" | "timeout"> & { readonly body?: JSONObject };

/** Sends a request whose response isn't needed, so an unreadable response is no error. */
async function tell(signIn: LinkSignIn, request: LinkRequest, signal?: AbortSignal): Promise<void> {
  await ask(signIn, request, signal, {});
}

/** Sends a request to the service. Returns the response, or `ifUnreadable` if the response can't be read. */
async function ask(
  { client, isInUse: stillCurrent }: LinkSignIn,
  { timeout = TIMEOUT, ...request }: LinkRequest,
  signal?: AbortSignal,
  ifUnreadable?: JSONObject,
): Promise<JSONObject> {
  const scope = request.method === "POST" ? "screenClaim" : "screenLink";
  try {
    return await client.send({ ...request, path: SCREEN_LINK, scope, timeout, stillCurrent }, signal);
  } catch (error) {
    if (!(error instanceof PlandrelError)) throw error;
    if (ifUnreadable && error.message === UNREADABLE) return ifUnreadable;
    throw linkError(error);
  }
}

function linkError({ kind, status, code, message }: PlandrelError): LinkError {
  if (status === 410 && code === "tessan_moved") return new LinkError("over", MOVED);
  if (status === 410) return new LinkError("gone", KEEPS_TRYING);
  const isOver = kind === "signedOut" || code === "replaced" || [401, 403, 404].includes(status);
  const isBadAnswer = kind === "unavailable" && message !== UNREACHABLE;
  return new LinkError(isOver ? "over" : "trouble", isBadAnswer ? KEEPS_TRYING : clip(message, SHOWN_LIMITS.note));
}
