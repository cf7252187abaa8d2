import { REPLACED } from "../../core/plandrel/sentences";
import { isSameTarget, type TargetID, targetText } from "../../core/squareSales/claim/claimTarget";
import { RunningClaim } from "../../core/squareSales/claim/runningClaims";
import { heldAfter, heldAfterRead, type ListRead } from "../../core/squareSales/hold/heldAfter";
import { HoldEnd } from "../../core/squareSales/hold/holdEnd";
import { HOLD_NOTICES, rivalNotice } from "../../core/squareSales/hold/holdNotices";
import { readOperation } from "../../core/squareSales/hold/operationStatus";
import { isDoubt, type Sent, sendHeld } from "../../core/squareSales/hold/sendHeld";
import { SquareHold } from "../../core/squareSales/hold/squareHold";
import { SquareHolds } from "../../core/squareSales/hold/squareHolds";
import type { AppModel } from "../appModel";
import { clock, generation, Task } from "../http/runtime";
import { SingleTask } from "../http/singleTask";
import type { PlandrelAccess } from "../plandrel/serviceAccess";
import { ClaimDoor } from "./claimDoor";
import { squareAccess } from "./squareAccess";
import type { SquareHoldStore } from "./squareHoldStore";

/**
 * Callback for the outcome of a request. `place` is the outcome's sequence number, which tells whether a loaded list is
 * newer.
 */
type OutcomeCallback = (hold: SquareHold, end: HoldEnd, place: number) => void;

interface SendContext {
  readonly access: PlandrelAccess;
  readonly holds: SquareHolds;
}

/** Message about the request `hold`. Shown under the row that the request is about. */
interface Told {
  readonly hold: SquareHold;
  readonly text: string;
}

interface HeldEvents {
  /** Returns whether the user may still send `hold`, a request about a Square sale. Called right before it is sent. */
  isOffered(hold: SquareHold): boolean;
  /** Called when a row has a new message, because the user may not be looking at that row. */
  told(hold: SquareHold): void;
}

/**
 * Sends requests to record or review Square sales. Saves each request on this computer until its outcome is known.
 * Never retries automatically.
 */
export class HeldOperations {
  /** Unfinished requests by organization ID. Kept when the user switches organization. */
  private readonly all = new Map<string, SquareHolds>();
  /** Messages under the rows in the lists of Square sales, by row ID. */
  private readonly notices = new Map<string, Told>();
  /** Pending checks of whether a request has succeeded, by the ID of its row in the lists of Square sales. */
  private readonly questions = new Map<string, SingleTask>();
  private readonly clearing = new Set<string>();
  private lastClear = Promise.resolve();
  private readonly door: ClaimDoor;

  constructor(
    private readonly app: Pick<AppModel, "knownClaims" | "notify" | "payments" | "quoteRequests" | "serviceAccess">,
    private readonly store: SquareHoldStore,
    private readonly events: HeldEvents,
  ) {
    this.door = new ClaimDoor(app);
  }

  /**
   * Returns the unfinished request for a row in the lists of Square sales. `key` is the row's ID. Null if there is no
   * such request.
   */
  find(key: string): SquareHold | null {
    const { access } = this.app.serviceAccess;
    return (access && this.of(access.zoho.organizationID).byKey.get(key)) ?? null;
  }

  /** Message that the invoice or quote is already being paid with a Square sale. Null if it isn't. */
  underWay(document: TargetID): string | null {
    const hold = [...this.current].find(each => SquareHold.isMovingTo(each, document));
    const target = hold && SquareHold.target(hold);
    if (!target) return null;
    const how = SquareHold.canClear(hold) ? RunningClaim.inDoubt : RunningClaim.underWay;
    return how(hold.seen?.name ?? "A Square sale", targetText(target));
  }

  get hasStopped(): boolean {
    return [...this.current].some(SquareHold.hasStopped);
  }

  get isRunning(): boolean {
    return [...this.current].some(SquareHold.isRunning);
  }

  /**
   * Message shown under a row in the lists of Square sales. Null if there is none, or if it is about a different
   * invoice or quote than `document`.
   */
  notice(key: string, document: TargetID | null): string | null {
    const told = this.notices.get(key);
    return told && isAbout(told.hold, document) ? told.text : null;
  }

  /** Names of the Square sales that have an unfinished request or a message, such as "Sale R1002". The keys are row IDs. */
  get names(): ReadonlyMap<string, string> {
    const told = [...this.notices.values()].map(({ hold }) => hold);
    return new Map([...told, ...this.current].map(hold => [hold.key, SquareHold.name(hold)]));
  }

  /** Sets the message that the lists of Square sales show about the request `hold`. Null removes the message. */
  say(hold: SquareHold, text: string | null): void {
    if (text === null) this.notices.delete(hold.key);
    else this.notices.set(hold.key, { hold, text });
  }

