import { base64url } from "../values/base64";

/** Proves that tokens are requested by the app that began the sign-in (PKCE, RFC 7636). */
export class OAuthProof {
  constructor(
    readonly verifier = secret(),
    /** Random value that the response must repeat, so that responses to other sign-in attempts are ignored. */
    readonly state = secret(),
  ) {}

  /** Hash of the verifier. The browser never sees the verifier itself. */
  async challenge(): Promise<string> {
    const digest = await crypto.subtle.digest("SHA-256", new TextEncoder().encode(this.verifier));
    return base64url(new Uint8Array(digest));
  }
}

function secret(): string {
  return base64url(crypto.getRandomValues(new Uint8Array(32)));
}
