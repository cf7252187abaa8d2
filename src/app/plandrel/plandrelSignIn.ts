import { checkCancellation } from "../../core/http/http";
import { parseQueryItems } from "../../core/http/query";
import type { Transport } from "../../core/http/transport";
import { OAuthProof } from "../../core/plandrel/oauthProof";
import { PlandrelAPI } from "../../core/plandrel/plandrelAPI";
import type { PlandrelConnection } from "../../core/plandrel/plandrelConnection";
import { exchange } from "../../core/plandrel/plandrelSession";
import { CancellationError, TessanError } from "../../core/values/errors";
import { clock } from "../http/runtime";

const LONGEST_WAIT = 600_000;

interface SignInSurroundings {
  readonly service: string;
  readonly transport: Transport;
  readonly openBrowser: (address: string) => Promise<void>;
}

/** Signs the user in through the browser. Callers must not start a second attempt meanwhile. */
export class PlandrelSignIn {
  private wait: { readonly state: string; readonly end: (callback: string) => void } | null = null;

  constructor(private readonly surroundings: SignInSurroundings) {}

  /** True while the app waits for the user to sign in in the browser. */
  get inProgress(): boolean {
    return this.wait !== null;
  }

  /** Returns the new sign-in, which isn't saved yet. `signal` cancels only the wait for the browser. */
  async authenticate(signal: AbortSignal): Promise<PlandrelConnection> {
    const { service, transport } = this.surroundings;
    const proof = new OAuthProof();
    const callback = await this.callback(proof, signal);
    const code = PlandrelAPI.authorizationCode(callback, proof.state, service);
    return exchange(code, proof.verifier, service, transport, clock.now());
  }

  /** Passes the link from the browser to the pending sign-in. Returns false if no pending sign-in expects this link. */
  deliverCallback(address: string): boolean {
    const [, query = ""] = /\?([^#]*)/.exec(address) ?? [];
    const state = parseQueryItems(query).find(({ name }) => name === "state")?.value;
    if (!this.wait || state !== this.wait.state) return false;
    this.wait.end(address);
    return true;
  }

  private async callback(proof: OAuthProof, signal: AbortSignal): Promise<string> {
    checkCancellation(signal);
    let timer: unknown;
    try {
      return await new Promise((resolve, reject) => {
        const fail = (sentence: string) => reject(TessanError.message(sentence));
        this.wait = { state: proof.state, end: resolve };
        timer = setTimeout(() => fail("The Plandrel sign-in timed out. Please try again."), LONGEST_WAIT);
        signal.addEventListener("abort", () => reject(new CancellationError()));
        this.open(proof).catch(() => fail("Could not open the Plandrel sign-in. Try again from Settings."));
      });
    } finally {
      this.wait = null;
      clearTimeout(timer);
    }
  }

  private async open(proof: OAuthProof): Promise<void> {
    const address = PlandrelAPI.authorizationURL(this.surroundings.service, proof.state, await proof.challenge());
    await this.surroundings.openBrowser(address);
  }
}
