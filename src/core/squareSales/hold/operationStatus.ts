import type { PlandrelClient } from "../../plandrel/plandrelClient";
import { PlandrelError } from "../../plandrel/plandrelError";
import { isOneOf } from "../../values/equal";
import { type JSONObject, objectValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { readSquare, SQUARE_ROUTES } from "../squareRoutes";
import { isEchoOf, type OperationAnswer, operationAnswer, operationEcho } from "./operationAnswer";
import type { SquareHold } from "./squareHold";

const OPEN = ["pending", "interrupted", "uncertain"] as const;

/** How the service says that a request stands. */
export type OperationStatus =
  /** The answer is null when what it led to can't be read. */
  | { readonly state: "succeeded"; readonly answer: OperationAnswer | null }
  | { readonly state: "failed"; readonly code: string; readonly message: string }
  /**
   * - `interrupted`: it stopped before the service had recorded how it ended.
   * - `uncertain`: Books may have it or not.
   * - `unknown`: the service never got it.
   * - `unsupported`: the service keeps no operations.
   * - `unavailable`: there was no answer, or none that could be used.
   */
  | { readonly state: (typeof OPEN)[number] | "unknown" | "unsupported" | "unavailable" };

/** Asks by the operation key. Never fails. */
export async function readOperation(
  client: PlandrelClient,
  organizationID: string,
  hold: SquareHold,
): Promise<OperationStatus> {
  const path = `${SQUARE_ROUTES.operations}/${hold.request?.operationKey}`;
  try {
    const { operation } = await readSquare(client, path, organizationID);
    return answeredStatus(hold, objectValue(operation) ?? {});
  } catch (error) {
    return { state: error instanceof PlandrelError ? refusedState(hold, error) : "unavailable" };
  }
}

function answeredStatus(hold: SquareHold, operation: JSONObject): OperationStatus {
  const echo = operationEcho(operation);
  if (!echo || !isEchoOf(echo, hold)) return { state: "unavailable" };
  const { state } = echo;
  const result = objectValue(operation.result);
  if (state === "succeeded") return { state, answer: result && operationAnswer(hold, result) };
  if (state === "failed") return { state, code: fieldText(result?.code), message: fieldText(result?.error) };
  return { state: isOneOf(OPEN, state) ? state : "unavailable" };
}

/** What never arrived is refused as unknown, by its key. */
function refusedState(
  hold: SquareHold,
  { kind, status, code, body }: PlandrelError,
): "uncertain" | "unknown" | "unsupported" | "unavailable" {
  const echo = operationEcho(body?.operation);
  const isMissing = status === 404 || status === 405;
  if (!echo && code !== "operation_unknown") return kind === "unsupported" || isMissing ? "unsupported" : "unavailable";
  if (!echo || !isEchoOf(echo, hold)) return "unavailable";
  if (echo.state === "uncertain") return "uncertain";
  return code === "operation_unknown" && status === 404 ? "unknown" : "unavailable";
}
