import { heldBack, startMayHaveLanded } from "../../core/checkout/checkoutFailures";
import { readStart, type StartAnswer, startCheckout } from "../../core/checkout/checkoutRoutes";
import type { CheckoutStart } from "../../core/checkout/checkoutStart";
import { KnownCheckouts, type NumberedRequest } from "../../core/checkout/knownCheckouts";
import { PendingStart } from "../../core/checkout/pendingStart";
import { StartOutcome } from "../../core/checkout/startOutcome";
import { sleep } from "../../core/http/http";
import { checkoutNote, checkoutNotes, type MoneyNotes } from "../../core/owed/moneyNotes";
import { PlandrelError } from "../../core/plandrel/plandrelError";
import { describe } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import { NamedTasks } from "../http/namedTasks";
import type { MoneyNoteStore } from "../owed/moneyNoteStore";
import type { PlandrelAccess } from "../plandrel/serviceAccess";
import { WritesOut } from "../plandrel/writesOut";
import type { CheckoutRecords } from "./checkoutRecords";
import type { OtherWays } from "./otherWays";

/**
 * Request to put a quote on Square Register. `scope` identifies the quote even after the user has changed the
 * organization.
 */
interface SentStart {
  readonly quoteID: string;
  readonly scope: string;
  readonly operationKey: string;
}

/** Request to start a checkout that got no clear response. The app asks the service whether the checkout was started. */
interface LookUp {
  readonly start: SentStart;
  /** Time at which the request to start the checkout failed, in ms on the clock of `CheckoutRecords`. */
  readonly endedAt: number;
  /** `stalled`: the app has stopped asking until the user chooses Check again. */
  readonly state: "checking" | "preparing" | "stalled";
  /** Number of responses saying that the checkout is still being prepared, and the time of the first one. */
  readonly timesPreparing: number;
  readonly preparingSince: number;
}

/** Why the user can't start a checkout yet. `held`: the last attempt got no response and may still succeed. */
export type StartWait = LookUp["state"] | "held";

/** Puts quotes on Square Register. Prevents a second sale of a quote when a response is lost. */
export class CheckoutStarts {
  /**
   * State of the last request to start a checkout, for each sign-in, organization and quote. Kept when the user changes
   * the organization.
   */
  private readonly pending = new Map<string, PendingStart>();
  private readonly lookUps = new Map<string, LookUp>();
  private readonly asking = new NamedTasks();
  private readonly writes: WritesOut;
  private keepsOperationKeys = false;

  constructor(
    private readonly app: Pick<
      AppModel,
      "documents" | "notify" | "payments" | "quoteRequests" | "refusals" | "serviceAccess"
    >,
    private readonly records: CheckoutRecords,
    private readonly otherWays: OtherWays,
    private readonly notes: MoneyNoteStore,
    private readonly read: (quoteID: string) => void,
  ) {
    this.writes = new WritesOut(app);
  }

  isStarting(quoteID: string): boolean {
    return this.writes.isPending(quoteID) && !this.writes.isPendingFromBefore(quoteID);
  }

  /** Why a new checkout of the quote has to wait. Null if it needn't. */
  waitOf(quoteID: string): StartWait | null {
    const scope = this.app.serviceAccess.scopeOf(quoteID);
    const isHeld =
      this.writes.isPendingFromBefore(quoteID) || (scope !== null && this.pendingOf(scope).heldUntil !== null);
    return this.lookUps.get(quoteID)?.state ?? (isHeld ? "held" : null);
  }

  /** Asks the service whether it is still preparing a checkout of the quote that was started on this computer. */
  async isPreparing({ client, zoho: { organizationID } }: PlandrelAccess, quoteID: string): Promise<boolean> {
    for (const [name, key] of this.notesOf(organizationID, quoteID)) {
      const start = await readStart(client, organizationID, key);
      if (start?.state === "preparing") return true;
      await this.notes.forget(name);
    }
    return false;
  }

