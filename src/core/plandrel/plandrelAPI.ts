import { formBody, parseQueryItems, queryString } from "../http/query";
import type { TransportRequest } from "../http/transport";
import { TessanError } from "../values/errors";

const CLIENT_ID = "quorvel-tessan";
const CALLBACK_SCHEME = "com.quorvel.tessan";
const CALLBACK = `${CALLBACK_SCHEME}://plandrel/callback`;
const SCOPE = "payments assistant designs.read sales.orders zoho skelda.capture offline_access";

const SERVICE = /^https:\/\/[\w.-]+\/?$/i;
const LOCAL_SERVICE = /^http:\/\/(localhost|127\.0\.0\.1)(:\d+)?\/?$/i;

/** URLs of the service, and the requests for signing in through the browser (OAuth 2.0). */
export const PlandrelAPI = {
  callbackScheme: CALLBACK_SCHEME,
  callbackURI: CALLBACK,

  /**
   * Throws unless the address uses HTTPS and has no path, port or credentials. `allowLocal` also accepts a server on
   * this computer.
   */
  validateBaseURL(address: string, allowLocal = false): void {
    if (SERVICE.test(address) || (allowLocal && LOCAL_SERVICE.test(address))) return;
    throw TessanError.message("The Plandrel address must be an HTTPS address without a path, port, or credentials.");
  },

  origin(base: string): string {
    return base.replace(/\/+$/, "");
  },

  endpoint(base: string, path: string): string {
    return PlandrelAPI.origin(base) + path;
  },

  /** Page that the browser opens for the sign-in. */
  authorizationURL(base: string, state: string, challenge: string): string {
    if (!state || !challenge) throw TessanError.message("Could not prepare the Plandrel sign-in. Try again.");
    const query = queryString(
      [
        ["response_type", "code"],
        ["client_id", CLIENT_ID],
        ["redirect_uri", CALLBACK],
        ["scope", SCOPE],
        ["state", state],
        ["code_challenge", challenge],
        ["code_challenge_method", "S256"],
        ["resource", PlandrelAPI.origin(base)],
      ],
      false,
    );
    return `${PlandrelAPI.endpoint(base, "/oauth/authorize")}?${query}`;
  },

  /**
   * Reads the authorization code from the sign-in link. Checks the whole link, because any program can send one to this
   * app.
   */
  authorizationCode(callback: string, expectedState: string, base: string): string {
    const [, scheme = "", place = "", query = ""] = /^([^:]*)(:[^?#]*)\??([^#]*)$/.exec(callback) ?? [];
    if (scheme.toLowerCase() + place !== CALLBACK) {
      throw TessanError.message("The sign-in response was not addressed to this app. Start signing in again.");
    }
    const items = parseQueryItems(query);
    const answer = new Map(items.map(({ name, value }) => [name, value]));
    if (answer.size < items.length || !expectedState || answer.get("state") !== expectedState) {
      throw TessanError.message("The sign-in response did not match this sign-in attempt. Start signing in again.");
    }
    if (answer.get("iss") !== PlandrelAPI.origin(base)) {
      throw TessanError.message("The sign-in response did not come from the Plandrel. Start signing in again.");
    }
    if (answer.has("error")) throw TessanError.message(refusal(answer.get("error")));
    const code = answer.get("code");
    if (!code) throw TessanError.message("The Plandrel did not return an authorization code. Sign in again.");
    return code;
  },

  /** Creates the request that exchanges an authorization code or a refresh token for new tokens. */
  tokenRequest(base: string, form: Form): TransportRequest {
    return formRequest(PlandrelAPI.endpoint(base, "/api/oauth/token"), { ...form, resource: PlandrelAPI.origin(base) });
  },

  revocationRequest(base: string, refreshToken: string): TransportRequest {
    return formRequest(PlandrelAPI.endpoint(base, "/api/oauth/revoke"), { token: refreshToken });
  },
};

type Form = { readonly [name: string]: string };

function formRequest(url: string, form: Form): TransportRequest {
  const headers = { "Content-Type": "application/x-www-form-urlencoded", Accept: "application/json" };
  return { url, method: "POST", headers, body: formBody({ ...form, client_id: CLIENT_ID }) };
}

function refusal(error: string | null | undefined): string {
  switch (error) {
    case "access_denied":
      return "The Plandrel sign-in was cancelled. You can sign in again when ready.";
    case "invalid_scope":
      return "This Plandrel isn't updated for this version of Tessan yet. Ask your administrator to update the Plandrel, then sign in again.";
    default:
      return "The Plandrel could not complete sign-in. Try again.";
  }
}
