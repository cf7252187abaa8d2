import { type PlandrelAccount, readAccount } from "../../core/plandrel/account";
import type { PlandrelClient } from "../../core/plandrel/plandrelClient";
import type { SalesRep } from "../../core/quotePicture/picture";
import { deepEqual } from "../../core/values/equal";
import { describe } from "../../core/values/errors";
import { clock, isWithin, Task } from "../http/runtime";
import { FRESH_FOR } from "../zoho/listSync";

interface AccountEvents {
  notify(): void;
  /**
   * Called when the account was loaded or has changed. `isFirst` is true for the first load after a sign-in or the
   * start of the app.
   */
  read(isFirst: boolean): void;
}

/** Loads the account of the signed-in user from the service. */
export class AccountModel {
  /** Null until the account has loaded for this sign-in. A failed refresh keeps the old data. */
  latest: PlandrelAccount | null = null;
  /** Error message if the account couldn't be loaded, otherwise null. Failed background refreshes don't change it. */
  problem: string | null = null;
  isLoading = false;
  /** Increases when the account is loaded or the sign-in changes. Features then reload their own data. */
  checks = 0;
  private lastRead = Number.NEGATIVE_INFINITY;
  private isLooking = false;

  constructor(private readonly events: AccountEvents) {}

  /**
   * True if the account is loaded. False during a reload and after a failed one, because the user may now work in
   * another organization.
   */
  get isCurrent(): boolean {
    return this.latest !== null && !this.isLoading && this.problem === null;
  }

  /** Salesperson's contact details for quote pictures and messages. Null if unknown or possibly outdated. */
  get salesRep(): SalesRep | null {
    return this.problem === null ? (this.latest?.rep ?? null) : null;
  }

  /** True if the account should be reloaded, because it is old, incomplete or failed to load. */
  private get isDue(): boolean {
    const isWanting = this.problem !== null || !this.latest?.configured || this.latest.booksOrganizationID === null;
    return isWanting || !isWithin(this.lastRead, FRESH_FOR);
  }

  /** Clears the account and ignores pending responses. Called when the sign-in changes or ends. */
  reset(): void {
    this.checks += 1;
    this.latest = null;
    this.problem = null;
    this.isLoading = false;
  }

  read(client: PlandrelClient): void {
    this.checks += 1;
    const check = this.checks;
    this.isLoading = true;
    this.events.notify();
    new Task(async () => {
      const [answer] = await Promise.allSettled([readAccount(client)]);
      if (check !== this.checks) return;
      if (answer.status === "fulfilled") this.keep(answer.value);
      else this.fail(answer.reason);
    });
  }

  /**
   * Refreshes the account in the background if it is old, incomplete or failed to load. Changes nothing if the request
   * fails.
   */
  lookAgain(client: PlandrelClient): void {
    if (this.isLoading || this.isLooking || !this.isDue) return;
    const check = this.checks;
    this.isLooking = true;
    new Task(async () => {
      const account = await readAccount(client).catch(() => null);
      this.isLooking = false;
      if (check !== this.checks || !account) return;
      this.lastRead = clock.now();
      if (this.problem === null && deepEqual(account, this.latest)) return;
      this.checks += 1;
      this.keep(account);
    });
  }

  private keep(account: PlandrelAccount): void {
    const isFirst = this.latest === null;
    this.latest = account;
    this.lastRead = clock.now();
    this.problem = null;
    this.isLoading = false;
    this.events.notify();
    this.events.read(isFirst);
  }

  private fail(error: unknown): void {
    this.problem = describe(error);
    this.isLoading = false;
    this.events.notify();
  }
}
