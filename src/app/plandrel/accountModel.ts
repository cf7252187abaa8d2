import { type PlandrelAccount, readAccount } from "../../core/plandrel/account";
import type { PlandrelClient } from "../../core/plandrel/plandrelClient";
import type { SalesRep } from "../../core/quotePicture/picture";
import { deepEqual } from "../../core/values/equal";
import { describe } from "../../core/values/errors";
import { clock, isWithin, Task } from "../http/runtime";
import { FRESH_FOR } from "../zoho/listSync";

interface AccountEvents {
  notify(): void;
  /** `isFirst` in this sign-in. */
  read(isFirst: boolean): void;
}

/** What the service says of the person who is signed in. */
export class AccountModel {
  /** From the last read that succeeded in this sign-in. */
  latest: PlandrelAccount | null = null;
  /** Why the last read failed. It stands until one succeeds. */
  problem: string | null = null;
  isLoading = false;
  /** Grows with each read and each sign-in: what a feature read under an older one may be out of date. */
  checks = 0;
  private lastRead = Number.NEGATIVE_INFINITY;
  private isLooking = false;

  constructor(private readonly events: AccountEvents) {}

  /** False while it is read again: it may name another organization by then. */
  get isCurrent(): boolean {
    return this.latest !== null && !this.isLoading && this.problem === null;
  }

  /** Null after a failed read too, so that no contact is printed that was removed since. */
  get salesRep(): SalesRep | null {
    return this.problem === null ? (this.latest?.rep ?? null) : null;
  }

  /** It is old, or something stands in the way that an administrator or the network may have mended. */
  private get isDue(): boolean {
    const isWanting = this.problem !== null || !this.latest?.configured || this.latest.booksOrganizationID === null;
    return isWanting || !isWithin(this.lastRead, FRESH_FOR);
  }

  /** Another sign-in takes over, or none. The answer to a read under way is dropped. */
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

  /** As a list is read that somebody looks at: nothing waits for it, and only another answer changes anything. */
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