  /** Removes messages that the user has read. If `document` isn't null, messages about other documents are kept. */
  wasRead(document: TargetID | null, isUnread: (key: string) => boolean): void {
    for (const [key, { hold }] of this.notices) {
      if (isAbout(hold, document) && !isUnread(key)) this.notices.delete(key);
    }
  }

  /** Removes all messages about payments for the document, because it has been paid. */
  paid(document: TargetID): void {
    for (const [key, { hold }] of this.notices) {
      const target = SquareHold.target(hold);
      if (target && isSameTarget(target, document)) this.notices.delete(key);
    }
  }

  canResend(hold: SquareHold): boolean {
    return SquareHold.canResend(hold) && !this.clearing.has(hold.key);
  }

  canClear(hold: SquareHold): boolean {
    return SquareHold.canClear(hold) && !this.clearing.has(hold.key);
  }

  /**
   * Sends a new request to record or review a Square sale. Does nothing if an earlier request for the same row is
   * unfinished.
   */
  send(hold: SquareHold, landed: OutcomeCallback): void {
    const context = this.sendContextFor(hold);
    if (context && !context.holds.byKey.has(hold.key)) this.begin(context, hold, landed);
  }

  /** Sends the request again with its old key, so that the service can't carry it out twice. */
  resend(hold: SquareHold, landed: OutcomeCallback): void {
    const context = this.sendContextFor(hold);
    const held = context?.holds.byKey.get(hold.key);
    if (context && held && this.canResend(held)) this.begin(context, hold, landed);
  }

  /**
   * Asks the service for the status of unfinished requests that are due for a check. If `isAwaited` is true, running
   * requests are checked even earlier.
   */
  ask(landed: OutcomeCallback, isAwaited = false): void {
    const access = squareAccess(this.app);
    if (!access) return;
    const { organizationID } = access.zoho;
    for (const hold of this.recall(organizationID)?.byKey.values() ?? []) {
      const question = this.questions.get(hold.key) ?? new SingleTask();
      const isDue = SquareHold.isDue(hold, clock.now()) || (isAwaited && SquareHold.isRunning(hold));
      if (question.isUnderWay || !isDue) continue;
      this.questions.set(hold.key, question);
      question.start(() => readOperation(access.client, organizationID, hold), {
        done: status =>
          this.land(organizationID, hold, HoldEnd.ofStatus(hold, status, this.of(organizationID)), landed),
        failed: console.error,
      });
    }
  }

  /**
   * Updates the unfinished requests after a list of Square sales has loaded. Requests that the list shows as done are
   * removed.
   */
  listRead(read: ListRead): void {
    const { access } = this.app.serviceAccess;
    if (!access) return;
    const { organizationID } = access.zoho;
    const before = this.of(organizationID);
    const after = heldAfterRead(before, read);
    if (after === before) return;
    this.keep(organizationID, after);
    for (const hold of before.byKey.values()) {
      const isDone = hold.state === "unconfirmed" || hold.request === null || SquareHold.hasStopped(hold);
      if (!after.byKey.has(hold.key)) this.tell(hold, isDone ? null : HOLD_NOTICES.gone);
    }
  }

  /**
   * Deletes a saved request after the user has checked its outcome. Deletions run one at a time, because each rewrites
   * the whole file.
   */
  clear(key: string): void {
    const hold = this.find(key);
    const { access } = this.app.serviceAccess;
    if (!access || !hold || !this.canClear(hold)) return;
    this.clearing.add(key);
    this.notices.delete(key);
    const [isHere, before] = [this.stillHere(), this.lastClear];
    const clearing = new Task(async () => {
      await before;
      await this.questions.get(key)?.settled; // A pending status request may still find the operation running.
      const problem = await this.deleteSaved(access.zoho.organizationID, hold);
      this.clearing.delete(key);
      if (isHere() && problem !== null) this.tell(hold, problem);
      this.app.notify();
    });
    this.lastClear = clearing.done;
  }

  /** Clears the messages but keeps the unfinished requests. Their status is checked again after the next sign-in. */
  reset(): void {
    for (const question of this.questions.values()) question.cancel();
    this.notices.clear();
  }

  private begin({ access, holds }: SendContext, pressed: SquareHold, landed: OutcomeCallback): void {
    const { organizationID } = access.zoho;
    const said = this.notices.get(pressed.key);
    const isSeen = said && isAbout(said.hold, SquareHold.target(pressed));
    const hold = isSeen ? { ...pressed, shownWarnings: [...said.hold.shownWarnings, said.text] } : pressed;
    const isHere = this.stillHere();
    this.questions.get(hold.key)?.cancel();
    this.notices.delete(hold.key);
    this.all.set(organizationID, SquareHolds.with(holds, hold));
    new Task(async signal => {
      const isSaved = await this.store.save(organizationID, this.of(organizationID));
      const leave = () => sendHeld(access.client, organizationID, hold, () => this.objection(hold, isHere));
      const sent: Sent = isSaved
        ? await this.door.send(access, hold, signal, leave)
        : { kind: "unsent", message: HOLD_NOTICES.notSaved(this.store.whyUnsaved) };
      const end = HoldEnd.ofSent(hold, sent, this.of(organizationID), isHere());
      this.land(organizationID, hold, end, isHere() ? landed : null);
    });
  }

