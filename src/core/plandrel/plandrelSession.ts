import type { Transport } from "../http/transport";
import { describe } from "../values/errors";
import { PlandrelAPI } from "./plandrelAPI";
import { decodeTokens, type PlandrelConnection } from "./plandrelConnection";
import { PlandrelError } from "./plandrelError";
import { AWAITING_RENEWAL, SHOPIFY_ORDERS_SIGNED_OUT, SIGNED_OUT, UNCONFIRMED, UNREACHABLE } from "./sentences";

export interface SessionOptions {
  readonly transport: Transport;
  /** Saves the sign-in, or deletes the saved one if null. May throw. */
  readonly save: (connection: PlandrelConnection | null) => void;
  /** Called with an error message when saving fails, and with null when saving works again. */
  readonly saveProblem: (problem: string | null) => void;
  /** Called when the sign-in has ended. `reason` is shown to the user. */
  readonly ended: (reason: string) => void;
  readonly now: () => number;
}

/**
 * Ways to get an access token. `fresh` renews it if it expires soon, `renewed` at once, and `current` never. `joined`
 * only waits for a running renewal.
 */
export type TokenUse = "fresh" | "renewed" | "current" | "joined";

const LEAST_LIFE = 60_000;

/** Exchanges the authorization code from the browser for the first tokens. */
export async function exchange(
  code: string,
  verifier: string,
  base: string,
  transport: Transport,
  now: number,
): Promise<PlandrelConnection> {
  const form = {
    grant_type: "authorization_code",
    code,
    code_verifier: verifier,
    redirect_uri: PlandrelAPI.callbackURI,
  };
  const response = await transport(PlandrelAPI.tokenRequest(base, form)).catch(() => {
    throw new PlandrelError(
      "unavailable",
      "The Plandrel could not be reached to finish signing in. Check your connection and sign in again.",
    );
  });
  return decodeTokens(response, base, now, "The Plandrel did not accept this sign-in. Sign in again.");
}

/** Renews the tokens of a sign-in. Each refresh token works only once, so the new tokens are saved at once. */
export class PlandrelSession {
  private renewal: Promise<PlandrelConnection> | null = null;
  private isUnsaved = false;
  /** True once the service has ended the sign-in. Tokens that still arrive aren't saved. */
  private hasEnded = false;

  constructor(
    /** Current tokens and access rights. Changed only by this class. */
    public current: PlandrelConnection,
    private readonly options: SessionOptions,
  ) {}

  /** Returns an access token. `refused` is the token that the service has just rejected. */
  async accessToken(use: TokenUse = "fresh", refused = this.current.accessToken): Promise<string> {
    const { accessToken, accessExpires } = this.current;
    const life = accessExpires - this.options.now();
    if (use === "current") {
      if (life > 0) return accessToken;
      throw new PlandrelError("refused", SHOPIFY_ORDERS_SIGNED_OUT, { code: "token_expired" });
    }
    const mustRenew = use === "renewed" && (this.renewal !== null || refused === accessToken);
    if (life > LEAST_LIFE && !mustRenew) return accessToken;
    if (use === "joined") {
      const joined = await this.renewal?.catch(() => null);
      if (joined) return joined.accessToken;
      throw new PlandrelError("refused", AWAITING_RENEWAL, { code: "renewal_pending" });
    }
    const renewed = await this.renewed();
    return renewed.accessToken;
  }

  savePending(): void {
    if (this.isUnsaved) this.save();
  }

  /**
   * Tries again to save tokens that couldn't be saved. Returns a promise for the token renewal in flight, or null if
   * there is none.
   */
  settleAndSavePending(): Promise<void> | null {
    this.savePending();
    const settled = this.renewal?.catch(() => null);
    return settled?.then(() => this.savePending()) ?? null;
  }

  /** Removes an access right that the service no longer grants. */
  dropGrant(grant: "assistant" | "designs" | "salesOrders" | "zoho"): void {
    this.current = { ...this.current, [grant]: false };
    this.save();
  }

  /** Deletes the saved sign-in. Called when the service has ended it. */
  end(reason: string): void {
    this.hasEnded = true;
    this.clearSaveProblem();
    try {
      this.options.save(null);
    } catch {
      // If the saved sign-in can't be deleted, the service refuses it at the next start.
    }
    this.options.ended(reason);
  }

  /** Asks the service to end the sign-in. Ignores errors, because the app deletes the tokens anyway. */
  async revoke(): Promise<void> {
    await this.renewal?.catch(() => null);
    const { baseURL, refreshToken } = this.current;
    await this.options.transport(PlandrelAPI.revocationRequest(baseURL, refreshToken)).catch(() => null);
  }

  private renewed(): Promise<PlandrelConnection> {
    this.renewal ??= this.requestRenewal().finally(() => {
      this.renewal = null;
    });
    return this.renewal;
  }

  private async requestRenewal(): Promise<PlandrelConnection> {
    await null; // Lets `renewal` be set first, so that all further callers join this renewal.
    const { baseURL, refreshToken } = this.current;
    const began = this.options.now();
    const request = PlandrelAPI.tokenRequest(baseURL, { grant_type: "refresh_token", refresh_token: refreshToken });
    const response = await this.options.transport(request).catch(() => {
      throw new PlandrelError("unavailable", UNREACHABLE);
    });
    try {
      this.current = decodeTokens(response, baseURL, began, SIGNED_OUT, UNCONFIRMED);
    } catch (error) {
      if (error instanceof PlandrelError && error.kind === "signedOut") this.end(error.message);
      throw error;
    }
    this.save();
    return this.current;
  }

  private save(): void {
    if (this.hasEnded) return;
    try {
      this.options.save(this.current);
    } catch (error) {
      this.isUnsaved = true;
      this.options.saveProblem(
        `Tessan couldn't save its renewed Plandrel sign-in (${describe(error)}). It keeps working until Tessan quits and is saved again with each request; if Tessan quits first, sign in again in Settings → Plandrel.`,
      );
      return;
    }
    this.clearSaveProblem();
  }

  private clearSaveProblem(): void {
    if (!this.isUnsaved) return;
    this.isUnsaved = false;
    this.options.saveProblem(null);
  }
}
