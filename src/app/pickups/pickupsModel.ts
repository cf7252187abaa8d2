import { demoChange, demoPickups, demoPickupsAgain } from "../../core/pickups/demoPickups";
import { holdReasonPlace } from "../../core/pickups/holdReason";
import { Pickup } from "../../core/pickups/pickup";
import { PickupAction } from "../../core/pickups/pickupAction";
import type { PickupRequest } from "../../core/pickups/pickupRequest";
import { changePickup, readPickups } from "../../core/pickups/pickupRoutes";
import { PickupSchedule } from "../../core/pickups/pickupSchedule";
import { PickupTexts } from "../../core/pickups/pickupTexts";
import { afterSigningIn } from "../../core/plandrel/sentences";
import { RecordEditError } from "../../core/records/recordWrite";
import { describe } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import type { Comeback } from "../feature";
import { WritesOut } from "../plandrel/writesOut";
import { ListSheet } from "../shop/listSheet";

const GONE = "This pickup isn't on the schedule any more. Look for its sales order in Zoho.";

const UNREAD = "The schedule wasn't there yet, so nothing was changed. Try again.";

type PickupsSurroundings = Pick<
  AppModel,
  "connection" | "hand" | "notify" | "payments" | "refusals" | "serviceAccess" | "unsent" | "zohoChanges"
>;

/** Action whose result is unknown. `shown` is the pickup before the action. */
interface LostAction {
  readonly shown: Pickup;
  readonly action: PickupAction;
}

interface PickupNotice {
  /** Sales order number, such as "SO-501". */
  readonly number: string;
  readonly text: string;
  /** Null if it is known whether the action has succeeded. */
  readonly lost: LostAction | null;
}

/** Orders that customers pick up at the store. The user can put them on hold, or mark them as picked up or fulfilled. */
export class PickupsModel {
  readonly schedule: ListSheet<PickupSchedule>;
  /** Latest action that the user took on each pickup, by sales order ID. */
  private readonly actions = new Map<string, PickupAction>();
  /** Error message about the latest action on each pickup, by sales order ID. */
  private readonly notices = new Map<string, PickupNotice>();
  /** Error for an action that wasn't sent, because the pickup is no longer on the schedule or no schedule is loaded. */
  private unlisted: string | null = null;
  /** Result of the latest action, for screen readers. */
  outcome: string | null = null;
  private readonly writes: WritesOut;

  constructor(private readonly app: PickupsSurroundings) {
    this.writes = new WritesOut(app);
    this.schedule = new ListSheet({
      readUnder: () => app.serviceAccess.workUnder(app.serviceAccess.pickupsMessage),
      read: (_, signal, begin) => this.read(signal, begin),
      notify: () => app.notify(),
      keepsPage: true,
    });
  }

  /** Text such as "Holding…" while an action on the pickup is pending. Otherwise null. */
  progress(salesOrderID: string): string | null {
    const action = this.writes.isPending(salesOrderID) ? this.actions.get(salesOrderID) : undefined;
    return action ? PickupAction.progress(action) : null;
  }

  notice(salesOrderID: string): string | null {
    return this.notices.get(salesOrderID)?.text ?? null;
  }

  /** Message for the whole sheet. Includes errors of pickups that are no longer on the schedule and so have no row. */
  get sheetNotice(): string | null {
    const { page, notice } = this.schedule;
    const listed = new Set(page?.pickups.map(({ salesOrderID }) => salesOrderID));
    const left = [...this.notices].filter(([id]) => page && !listed.has(id));
    return notice ?? this.unlisted ?? (left.map(([, { number, text }]) => `${number}: ${text}`).join(" ") || null);
  }

  /** Takes an action on a pickup. Does nothing while another action on the same pickup is pending. */
  act(salesOrderID: string, request: PickupRequest): void {
    const { page } = this.schedule;
    if (this.writes.isPending(salesOrderID)) return;
    const shown = page?.pickups.find(each => each.salesOrderID === salesOrderID);
    this.notices.delete(salesOrderID);
    this.unlisted = null;
    this.outcome = null;
    // A reopened hold dialog can be confirmed before the schedule has loaded.
    if (!page) this.unlisted = UNREAD;
    else if (!shown) this.unlisted = GONE;
    else if (this.app.connection.isDemo) this.pretend(page, shown, request);
    else this.send(shown, request);
    this.app.notify();
  }

  close(): void {
    this.schedule.close();
    this.forgetNotices();
  }

  refresh(): void {
    this.forgetNotices();
    this.schedule.refresh();
  }

  lookAgain(): void {
    this.schedule.lookAgain();
  }

  /** Reloads the schedule after a new sign-in or a switch of organization. Called after every change in the app. */
  follow(): void {
    this.schedule.follow();
  }

  /**
   * Unsaved work to list in the warning before quitting. Always empty, because `Refusals` already warns about unread
   * messages.
   */
  readonly heldWork = [];

  putAside(): Comeback | null {
    const notices = [...this.notices];
    const bring = () => {
      for (const [id, notice] of notices) this.tell(id, { ...notice, text: afterSigningIn(notice.text) });
    };
    return notices.length > 0 ? { overPanel: false, bring } : null;
  }

  reset(): void {
    this.notices.clear();
    this.forgetNotices();
    this.schedule.forget();
  }

