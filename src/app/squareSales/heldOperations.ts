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

/** Callback for the outcome of a claim or review action. `place` is a sequence number that orders all reads and writes. */
type OutcomeCallback = (hold: SquareHold, end: HoldEnd, place: number) => void;

interface SendContext {
  readonly access: PlandrelAccess;
  readonly holds: SquareHolds;
}

/** Message under a row. `hold` identifies the row, even after the row has left its list. */
interface Told {
  readonly hold: SquareHold;
  readonly text: string;
}

interface HeldEvents {
  /** Whether the user may still take this action. Checked right before the request is sent. */
  isOffered(hold: SquareHold): boolean;
  /** Called when a sale or review item has a message that the user may not be looking at. */
  told(hold: SquareHold): void;
}

/**
 * Sends claims of Square sales and review actions. Saves each on this computer until its outcome is known. Only the
 * user can trigger a retry.
 */
export class HeldOperations {
  /** Unfinished operations by organization ID. Kept when the user switches organization. */
  private readonly all = new Map<string, SquareHolds>();
  /** Messages by the ID of the sale or review item under which they are shown. */
  private readonly notices = new Map<string, Told>();
  /** Pending status requests, by the ID of the sale or review item. */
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

  /** Finds the unfinished operation of a Square payment or review item by its ID. */
  find(key: string): SquareHold | null {
    const { access } = this.app.serviceAccess;
    return (access && this.of(access.zoho.organizationID).byKey.get(key)) ?? null;
  }

  /**
   * Explains that a Square sale is being claimed for the document, so no other payment may be requested. Null if none
   * is.
   */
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

  /** Message under a row in the claim sheet of `document`, or in the full lists if `document` is null. */
  notice(key: string, document: TargetID | null): string | null {
    const told = this.notices.get(key);
    return told && isAbout(told.hold, document) ? told.text : null;
  }

  /** Names of all sales and review items with an unfinished operation or a message, by ID. */
  get names(): ReadonlyMap<string, string> {
    const told = [...this.notices.values()].map(({ hold }) => hold);
    return new Map([...told, ...this.current].map(hold => [hold.key, SquareHold.name(hold)]));
  }

  /** Replaces the message under the row. Null removes it. */
  say(hold: SquareHold, text: string | null): void {
    if (text === null) this.notices.delete(hold.key);
    else this.notices.set(hold.key, { hold, text });
  }

  /**
   * Removes messages that the user has read. Called on leaving the claim sheet of `document`, or the full lists if it
   * is null.
   */
  wasRead(document: TargetID | null, isUnread: (key: string) => boolean): void {
    for (const [key, { hold }] of this.notices) {
      if (isAbout(hold, document) && !isUnread(key)) this.notices.delete(key);
    }
  }

  /** Removes all messages about claims for a document that has now been paid. */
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

  /** Does nothing if the sale or review item already has an unfinished operation. */
  send(hold: SquareHold, landed: OutcomeCallback): void {
    const way = this.sendContextFor(hold);
    if (way && !way.holds.byKey.has(hold.key)) this.begin(way, hold, landed);
  }

  /** Repeats the request with its old operation key, so that the service can't carry it out twice. */
  resend(hold: SquareHold, landed: OutcomeCallback): void {
    const way = this.sendContextFor(hold);
    const held = way?.holds.byKey.get(hold.key);
    if (way && held && this.canResend(held)) this.begin(way, hold, landed);
  }

  /** Asks the service for the status of operations that are due for a check. `isAwaited` includes all running ones. */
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

  /** Removes claims and review actions that a newly loaded list shows as done. */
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
   * Deletes an operation whose outcome the user has checked. Deletions run one at a time, because each saves the whole
   * list.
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

  /** Keeps unfinished operations. Their status is checked again after the next sign-in. */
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

  /** Reason to cancel the request right before sending. Null if it may be sent. */
  private objection(hold: SquareHold, isHere: () => boolean): string | null {
    if (!isHere()) return REPLACED;
    return this.app.serviceAccess.squareAccessMessage ?? (this.events.isOffered(hold) ? null : HOLD_NOTICES.notOffered);
  }

  /** Applies the outcome of an operation. `landed` is null if the user has switched sign-in or organization meanwhile. */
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
   * Message to keep when a status check brings no new one. Null if the operation is over, or if the old message only
   * said that the outcome was unknown.
   */
  private lastingNotice(key: string, { next }: HoldEnd): string | null {
    const notice = this.notices.get(key)?.text ?? null;
    return next === "over" || notice === null || isDoubt(notice) ? null : notice;
  }

  private tell(hold: SquareHold, text: string | null): void {
    this.say(hold, text);
    if (text !== null) this.events.told(hold);
  }

  /** Deletes the saved operation. Returns an error message if that fails, otherwise null. */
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

  /** Null if nothing can be sent now. The reason is then shown under the row. */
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

  /** Unfinished operations of an organization. Null if the saved file can't be read, which is tried again on each call. */
  private recall(organizationID: string): SquareHolds | null {
    const holds = this.all.get(organizationID) ?? this.store.read(organizationID);
    if (holds) this.all.set(organizationID, holds);
    return holds;
  }

  private of(organizationID: string): SquareHolds {
    return this.all.get(organizationID) ?? SquareHolds.none;
  }

  /** A failed save does no harm: after a restart, the status of the older saved operations is checked again. */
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

/** True if the operation pays this document or names none, or if `document` is null. */
function isAbout(hold: SquareHold, document: TargetID | null): boolean {
  const target = SquareHold.target(hold);
  return !document || !target || isSameTarget(target, document);
}
