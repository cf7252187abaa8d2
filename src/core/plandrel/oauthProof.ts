import { base64url } from "../values/base64";

/** Proves that whoever trades the code of a sign-in for tokens is the one who began it (PKCE, RFC 7636). */
export class OAuthProof {
  constructor(
    readonly verifier = secret(),
    /** Comes back with the answer, so that no other sign-in's answer is taken for this one's. */
    readonly state = secret(),
  ) {}

  /** All that the browser gets to see of the verifier. */
  async challenge(): Promise<string> {
    const digest = await crypto.subtle.digest("SHA-256", new TextEncoder().encode(this.verifier));
    return base64url(new Uint8Array(digest));
  }
}

function secret(): string {
  return base64url(crypto.getRandomValues(new Uint8Array(32)));
}