  /** Loads the schedule from the service. In the demo, returns made-up pickups with the user's changes. */
  private async read(signal: AbortSignal, begin: () => void): Promise<PickupSchedule> {
    const { access } = this.app.serviceAccess;
    if (!access) return this.schedule.page ? demoPickupsAgain(this.schedule.page) : demoPickups(Date.now());
    const before = [...this.notices];
    const read = await this.app.hand.whenAway(() => {
      begin();
      return readPickups(access.client, access.zoho.organizationID, signal);
    }, signal);
    const schedule = PickupSchedule.withRead(this.schedule.page, read);
    for (const each of schedule.pickups) this.app.zohoChanges.hear(Pickup.inZoho(each));
    for (const [id, notice] of before) if (this.notices.get(id) === notice) this.settle(id, notice, schedule);
    for (const { salesOrderID: id } of this.schedule.page?.pickups ?? []) {
      const isListed = schedule.pickups.some(({ salesOrderID }) => salesOrderID === id);
      if (!isListed) this.app.unsent.keep(holdReasonPlace(id), ""); // A pickup that has left the schedule needs no hold reason.
    }
    return schedule;
  }

  /**
   * Updates the error message of an action whose result was unknown. The reloaded schedule shows whether the action
   * succeeded.
   */
  private settle(salesOrderID: string, { number, text: said, lost }: PickupNotice, { pickups }: PickupSchedule): void {
    const latest = pickups.find(each => each.salesOrderID === salesOrderID);
    if (!lost || !latest) return;
    const text = this.found(latest, lost, said);
    if (text === null) this.notices.delete(salesOrderID);
    else this.notices.set(salesOrderID, { number, text, lost: null });
  }

  /** Returns what to tell the user once `latest` shows the result of a lost action. Null if it has succeeded. */
  private found(latest: Pickup, lost: LostAction, said: string): string | null {
    const text = PickupTexts.settled(said, lost.shown, lost.action, latest);
    if (text === null) this.done(latest, lost);
    return text ?? this.whyUnfulfilled(latest);
  }

  /** Why Zoho didn't fulfill the order. Null if it did, or if the row in the open sheet gives the reason. */
  private whyUnfulfilled(pickup: Pickup): string | null {
    return PickupTexts.unexplained(pickup) ?? (this.schedule.isOpen ? null : PickupTexts.error(pickup));
  }

  private pretend(schedule: PickupSchedule, shown: Pickup, request: PickupRequest): void {
    try {
      const page = demoChange(schedule, shown, request, Date.now());
      this.schedule.page = page;
      this.done(page.pickups.find(each => each.salesOrderID === shown.salesOrderID) ?? shown, request);
    } catch (error) {
      this.say(shown, describe(error));
    }
  }

  private send(shown: Pickup, request: PickupRequest): void {
    const { access } = this.app.serviceAccess;
    if (!access) return;
    const { salesOrderID } = shown;
    const write = async (isHere: () => boolean) => {
      try {
        return await changePickup(access.client, access.zoho.organizationID, shown, request, isHere);
      } finally {
        if (!isHere()) this.readAgain(); // After a new sign-in the answer is discarded, so reload the schedule.
      }
    };
    this.actions.set(salesOrderID, request.action);
    this.writes.send(salesOrderID, write, {
      name: `Pickup of ${PickupTexts.number(shown)}`,
      done: changed => {
        const { page } = this.schedule;
        this.schedule.page = page && PickupSchedule.withAnswer(page, changed);
        this.app.zohoChanges.hear(Pickup.inZoho(changed));
        this.done(changed, request);
        this.say(shown, this.whyUnfulfilled(changed));
      },
      failed: error => {
        const isLost = error instanceof RecordEditError && error.kind === "uncertain";
        const lost = isLost ? { shown, action: request.action } : null;
        const latest = this.schedule.page?.pickups.find(each => each.salesOrderID === salesOrderID);
        // With the same revision, the change may still arrive.
        if (lost && latest && latest.revision > shown.revision) this.say(shown, this.found(latest, lost, ""));
        else this.say(shown, describe(error), lost);
        if (error instanceof RecordEditError) this.readAgain();
      },
    });
  }

  /** Clears the sheet's messages, but keeps the unread ones in `notices`. */
  private forgetNotices(): void {
    for (const id of this.notices.keys()) if (!this.app.refusals.isUnread(refusalOf(id))) this.notices.delete(id);
    this.outcome = null;
    this.unlisted = null;
  }

  private done(changed: Pickup, { action }: Pick<PickupRequest, "action">): void {
    this.outcome = PickupTexts.outcome(changed);
    if (action === "hold") this.app.unsent.keep(holdReasonPlace(changed.salesOrderID), "");
  }

  private readAgain(): void {
    if (this.schedule.isOpen) this.schedule.refresh();
  }

  private say(pickup: Pickup, text: string | null, lost: PickupNotice["lost"] = null): void {
    if (text === null) return;
    this.tell(pickup.salesOrderID, { number: PickupTexts.number(pickup), text, lost });
  }

  private tell(salesOrderID: string, notice: PickupNotice): void {
    this.notices.set(salesOrderID, notice);
    const text = () => {
      const latest = this.notices.get(salesOrderID);
      return latest ? `Pickup of ${latest.number}: ${latest.text}` : null;
    };
    const place = { isInSight: () => this.schedule.isOpen, open: () => this.schedule.open() };
    const lookAgain = () => {
      if (this.notices.get(salesOrderID)?.lost) this.schedule.refresh();
    };
    this.app.refusals.add({ key: refusalOf(salesOrderID), text, lookAgain, place });
  }
}

const refusalOf = (salesOrderID: string) => `Pickup ${salesOrderID}`;
