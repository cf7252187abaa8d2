import type { PlandrelClient } from "../../plandrel/plandrelClient";
import { PlandrelError } from "../../plandrel/plandrelError";
import { isOneOf } from "../../values/equal";
import { type JSONObject, objectValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { readSquare, SQUARE_ROUTES } from "../squareRoutes";
import { isEchoOf, type OperationAnswer, operationAnswer, operationEcho } from "./operationAnswer";
import type { SquareHold } from "./squareHold";

const OPEN = ["pending", "interrupted", "uncertain"] as const;

/** Status of an earlier request, as reported by the service. */
export type OperationStatus =
  /** `answer` is null if the result is unreadable. */
  | { readonly state: "succeeded"; readonly answer: OperationAnswer | null }
  | { readonly state: "failed"; readonly code: string; readonly message: string }
  /** Status without a final result. `unknown` means that the service never received the request. */
  | { readonly state: (typeof OPEN)[number] | "unknown" | "unsupported" | "unavailable" };

/** Asks the service for the status of a request. Never throws: errors are returned as a state. */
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

/**
 * Reads the status of a request from an error response. The code "operation_unknown" means that the service never
 * received the request.
 */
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