  /** Message explaining why the request can't be sent after all. Null if it can. */
  private objection(hold: SquareHold, isHere: () => boolean): string | null {
    if (!isHere()) return REPLACED;
    return this.app.serviceAccess.squareAccessMessage ?? (this.events.isOffered(hold) ? null : HOLD_NOTICES.notOffered);
  }

  /**
   * Saves the outcome of a request and passes it to `landed`, which is null if the user has signed out or switched the
   * organization.
   */
  private land(organizationID: string, hold: SquareHold, end: HoldEnd, landed: OutcomeCallback | null): void {
    const [before, place] = [this.of(organizationID), generation()];
    const after = heldAfter(before, hold, end, place, clock.now());
    if (after !== before) {
      this.keep(organizationID, after);
      if (landed) {
        if (end.notice === null) this.say(hold, this.lastingNotice(hold.key, end));
        else this.tell(hold, end.notice);
        const held = after.byKey.get(hold.key);
        const isNews = end.notice === null && held && held.state !== hold.state && this.canClear(held);
        if (isNews && SquareHold.hasStopped(held))
          this.app.knownClaims.lookAgain(); // Known claims show the stopped claim until it is resolved.
        else if (isNews) this.events.told(held);
        landed(hold, end, place);
      }
    }
    this.app.notify();
  }

  /**
   * Earlier message about a request, kept if a new status check brings no message. Null if there is none, or if it no
   * longer applies.
   */
  private lastingNotice(key: string, { next }: HoldEnd): string | null {
    const notice = this.notices.get(key)?.text ?? null;
    return next === "over" || notice === null || isDoubt(notice) ? null : notice;
  }

  private tell(hold: SquareHold, text: string | null): void {
    this.say(hold, text);
    if (text !== null) this.events.told(hold);
  }

  /** Deletes a request from the saved file. Returns an error message if that fails, otherwise null. */
  private async deleteSaved(organizationID: string, hold: SquareHold): Promise<string | null> {
    const holds = this.of(organizationID);
    const latest = holds.byKey.get(hold.key);
    if (!latest) return null;
    if (latest.state !== hold.state || latest.request !== hold.request) {
      const isSaved = await this.store.save(organizationID, holds);
      return isSaved ? HOLD_NOTICES.changedWhileCleared : HOLD_NOTICES.notCleared(this.store.whyUnsaved);
    }
    const cleared = SquareHolds.without(holds, hold.key);
    const isSaved = await this.store.save(organizationID, cleared);
    if (this.of(organizationID) !== holds) return this.deleteSaved(organizationID, hold); // Another save may have written it back.
    if (!isSaved) {
      await this.store.save(organizationID, holds);
      return HOLD_NOTICES.notCleared(this.store.whyUnsaved);
    }
    this.all.set(organizationID, cleared);
    return null;
  }

  /**
   * Returns what is needed to send the request. If it can't be sent now, shows the reason under its row and returns
   * null.
   */
  private sendContextFor(hold: SquareHold): SendContext | null {
    const access = squareAccess(this.app);
    const holds = access && this.recall(access.zoho.organizationID);
    const rival = holds && SquareHolds.rivalOf(holds, hold);
    if (access && holds && !rival) return { access, holds };
    if (rival) this.say(hold, rivalNotice(rival));
    else
      this.say(
        hold,
        access ? HOLD_NOTICES.notSaved(this.store.whyUnsaved) : this.app.serviceAccess.squareAccessMessage,
      );
    return null;
  }

  /** Unfinished requests of an organization. Null if the saved file can't be read. */
  private recall(organizationID: string): SquareHolds | null {
    const holds = this.all.get(organizationID) ?? this.store.read(organizationID);
    if (holds) this.all.set(organizationID, holds);
    return holds;
  }

  private of(organizationID: string): SquareHolds {
    return this.all.get(organizationID) ?? SquareHolds.none;
  }

  /**
   * Stores the unfinished requests in memory and on disk. If saving fails, the old file remains, and the app checks its
   * requests again after a restart.
   */
  private keep(organizationID: string, holds: SquareHolds): void {
    this.all.set(organizationID, holds);
    void this.store.save(organizationID, holds);
  }

  private get current(): Iterable<SquareHold> {
    const { access } = this.app.serviceAccess;
    return (access && this.recall(access.zoho.organizationID)?.byKey.values()) ?? [];
  }

  private stillHere(): () => boolean {
    const { payments } = this.app;
    const { generation: began } = payments;
    return () => began === payments.generation;
  }
}

/** False if the request pays a different invoice or quote than `document`. Otherwise true. */
function isAbout(hold: SquareHold, document: TargetID | null): boolean {
  const target = SquareHold.target(hold);
  return !document || !target || isSameTarget(target, document);
}
