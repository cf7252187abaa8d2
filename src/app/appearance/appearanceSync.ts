import {
  type AccountAppearance,
  type AppearanceDocument,
  withoutThemes,
  withThemes,
} from "../../core/appearance/appearanceDocument";
import { isUnsent, type SyncState, turnedOff, turnedOn } from "../../core/appearance/syncState";
import { afterReading, afterSigningIn, type SyncQuestion, type SyncStep } from "../../core/appearance/syncStep";
import type { Theme } from "../../core/appearance/theme";
import { sleep } from "../../core/http/http";
import { deepEqual } from "../../core/values/equal";
import { withID } from "../../core/values/lists";
import type { AppModel } from "../appModel";
import { clock, isWithin } from "../http/runtime";
import { SingleTask } from "../http/singleTask";
import { AccountLook } from "./accountLook";
import type { AppearanceSyncStore } from "./appearanceSyncStore";

/** Ms to wait after a change before uploading it. Another change restarts the wait. */
const SAVE_DELAY = 2_000;
const CHECK_INTERVAL = 60_000;

const REMOVED = "Your Quorvel account keeps no appearance any more, so sync is off. Every device keeps its own.";
const REFUSED = "The Plandrel didn't take your last changes. They stay on this device.";
const NOT_HELD = "This device's appearance from before can't be read now. Try again, or press OK to keep this one.";

/** Syncs the appearance between the user's devices, through a copy in their account. */
export class AppearanceSync {
  /**
   * Asks whether to keep the appearance of this device or of the account. Null if there is nothing to ask. Automatic
   * uploads wait for the answer.
   */
  question: SyncQuestion | null = null;

  private readonly account: AccountLook;
  /** Latest known appearance of this device, kept to detect changes. */
  private look: AppearanceDocument;
  /** Message about sync for the user. Takes precedence over the error of a failed request. */
  private notice: string | null = null;
  /** Identifies the current sign-in and account. Null while sync isn't possible. */
  private signInKey: string | null = null;
  private checkedAt = 0;
  private readonly pause = new SingleTask();

  constructor(
    private readonly app: Pick<AppModel, "notify" | "payments" | "preferences" | "themes" | "toast">,
    private readonly store: AppearanceSyncStore,
  ) {
    this.account = new AccountLook(app.payments, () => app.notify());
    this.look = this.present;
    this.forgetLost();
  }

  /**
   * True if sync is on for the signed-in account. Until the service has reported the account, the last synced account
   * is assumed.
   */
  get isOn(): boolean {
    const { account } = this.store.state;
    const { email } = this.account;
    return account !== null && this.app.payments.isConnected && (!email || email === account);
  }

  get isOnForSomeoneElse(): boolean {
    return this.store.state.account !== null && !this.isOn;
  }

  /** Why sync can't be turned on now. Null if it can. */
  get blocker(): string | null {
    return this.account.blocker;
  }

  get isWorking(): boolean {
    return this.account.isUnderWay;
  }

  get status(): string | null {
    return this.notice ?? this.account.problem;
  }

  /** True if the user can delete the appearance from the account. An open `question` must be answered first. */
  get canRemove(): boolean {
    return this.isOn && this.account.copy !== null && !this.question;
  }

  /** True if signing in replaced this device's appearance, and the user can still restore the old one. */
  get hasSignInNotice(): boolean {
    return this.isOn && this.store.holdsLook;
  }

  /**
   * Starts syncing after a sign-in, and uploads changes of the appearance. Called after every change in the app, to
   * detect both.
   */
  follow(): void {
    const { blocker, email } = this.account;
    const signInKey = blocker === null && !this.isHeld ? `${this.app.payments.signInVersion}:${email}` : null;
    if (signInKey !== this.signInKey) {
      this.signInKey = signInKey;
      this.stop();
      if (signInKey !== null) this.startSyncing(email);
    }
    if (this.isHeld) return;
    const { present } = this;
    if (present.appearance === this.look.appearance && present.mode === this.look.mode) return;
    const before = this.look;
    this.look = present;
    if (this.store.state.account !== null && !deepEqual(present, before)) this.changed(before);
  }

