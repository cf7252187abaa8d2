import type { TransportHead } from "../http/transport";
import { type JSONObject, JSONValue } from "../values/json";
import { trim } from "../values/text";
import { PlandrelError } from "./plandrelError";
import type { Denial, RequestScope } from "./requestScopes";

/** Error message (`error`) or error code (`code`) from a response. Empty if missing. */
export function said(answer: JSONObject | null, member: "error" | "code"): string {
  return trim(JSONValue.string(answer?.[member]) ?? "");
}

/**
 * True if the service itself rejected the token. Proxies and web filters also answer with status 401, but in another
 * format.
 */
export function isFromService(response: TransportHead, answer: JSONObject | null): boolean {
  const hasWords = said(answer, "error") !== "" || said(answer, "code") !== "";
  return hasWords || /\bbearer\b/i.test(response.header("WWW-Authenticate") ?? "");
}

/** Creates the error for a request that the sign-in doesn't allow. */
export function denied(
  { kind, message, isFallback }: Denial,
  status: number,
  answer: JSONObject | null,
): PlandrelError {
  const code = status === 401 ? "signed_out" : "insufficient_scope";
  return new PlandrelError(kind, (isFallback && said(answer, "error")) || message, { status, code });
}

/**
 * Creates the error for a request that failed for another reason than the sign-in. `scope` is the kind of request, on
 * which the message depends.
 */
export function refusal(scope: RequestScope, status: number, answer: JSONObject | null): PlandrelError {
  const meaning = scope.meaning?.(status, answer ?? {});
  if (meaning) {
    const code = scope.code ?? said(answer, "code");
    return new PlandrelError("refused", said(answer, "error") || meaning, { status, code, body: answer });
  }
  const isMissing = (status === 404 && !answer) || (status === 405 && scope.gainedMethods);
  return isMissing ? new PlandrelError("unsupported", scope.unsupported, { status }) : plainRefusal(status, answer);
}

/** Creates the error for a failed request, usually with the service's own message. */
export function plainRefusal(status: number, answer: JSONObject | null): PlandrelError {
  const message = said(answer, "error");
  const code = said(answer, "code");
  if (status < 500 && status !== 429) {
    return new PlandrelError("refused", message || "The Plandrel refused the request.", { status, code, body: answer });
  }
  return message && [429, 503, 504].includes(status)
    ? new PlandrelError("refused", message, { status, code })
    : new PlandrelError("unavailable", "The Plandrel is not answering right now. Try again in a few minutes.");
}
