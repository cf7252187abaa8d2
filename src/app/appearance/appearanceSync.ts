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

/** A change waits this long for the next one. */
const SAVE_DELAY = 2_000;
const CHECK_INTERVAL = 60_000;

const REMOVED = "Your Quorvel account keeps no appearance any more, so sync is off. Every device keeps its own.";
const REFUSED = "The Plandrel didn't take your last changes. They stay on this device.";
const NOT_HELD = "This device's appearance from before can't be read now. Try again, or press OK to keep this one.";

/**
 * Gives all devices of an account the same look. Each has the whole of it, and the account a copy; what is to be done when
 * the two differ is a function of both (`afterReading`).
 */
export class AppearanceSync {
  /** Waits for `answer`. Nothing is sent by itself meanwhile. */
  question: SyncQuestion | null = null;

  private readonly account: AccountLook;
  /** This device's, after the latest change. */
  private look: AppearanceDocument;
  /** What the person should know, besides why the account can't be reached. */
  private news: string | null = null;
  /** Names the sign-in and its account. Null while nothing can be exchanged. */
  private partner: string | null = null;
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

  /** For whoever is signed in. Until the service has said who that is, it counts as the same person as before. */
  get isOn(): boolean {
    const { account } = this.store.state;
    const { email } = this.account;
    return account !== null && this.app.payments.isConnected && (!email || email === account);
  }

  get isOnForSomeoneElse(): boolean {
    return this.store.state.account !== null && !this.isOn;
  }

  /** Why it can't be turned on now. */
  get blocker(): string | null {
    return this.account.blocker;
  }

  get isWorking(): boolean {
    return this.account.isUnderWay;
  }

  get status(): string | null {
    return this.news ?? this.account.problem;
  }

  /** The account has a copy, and this device all that is in it. */
  get canRemove(): boolean {
    return this.isOn && this.account.copy !== null && !this.question;
  }

  /** A sign-in has replaced this device's look, which can still be put back. */
  get hasSignInNotice(): boolean {
    return this.isOn && this.store.holdsLook;
  }

  /** After every change of any model. */
  follow(): void {
    const { blocker, email } = this.account;
    const partner = blocker === null && !this.isHeld ? `${this.app.payments.signInVersion}:${email}` : null;
    if (partner !== this.partner) {
      this.partner = partner;
      this.stop();
      if (partner !== null) this.meet(email);
    }
    if (this.isHeld) return;
    const { present } = this;
    if (present.appearance === this.look.appearance && present.mode === this.look.mode) return;
    const before = this.look;
    this.look = present;
    if (this.store.state.account !== null && !deepEqual(present, before)) this.changed(before);
  }

  /** Looks whether another device has changed the account's copy. */
  check(): void {
    if (!this.isOn || this.isWorking || this.isHeld) return;
    this.checkedAt = clock.now();
    this.account.read(() => this.decide());
  }

  /** Every 30 seconds while a window is in sight. */
  tick(): void {
    this.follow(); // A file that was held may have been read since.
    if (!isWithin(this.checkedAt, CHECK_INTERVAL)) this.check();
  }

  turnOn(): void {
    if (this.blocker !== null || this.isOn || this.isHeld) return;
    this.stop();
    const { state } = this.store;
    if (isUnsent(state)) this.store.keepUnsent(this.look);
    this.store.change(turnedOn(state, this.account.email));
    this.meet(this.account.email);
  }

  /** The look stays as it is, here and in the account. */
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
      if (answer.kind === "refused") this.news = answer.message;
      else if (answer.copy) {
        this.decide(); // Another device has just changed it. That change may be nowhere else.
        this.removeFromAccount();
      } else this.endRemoved();
    });
  }

  /** Gives this device back the look that it had before the sign-in. */
  turnOffAfterSignIn(): void {
    if (!this.store.holdsLook) return;
    const held = this.isHeld ? null : this.store.heldLook();
    if (!held) {
      this.news = NOT_HELD;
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
    if (this.news === NOT_HELD) this.news = null;
    this.app.notify();
  }

  private get present(): AppearanceDocument {
    return { appearance: this.app.themes.settings, mode: this.app.preferences.current.appearance };
  }

  /** Another program has a file, so nobody knows yet how this device looks or how much of that the account has. */
  private get isHeld(): boolean {
    return [this.app.themes, this.app.preferences, this.store].some(({ isHeld }) => isHeld);
  }

  /**
   * Somebody is signed in. For a new account sync turns itself on, and the account's look wins. What the one before hasn't
   * got yet waits for its return.
   */
  private meet(email: string): void {
    const { store, present: look } = this;
    const { state } = store;
    const unsent = store.unsentOf(email);
    if (state.account === email) {
      if (unsent) this.wear(withThemes(look, unsent.look.appearance.themes)); // Not all of it was written in time.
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

  /** What a sign-in replaces can be put back. If it can't be kept for that, the person decides first. */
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
        if (this.store.state.refused) this.news ??= REFUSED;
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
    this.news = null;
    const deleted = before.appearance.themes.filter(({ id }) => !withID(this.look.appearance.themes, id));
    const themes = this.store.state.themes.filter(id => !withID(deleted, id));
    this.change({ pending: true, refused: false, themes });
    this.pushSoon();
  }

  private pushSoon(): void {
    this.pause.start(signal => sleep(SAVE_DELAY, signal), { done: () => this.pushPending(), failed: console.error });
  }

  /**
   * An exchange under way sees to it itself. After one that fails the next check does. A look from an earlier run is compared
   * with the account's first, since files may have been lost.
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
        this.news = answer.message;
        this.change({ pending: true, refused: true });
      }
    });
  }

  private adopt(copy: AccountAppearance, made: readonly Theme[]): void {
    this.wear(withThemes(copy.document, made));
    this.matched(copy.revision, copy.document); // So what has just changed here isn't sent back.
  }

  private wear({ appearance, mode }: AppearanceDocument): void {
    this.app.themes.replace(appearance);
    this.app.preferences.change({ appearance: mode });
  }

  /** The account has this look now. What was changed here since goes there next. */
  private matched(revision: number, look = this.look): void {
    this.question = null;
    this.news = null;
    const pending = !deepEqual(look, this.look);
    const shared = look.appearance.themes.filter(({ id }) => withID(this.look.appearance.themes, id));
    this.change({ revision, pending, refused: false, themes: shared.map(({ id }) => id) });
    if (pending) this.pushSoon();
    else this.pause.cancel();
  }

  /** What was still to be sent is gone if the file with the look is. The defaults in its place are nobody's change. */
  private forgetLost(): void {
    const { pending, themes } = this.store.state;
    const { isKnown } = this.app.themes;
    if (pending && themes.length > 0 && !isKnown && !this.isHeld) this.change({ pending: false, refused: false });
  }

  private endRemoved(): void {
    this.turnOff();
    this.news = REMOVED;
  }

  private change(changes: Partial<SyncState>): void {
    this.store.change({ ...this.store.state, ...changes });
  }

  private stop(): void {
    this.account.forget();
    this.pause.cancel();
    this.question = null;
    this.news = null;
  }
}