  /** Checks whether another device has changed the appearance stored in the account. */
  check(): void {
    if (!this.isOn || this.isWorking || this.isHeld) return;
    this.checkedAt = clock.now();
    this.account.read(() => this.decide());
  }

  /** Checks the account for changes from other devices, at most once a minute. */
  tick(): void {
    this.follow(); // A file that another program had locked may be readable again.
    if (!isWithin(this.checkedAt, CHECK_INTERVAL)) this.check();
  }

  turnOn(): void {
    if (this.blocker !== null || this.isOn || this.isHeld) return;
    this.stop();
    const { state } = this.store;
    if (isUnsent(state)) this.store.keepUnsent(this.look);
    this.store.change(turnedOn(state, this.account.email));
    this.startSyncing(this.account.email);
  }

  /** Turns sync off without changing the appearance on this device or in the account. */
  turnOff(): void {
    const account = this.account.email || this.store.state.account;
    this.stop();
    if (account) this.store.change(turnedOff(this.store.state, account));
    this.app.notify();
  }

  answer(keepsDevice: boolean): void {
    if (!this.question) return;
    const { copy } = this.question;
    if (keepsDevice) this.push(copy.revision);
    else this.adopt(copy, []);
    this.app.notify();
  }

  removeFromAccount(): void {
    const { copy } = this.account;
    if (!copy || !this.canRemove) return;
    this.account.remove(copy.revision, answer => {
      if (answer.kind === "refused") this.notice = answer.message;
      else if (answer.copy) {
        this.decide(); // Another device has just changed the copy. Its changes may exist nowhere else, so they are applied here before the deletion.
        this.removeFromAccount();
      } else this.endRemoved();
    });
  }

  /** Turns sync off and restores the appearance that this device had before the sign-in. */
  turnOffAfterSignIn(): void {
    if (!this.store.holdsLook) return;
    const held = this.isHeld ? null : this.store.heldLook();
    if (!held) {
      this.notice = NOT_HELD;
      this.app.notify();
      return;
    }
    const { themes } = this.store.state;
    const unsent = this.look.appearance.themes.filter(({ id }) => !themes.includes(id));
    this.turnOff();
    this.wear(withThemes(held, unsent));
    this.dismissSignInNotice();
  }

  dismissSignInNotice(): void {
    this.store.releaseLook();
    if (this.notice === NOT_HELD) this.notice = null;
    this.app.notify();
  }

  private get present(): AppearanceDocument {
    return { appearance: this.app.themes.settings, mode: this.app.preferences.current.appearance };
  }

  /** True while another program locks a settings file, so that this device's appearance or its sync state is unknown. */
  private get isHeld(): boolean {
    return [this.app.themes, this.app.preferences, this.store].some(({ isHeld }) => isHeld);
  }

  /**
   * Starts syncing with the signed-in account, unless sync is off for it. May replace this device's appearance with the
   * account's.
   */
  private startSyncing(email: string): void {
    const { store, present: look } = this;
    const { state } = store;
    const unsent = store.unsentOf(email);
    if (state.account === email) {
      if (unsent) this.wear(withThemes(look, unsent.look.appearance.themes)); // The app may have ended before all of these themes were saved.
      store.releaseUnsent(email);
      this.check();
      return;
    }
    if (state.off.includes(email)) return;
    const isOthers = isUnsent(state);
    const isKept = !isOthers || store.keepUnsent(look);
    if (unsent) {
      const made = look.appearance.themes.filter(({ id }) => !isOthers && !state.themes.includes(id));
      this.wear(withThemes(unsent.look, made));
      store.change({ ...unsent.state, off: state.off });
      store.releaseUnsent(email);
      this.check();
      return;
    }
    if (isOthers && isKept) this.wear(withoutThemes(look));
    store.change(turnedOn(state, email));
    const step = () => afterSigningIn(this.account.copy, this.look, state.themes);
    this.account.read(() => this.carryOut(this.holdingLook(step(), isKept)));
  }

