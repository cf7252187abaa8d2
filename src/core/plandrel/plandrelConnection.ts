import type { TransportResponse } from "../http/transport";
import { TessanError } from "../values/errors";
import { JSONValue, objectValue } from "../values/json";
import { jsonObject } from "./jsonObject";
import { PlandrelError } from "./plandrelError";

/**
 * OAuth error code for a sign-in that has ended. All other codes mean that the request, the app or the service is at
 * fault.
 */
const IS_OVER = "invalid_grant";

/** Tokens and access rights of a user's sign-in to the service. */
export interface PlandrelConnection {
  /** Address of the service that issued the tokens. */
  readonly baseURL: string;
  readonly refreshToken: string;
  readonly accessToken: string;
  /** Expiry time in ms since 1970. */
  readonly accessExpires: number;
  readonly payments: boolean;
  readonly assistant: boolean;
  readonly designs: boolean;
  readonly salesOrders: boolean;
  readonly zoho: boolean;
  readonly skeldaCapture?: boolean;
}

/** Reads a saved sign-in. Throws if the data is damaged. */
export function decodePlandrelConnection(value: unknown): PlandrelConnection {
  const { baseURL, refreshToken, accessToken, accessExpires, payments, ...grants } = objectValue(value) ?? {};
  if (
    typeof baseURL !== "string" ||
    typeof refreshToken !== "string" ||
    typeof accessToken !== "string" ||
    typeof accessExpires !== "number" ||
    typeof payments !== "boolean"
  ) {
    throw TessanError.message("The saved Plandrel sign-in is not in the expected format.");
  }
  return {
    baseURL,
    refreshToken,
    accessToken,
    accessExpires,
    payments,
    assistant: grants.assistant === true,
    designs: grants.designs === true,
    salesOrders: grants.salesOrders === true,
    zoho: grants.zoho === true,
    ...(grants.skeldaCapture === true && { skeldaCapture: true }),
  };
}

/** Reads the tokens from the response to a sign-in or renewal. `now` is the time when the tokens were requested. */
export function decodeTokens(
  response: TransportResponse,
  base: string,
  now: number,
  refused: string,
  unconfirmed = refused,
): PlandrelConnection {
  const { status, text } = response;
  const answer = jsonObject(text);
  if (!answer) throw unavailable("The Plandrel returned an unreadable sign-in response. Try again.");
  if (status === 429 || status >= 500) throw unavailable("The Plandrel is busy. Try again in a few minutes.");
  if (status !== 200) {
    throw answer.error === IS_OVER ? new PlandrelError("signedOut", refused) : unavailable(unconfirmed);
  }

  const accessToken = JSONValue.string(answer.access_token);
  const refreshToken = JSONValue.string(answer.refresh_token);
  if (!accessToken || !refreshToken || JSONValue.string(answer.token_type)?.toLowerCase() !== "bearer") {
    throw unavailable("The Plandrel returned an incomplete sign-in response. Try again.");
  }
  const life = JSONValue.number(answer.expires_in)?.doubleValue() ?? 3600;
  const grants = (JSONValue.string(answer.scope) ?? "").split(" ");
  return {
    baseURL: base,
    refreshToken,
    accessToken,
    accessExpires: now + Math.min(Math.max(life, 60), 3600) * 1000,
    payments: grants.includes("payments"),
    assistant: grants.includes("assistant"),
    designs: grants.includes("designs.read"),
    salesOrders: grants.includes("sales.orders"),
    zoho: grants.includes("zoho"),
    skeldaCapture: grants.includes("skelda.capture"),
  };
}

function unavailable(message: string): PlandrelError {
  return new PlandrelError("unavailable", message);
}
