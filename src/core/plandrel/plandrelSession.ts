import type { Transport } from "../http/transport";
import { describe } from "../values/errors";
import { PlandrelAPI } from "./plandrelAPI";
import { decodeTokens, type PlandrelConnection } from "./plandrelConnection";
import { PlandrelError } from "./plandrelError";
import { AWAITING_RENEWAL, SHOPIFY_ORDERS_SIGNED_OUT, SIGNED_OUT, UNCONFIRMED, UNREACHABLE } from "./sentences";

export interface SessionOptions {
  readonly transport: Transport;
  /** Saves the sign-in, or deletes the saved one for null. May throw. */
  readonly save: (connection: PlandrelConnection | null) => void;
  /** The sentence of a save that failed; null once one works again. */
  readonly saveProblem: (problem: string | null) => void;
  /** The sign-in can't be used any more, for this reason. */
  readonly ended: (reason: string) => void;
  readonly now: () => number;
}

/**
 * - `fresh`: renews when little of the token's life is left.
 * - `renewed`: renews now, or joins the renewal under way.
 * - `current`: neither renews nor waits.
 * - `joined`: never begins a renewal, but waits for one under way.
 */
export type TokenUse = "fresh" | "renewed" | "current" | "joined";

const LEAST_LIFE = 60_000;

/** Trades the code of a sign-in through the browser for its first tokens. */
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

/**
 * Keeps one sign-in's tokens fresh and saved. The service takes a refresh token once: each renewal brings the next one,
 * which is saved before any request gets the new access token.
 */
export class PlandrelSession {
  private renewal: Promise<PlandrelConnection> | null = null;
  private isUnsaved = false;
  /** The service ended the sign-in: whatever still arrives for it is not saved. */
  private hasEnded = false;

  constructor(
    /** Others only read it. */
    public current: PlandrelConnection,
    private readonly options: SessionOptions,
  ) {}

  /** `refused` is the token that the service just refused: a newer one is good enough for `renewed`. */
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

  /** For a quit: done when a renewal under way has been saved, null without one. Sends nothing and never fails. */
  settleAndSavePending(): Promise<void> | null {
    this.savePending();
    const settled = this.renewal?.catch(() => null);
    return settled?.then(() => this.savePending()) ?? null;
  }

  /** The service no longer grants it. */
  dropGrant(grant: "assistant" | "designs" | "salesOrders" | "zoho"): void {
    this.current = { ...this.current, [grant]: false };
    this.save();
  }

  /** The service ended the sign-in. */
  end(reason: string): void {
    this.hasEnded = true;
    this.clearSaveProblem();
    try {
      this.options.save(null);
    } catch {
      // What stays saved is refused at the next start.
    }
    this.options.ended(reason);
  }

  /** Asks the service to end the sign-in. Never fails: the app forgets it whatever the answer. */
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
    await null; // whoever asks from here on joins this renewal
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