  /**
   * Backs up this device's appearance before `step` replaces it. Without a backup, the user is asked first. `isKept` is
   * false if an earlier backup failed.
   */
  private holdingLook(step: SyncStep, isKept: boolean): SyncStep {
    if (step.kind !== "adopt") return step;
    if (!isKept || !this.store.holdLook(this.look)) {
      return { kind: "ask", question: { reason: "turningOn", copy: step.copy } };
    }
    this.app.toast.show("Using your Quorvel account's appearance. Settings → Appearance can turn sync off.");
    return step;
  }

  private decide(): void {
    const { copy, isOwn, hasSeenCopy } = this.account;
    const { state } = this.store;
    const matched = copy && isOwn ? { ...state, revision: copy.revision } : state;
    this.carryOut(afterReading(copy, this.look, matched, hasSeenCopy));
  }

  private carryOut(step: SyncStep): void {
    this.question = step.kind === "ask" ? step.question : null;
    switch (step.kind) {
      case "push":
        if (this.store.state.refused) this.notice ??= REFUSED;
        else this.push(step.baseRevision);
        return;
      case "remember":
        this.matched(step.revision);
        return;
      case "adopt":
        this.adopt(step.copy, step.made);
        return;
      case "removed":
        this.endRemoved();
    }
  }

  private changed(before: AppearanceDocument): void {
    this.notice = null;
    const deleted = before.appearance.themes.filter(({ id }) => !withID(this.look.appearance.themes, id));
    const themes = this.store.state.themes.filter(id => !withID(deleted, id));
    this.change({ pending: true, refused: false, themes });
    this.pushSoon();
  }

  private pushSoon(): void {
    this.pause.start(signal => sleep(SAVE_DELAY, signal), { done: () => this.pushPending(), failed: console.error });
  }

  /**
   * Uploads a pending change of the appearance. After a restart, first checks the account, so that themes lost on this
   * device aren't deleted there.
   */
  private pushPending(): void {
    const { pending, refused, revision } = this.store.state;
    if (!this.isOn || !pending || refused || this.question || this.isWorking) return;
    if (this.account.copy || revision === 0) this.push(revision);
    else this.check();
  }

  private push(baseRevision: number): void {
    const { look } = this;
    this.account.save(look, baseRevision, answer => {
      if (answer.kind === "done") this.matched(answer.copy.revision, look);
      else if (answer.kind === "conflict") this.decide();
      else {
        this.notice = answer.message;
        this.change({ pending: true, refused: true });
      }
    });
  }

  private adopt(copy: AccountAppearance, made: readonly Theme[]): void {
    this.wear(withThemes(copy.document, made));
    this.matched(copy.revision, copy.document); // Prevents uploading the appearance that was just received.
  }

  private wear({ appearance, mode }: AppearanceDocument): void {
    this.app.themes.replace(appearance);
    this.app.preferences.change({ appearance: mode });
  }

  /** Saves the result of a successful sync. `look` is the appearance that the account now contains. */
  private matched(revision: number, look = this.look): void {
    this.question = null;
    this.notice = null;
    const pending = !deepEqual(look, this.look);
    const shared = look.appearance.themes.filter(({ id }) => withID(this.look.appearance.themes, id));
    this.change({ revision, pending, refused: false, themes: shared.map(({ id }) => id) });
    if (pending) this.pushSoon();
    else this.pause.cancel();
  }

  /**
   * Discards the pending upload if the appearance file was lost, so that defaults don't overwrite the account's
   * appearance.
   */
  private forgetLost(): void {
    const { pending, themes } = this.store.state;
    const { isKnown } = this.app.themes;
    if (pending && themes.length > 0 && !isKnown && !this.isHeld) this.change({ pending: false, refused: false });
  }

  private endRemoved(): void {
    this.turnOff();
    this.notice = REMOVED;
  }

  private change(changes: Partial<SyncState>): void {
    this.store.change({ ...this.store.state, ...changes });
  }

  private stop(): void {
    this.account.forget();
    this.pause.cancel();
    this.question = null;
    this.notice = null;
  }
}