  start(quoteID: string): void {
    const { access, scope } = this.way(quoteID);
    if (!access || scope === null || this.writes.isPending(quoteID) || this.waitOf(quoteID)) return;
    const pending = PendingStart.begin(this.pendingOf(scope));
    this.pending.set(scope, pending);
    const start = { quoteID, scope, operationKey: pending.operationKey };
    const request = this.records.begin();
    const mayGo = () => this.way(quoteID).access !== null && this.records.known.live !== false;
    this.writes.send(quoteID, isHere => this.send(access, start, () => isHere() && mayGo()), {
      name: `Checkout of ${this.app.documents.quotes.record(quoteID)?.number}`,
      done: answer => this.started(start, answer, request),
      failed: error => this.failed(start, error),
      failedLate: error => {
        const next = startMayHaveLanded(error) ? "hold" : "over";
        this.settle(start, { ...StartOutcome.ofFailure(error, null), next }, this.records.now());
      },
    });
  }

  /** Asks the service once more whether the last request has started a checkout. Used after the app has given up asking. */
  checkAgain(quoteID: string): void {
    const lookUp = this.lookUps.get(quoteID);
    if (lookUp?.state === "stalled") this.ask({ ...lookUp, state: "checking", timesPreparing: 0 });
    this.app.notify();
  }

  /**
   * Asks the service again whether the last request has started a checkout, if that is still unknown. Call only while
   * the quote is on the screen.
   */
  inSight(quoteID: string): void {
    const lookUp = this.lookUps.get(quoteID);
    if (!lookUp || lookUp.state === "stalled" || this.asking.isUnderWay(quoteID)) return;
    const { timesPreparing, preparingSince } = lookUp;
    if (timesPreparing > 0 && PendingStart.hasStalled(preparingSince, this.records.now())) {
      this.lookUps.set(quoteID, { ...lookUp, state: "stalled" });
      this.app.notify();
    } else this.ask(lookUp);
  }

  /**
   * Checks whether the pending request to start a checkout has succeeded. Call this after each read of the quote's
   * checkouts.
   */
  quoteRead(quoteID: string, request: NumberedRequest): void {
    const { scope } = this.way(quoteID);
    const hasSale = KnownCheckouts.hasSale(this.records.known, quoteID);
    if (hasSale) this.endLookUp(quoteID);
    if (scope !== null) this.pending.set(scope, PendingStart.afterRead(this.pendingOf(scope), request, hasSale));
  }

  /**
   * Stops asking for the outcome of earlier requests. Their quotes usually stay blocked for 2 minutes, so that no
   * customer pays twice.
   */
  reset(): void {
    const outcome = StartOutcome.ofLostLookUp(this.keepsOperationKeys);
    for (const { start, endedAt } of this.lookUps.values()) this.settle(start, outcome, endedAt);
    this.asking.cancelAll();
    this.lookUps.clear();
    this.keepsOperationKeys = false;
  }

  /** Starts a checkout if nothing blocks the quote. Errors with the code `held_back` mean that no request was sent. */
  private async send(
    access: PlandrelAccess,
    { quoteID, operationKey }: SentStart,
    mayGo: () => boolean,
  ): Promise<StartAnswer> {
    const request = { organizationID: access.zoho.organizationID, quoteID, operationKey };
    let isLeaving = false;
    const start = async () => {
      const { settled, obstacle } = await this.otherWays.readObstacles(access, quoteID, mayGo);
      // The quote's section shows the obstacle.
      if (settled !== null || obstacle !== null) throw heldBack(settled ?? "");
      await this.notes.keep(checkoutNote(request.organizationID, quoteID, operationKey), operationKey);
      isLeaving = true;
      const answer = await startCheckout(access.client, request, mayGo);
      // Every user can now see the sale, so its notes are no longer needed.
      for (const [name] of this.notesOf(request.organizationID, quoteID)) await this.notes.forget(name);
      return answer;
    };
    try {
      return await this.app.quoteRequests.send([quoteID], "checkout", start);
    } catch (error) {
      throw isLeaving ? error : heldBack(describe(error));
    }
  }

  private started(start: SentStart, { checkout, start: status }: StartAnswer, request: NumberedRequest): void {
    if (status) this.keepsOperationKeys = true;
    const outcome = StartOutcome.ofCheckout(checkout);
    this.settle(start, outcome, this.records.now());
    this.records.know(KnownCheckouts.withAnswer(this.records.known, checkout, request));
    this.tell(start, outcome);
  }

