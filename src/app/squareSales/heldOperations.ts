import { REPLACED } from "../../core/plandrel/sentences";
import { heldAfter, heldAfterRead, type ListRead } from "../../core/squareSales/heldAfter";
import { HoldEnd } from "../../core/squareSales/holdEnd";
import { HOLD_NOTICES } from "../../core/squareSales/holdNotices";
import { readOperation } from "../../core/squareSales/operationStatus";
import { isDoubt, type Sent, sendHeld } from "../../core/squareSales/sendHeld";
import { SquareHold } from "../../core/squareSales/squareHold";
import { SquareHolds } from "../../core/squareSales/squareHolds";
import type { AppModel } from "../appModel";
import { Errand } from "../http/errand";
import { clock, generation, Task } from "../http/runtime";
import type { PlandrelAccess } from "../plandrel/serviceAccess";
import { squareAccess } from "./squareAccess";
import type { SquareHoldStore } from "./squareHoldStore";

/** What came of an operation, for somebody who still works where it began. The place is that of `ShownList`. */
type Landed = (hold: SquareHold, end: HoldEnd, place: number) => void;

interface Way {
  readonly access: PlandrelAccess;
  readonly holds: SquareHolds;
}

/**
 * Claims and review actions. Each is on the device before it is sent, and until it is known how it ended. Only a person sends
 * one again.
 */
export class HeldOperations {
  /** By organization, once they have been read. They outlast the person's work there. */
  private readonly all = new Map<string, SquareHolds>();
  /** By the ID of the row under which they stand. */
  private readonly notices = new Map<string, string>();
  /** To the service, by the ID of the row that each is about. */
  private readonly questions = new Map<string, Errand>();
  private readonly clearing = new Set<string>();
  private lastClear = Promise.resolve();

  constructor(
    private readonly app: Pick<AppModel, "notify" | "payments" | "serviceAccess">,
    private readonly store: SquareHoldStore,
    /** Whether the person may do that now. Asked right before it leaves. */
    private readonly isOffered: (hold: SquareHold) => boolean,
  ) {}

  /** By the ID of its payment or its review item. */
  find(key: string): SquareHold | null {
    const { access } = this.app.serviceAccess;
    return (access && this.of(access.zoho.organizationID).byKey.get(key)) ?? null;
  }

  notice(key: string): string | null {
    return this.notices.get(key) ?? null;
  }

  /** In place of what was said before. */
  say(key: string, notice: string | null): void {
    if (notice === null) this.notices.delete(key);
    else this.notices.set(key, notice);
  }

  canResend(hold: SquareHold): boolean {
    return SquareHold.canResend(hold) && !this.clearing.has(hold.key);
  }

  canClear(hold: SquareHold): boolean {
    return SquareHold.canClear(hold) && !this.clearing.has(hold.key);
  }

  /** Nothing is sent for a sale or an item for which something is held already. */
  send(hold: SquareHold, landed: Landed): void {
    const way = this.wayFor(hold.key);
    if (way && !way.holds.byKey.has(hold.key)) this.begin(way, hold, landed);
  }

  /** The same request, under the same operation key. */
  resend(key: string, landed: Landed): void {
    const way = this.wayFor(key);
    const hold = way?.holds.byKey.get(key);
    if (way && hold && this.canResend(hold)) this.begin(way, SquareHold.resent(hold), landed);
  }

  /** Asks the service how those stand that are due. */
  ask(landed: Landed): void {
    const access = squareAccess(this.app);
    if (!access) return;
    const { organizationID } = access.zoho;
    for (const hold of this.recall(organizationID)?.byKey.values() ?? []) {
      const question = this.questions.get(hold.key) ?? new Errand();
      if (question.isUnderWay || !SquareHold.isDue(hold, clock.now())) continue;
      this.questions.set(hold.key, question);
      question.start(() => readOperation(access.client, organizationID, hold), {
        done: status =>
          this.land(organizationID, hold, HoldEnd.ofStatus(hold, status, this.of(organizationID)), landed),
        failed: console.error,
      });
    }
  }

  /** Lets go of what a list shows as done. */
  listRead(read: ListRead): void {
    const { access } = this.app.serviceAccess;
    if (!access) return;
    const { organizationID } = access.zoho;
    const before = this.of(organizationID);
    const after = heldAfterRead(before, read);
    if (after === before) return;
    this.keep(organizationID, after);
    for (const key of before.byKey.keys()) if (!after.byKey.has(key)) this.say(key, null);
  }