  private failed(start: SentStart, error: unknown): void {
    const { quoteID } = start;
    const endedAt = this.records.now();
    const outcome = StartOutcome.ofFailure(error, this.records.known.live);
    if (error instanceof PlandrelError && error.code === "start_in_progress") this.keepsOperationKeys = true;
    if (this.isOpen(start)) {
      this.settle(start, outcome, endedAt);
      if (startMayHaveLanded(error)) this.records.doubt(quoteID);
      this.tell(start, outcome);
      if (outcome.problem === null) this.records.onNotice(quoteID, "start"); // The section shows what blocked the Start.
      if (outcome.next === "ask") {
        this.ask({ start, endedAt, state: "checking", timesPreparing: 0, preparingSince: 0 });
      }
    }
    this.read(quoteID);
  }

  private ask(lookUp: LookUp): void {
    const { start } = lookUp;
    const { quoteID, operationKey } = start;
    this.lookUps.set(quoteID, lookUp);
    const { access } = this.way(quoteID);
    if (!access) return; // `inSight` asks again later.
    const request = this.records.begin();
    const { account } = this.app.payments;
    const { checks } = account;
    const land = (status: CheckoutStart | null, outcome: StartOutcome) => {
      // Responses from before the last check of the account don't count. `inSight` asks again.
      if (checks === account.checks) this.lookedUp(lookUp, status, outcome, request);
      this.app.notify();
    };
    this.asking.start(quoteID, () => readStart(access.client, access.zoho.organizationID, operationKey), {
      done: status => {
        this.keepsOperationKeys = status !== null;
        land(status, StartOutcome.ofLookUp(status, quoteID));
      },
      failed: () => land(null, StartOutcome.ofLostLookUp(this.keepsOperationKeys)),
    });
  }

  private lookedUp(
    lookUp: LookUp,
    status: CheckoutStart | null,
    outcome: StartOutcome,
    request: NumberedRequest,
  ): void {
    const { start, endedAt } = lookUp;
    const { quoteID } = start;
    this.settle(start, outcome, endedAt);
    if (outcome.next === "wait") {
      this.wait(lookUp);
      return;
    }
    this.lookUps.delete(quoteID);
    if (status?.checkout?.quoteID === quoteID) {
      this.records.know(KnownCheckouts.withAnswer(this.records.known, status.checkout, request));
    }
    this.tell(start, outcome);
    this.read(quoteID);
  }

  private wait(lookUp: LookUp): void {
    const { quoteID } = lookUp.start;
    const { timesPreparing } = lookUp;
    const preparingSince = timesPreparing === 0 ? this.records.now() : lookUp.preparingSince;
    this.lookUps.set(quoteID, { ...lookUp, state: "preparing", timesPreparing: timesPreparing + 1, preparingSince });
    const again = () => this.app.notify(); // `inSight` asks again while the quote is on the screen.
    this.asking.start(quoteID, signal => sleep(PendingStart.waitAfter(timesPreparing), signal), {
      done: again,
      failed: again,
    });
  }

  private endLookUp(quoteID: string): void {
    this.asking.cancel(quoteID);
    this.lookUps.delete(quoteID);
  }

  private settle({ scope, operationKey }: SentStart, outcome: StartOutcome, endedAt: number): void {
    this.pending.set(scope, PendingStart.after(this.pendingOf(scope), operationKey, outcome, endedAt));
  }

  private tell({ quoteID }: SentStart, { problem }: StartOutcome): void {
    if (problem !== null) this.records.say(quoteID, { kind: "start", text: problem });
  }

  /** True until the outcome of this request to start a checkout is known. */
  private isOpen({ scope, operationKey }: SentStart): boolean {
    return this.pendingOf(scope).operationKey === operationKey;
  }

  private notesOf(organizationID: string, quoteID: string): MoneyNotes {
    const { notes } = this.notes;
    return notes ? checkoutNotes(notes, organizationID, quoteID) : new Map();
  }

  private pendingOf(scope: string): PendingStart {
    return this.pending.get(scope) ?? PendingStart.none;
  }

  /**
   * Returns `access` to the service, null while checkouts are unavailable. `scope` is an ID for the quote that includes
   * its organization.
   */
  private way(quoteID: string) {
    const { serviceAccess } = this.app;
    const access = serviceAccess.checkoutMessage === null ? serviceAccess.access : null;
    return { access, scope: serviceAccess.scopeOf(quoteID) };
  }
}