  /** The person has looked where it stands. One at a time, so that each knows what the device has. */
  clear(key: string): void {
    const hold = this.find(key);
    const { access } = this.app.serviceAccess;
    if (!access || !hold || !this.canClear(hold)) return;
    this.clearing.add(key);
    this.say(key, null);
    const [isHere, before] = [this.stillHere(), this.lastClear];
    const clearing = new Task(async () => {
      await before;
      await this.questions.get(key)?.settled; // It may be running after all.
      const problem = await this.letGo(access.zoho.organizationID, hold);
      this.clearing.delete(key);
      if (isHere() && problem !== null) this.say(key, problem);
      this.app.notify();
    });
    this.lastClear = clearing.done;
  }

  /** What is held stays. Whoever comes back has it asked about again. */
  reset(): void {
    for (const question of this.questions.values()) question.cancel();
    this.notices.clear();
  }

  private begin({ access, holds }: Way, hold: SquareHold, landed: Landed): void {
    const { organizationID } = access.zoho;
    const isHere = this.stillHere();
    this.questions.get(hold.key)?.cancel();
    this.say(hold.key, null);
    this.all.set(organizationID, SquareHolds.with(holds, hold));
    new Task(async () => {
      const isSaved = await this.store.save(organizationID, this.of(organizationID));
      const sent: Sent = isSaved
        ? await sendHeld(access.client, organizationID, hold, () => this.objection(hold, isHere))
        : { kind: "unsent", message: HOLD_NOTICES.notSaved };
      const end = HoldEnd.ofSent(hold, sent, this.of(organizationID), isHere());
      this.land(organizationID, hold, end, isHere() ? landed : null);
    });
  }

  /** Why it mustn't leave after all. */
  private objection(hold: SquareHold, isHere: () => boolean): string | null {
    if (!isHere()) return REPLACED;
    return this.app.serviceAccess.squareAccessMessage ?? (this.isOffered(hold) ? null : HOLD_NOTICES.notOffered);
  }

  /** `landed` is null for somebody who works elsewhere by now. */
  private land(organizationID: string, hold: SquareHold, end: HoldEnd, landed: Landed | null): void {
    const [before, place] = [this.of(organizationID), generation()];
    const after = heldAfter(before, hold, end, place, clock.now());
    if (after !== before) {
      this.keep(organizationID, after);
      if (landed) {
        this.say(hold.key, end.notice ?? this.lastingNotice(hold.key, end));
        landed(hold, end, place);
      }
    }
    this.app.notify();
  }

  /** Why something was refused stays said while the service is only asked how it stands. A doubt ends with the answer. */
  private lastingNotice(key: string, { next }: HoldEnd): string | null {
    const notice = this.notice(key);
    return next === "over" || notice === null || isDoubt(notice) ? null : notice;
  }

  /** Gives why it is still held, or null. */
  private async letGo(organizationID: string, hold: SquareHold): Promise<string | null> {
    const holds = this.of(organizationID);
    const latest = holds.byKey.get(hold.key);
    if (!latest) return null;
    if (latest.state !== hold.state || latest.request !== hold.request) {
      const isSaved = await this.store.save(organizationID, holds);
      return isSaved ? HOLD_NOTICES.changedWhileCleared : HOLD_NOTICES.notCleared;
    }
    const cleared = SquareHolds.without(holds, hold.key);
    const isSaved = await this.store.save(organizationID, cleared);
    if (this.of(organizationID) !== holds) return this.letGo(organizationID, hold); // Another save has put it back.
    if (!isSaved) {
      await this.store.save(organizationID, holds);
      return HOLD_NOTICES.notCleared;
    }
    this.all.set(organizationID, cleared);
    return null;
  }

  /** Null when nothing can be sent now. The row then says why. */
  private wayFor(key: string): Way | null {
    const access = squareAccess(this.app);
    const holds = access && this.recall(access.zoho.organizationID);
    if (access && holds) return { access, holds };
    this.say(key, access ? HOLD_NOTICES.notSaved : this.app.serviceAccess.squareAccessMessage);
    return null;
  }

  /** Null while what the device has of them can't be read. It is tried again each time. */
  private recall(organizationID: string): SquareHolds | null {
    const holds = this.all.get(organizationID) ?? this.store.read(organizationID);
    if (holds) this.all.set(organizationID, holds);
    return holds;
  }

  private of(organizationID: string): SquareHolds {
    return this.all.get(organizationID) ?? SquareHolds.none;
  }

  /** If it can't be saved, the next start has the holds from before, and asks about them again. */
  private keep(organizationID: string, holds: SquareHolds): void {
    this.all.set(organizationID, holds);
    void this.store.save(organizationID, holds);
  }

  private stillHere(): () => boolean {
    const { payments } = this.app;
    const { generation: began } = payments;
    return () => began === payments.generation;
  }
}
