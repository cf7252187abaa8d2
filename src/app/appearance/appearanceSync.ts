import { type AccountAppearance, type AppearanceDocument, withThemes } from "../../core/appearance/appearanceDocument";
import { readAppearance, removeAppearance, saveAppearance } from "../../core/appearance/appearanceRoutes";
import { type SyncState, turnedOff, turnedOn } from "../../core/appearance/syncState";
import { afterReading, afterSigningIn, type SyncQuestion, type SyncStep } from "../../core/appearance/syncStep";
import { sleep } from "../../core/http/http";
import type { PlandrelClient } from "../../core/plandrel/plandrelClient";
import { deepEqual } from "../../core/values/equal";
import { describe } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import { Errand } from "../http/errand";
import { clock, isWithin } from "../http/runtime";
import type { AppearanceSyncStore } from "./appearanceSyncStore";

/** A change waits this long for the next one. */
const SAVE_DELAY = 2_000;
const CHECK_INTERVAL = 60_000;

const CHECKING = "Checking your Plandrel sign-in…";
const REMOVED = "Your Quorvel account keeps no appearance any more, so sync is off. Every device keeps its own.";
const REFUSED = "The Plandrel didn't take your last changes. They stay on this device.";
const NOT_HELD = "This device's appearance from before could not be read. It stays as it is now.";

/** What went to the account last. */
interface SentAppearance {
  readonly document: AppearanceDocument;
  /** Of the copy that it became. Null without an answer. */
  readonly revision: number | null;
}

/**
 * Gives all devices of an account the same look. Each has the whole of it, and the account a copy; what is to be done when
 * the two differ is a function of both (`afterReading`).
 */
export class AppearanceSync {
  /** Waits for `answer`. Nothing is exchanged by itself meanwhile. */
  question: SyncQuestion | null = null;
  /** What went wrong last, or what was done on another device. */
  status: string | null = null;

  /** This device's, after the latest change. */
  private look: AppearanceDocument;
  /** The account's, as it was last read. */
  private copy: AccountAppearance | null = null;
  private sent: SentAppearance | null = null;
  /** Names the sign-in and the account that it belongs to. Null while nothing can be exchanged. */
  private partner: string | null = null;
  private checkedAt = 0;
  private readonly exchange = new Errand();
  private readonly pause = new Errand();

  constructor(
    private readonly app: AppModel,
    private readonly store: AppearanceSyncStore,
  ) {
    this.look = this.present;
  }

  /** Why nothing can be exchanged now. */
  get blocker(): string | null {
    const { isPreview, isDemo, client, account, settingsMessage } = this.app.payments;
    if (isPreview) return "PR previews don't sync appearance.";
    if (isDemo) return "Appearance doesn't sync while Tessan shows demo data.";
    if (!client) return "Sign in to the Plandrel in Settings → Plandrel to sync appearance.";
    if (this.email) return null;
    return account.isLoading ? CHECKING : (settingsMessage ?? CHECKING);
  }

  /** For whoever is signed in. Until the service has said who that is, it counts as the same person as before. */
  get isOn(): boolean {
    const { account } = this.store.state;
    return account !== null && this.app.payments.isConnected && (!this.email || this.email === account);
  }

  get isOnForSomeoneElse(): boolean {
    return this.store.state.account !== null && !this.isOn;
  }

  get isWorking(): boolean {
    return this.exchange.isUnderWay;
  }

  /** The account has a copy. */
  get canRemove(): boolean {
    return this.isOn && (this.copy !== null || this.store.state.revision > 0);
  }

  /** A sign-in has replaced this device's look, which can still be put back. */
  get hasSignInNotice(): boolean {
    return this.isOn && this.store.holdsLook;
  }

  /** After every change of any model. */
  follow(): void {
    const partner = this.blocker === null ? `${this.app.payments.signInVersion}:${this.email}` : null;
    if (partner !== this.partner) {
      this.partner = partner;
      this.stop();
      if (partner !== null) this.accountKnown();
    }
    const { present } = this;
    if (present.appearance === this.look.appearance && present.mode === this.look.mode) return;
    const isNews = !deepEqual(present, this.look);
    this.look = present;
    if (isNews && this.store.state.account !== null) {
      this.change({ pending: true, refused: false });
      this.pushSoon();
    }
  }

  /** Looks whether another device has changed the account's copy. */
  check(): void {
    if (!this.isOn || this.exchange.isUnderWay) return;
    this.checkedAt = clock.now();
    this.run(
      (client, signal) => readAppearance(client, this.copy, signal),
      copy => this.decide(copy),
    );
  }

  /** Every 30 seconds. */
  tick(): void {
    if (this.app.search.panelVisible && !isWithin(this.checkedAt, CHECK_INTERVAL)) this.check();
  }

  turnOn(): void {
    if (this.blocker !== null || this.isOn) return;
    this.stop();
    this.store.change(turnedOn(this.store.state, this.email));
    this.check();
  }

  turnOff(): void {
    const account = this.email || this.store.state.account;
    this.stop();
    if (account) this.store.change(turnedOff(this.store.state, account));
    this.app.notify();
  }

  answer(keepsDevice: boolean): void {
    const { question } = this;
    if (!question) return;
    if (keepsDevice) this.push(question.copy.revision);
    else this.adopt(question.copy);
    this.app.notify();
  }

  removeFromAccount(): void {
    const revision = this.copy?.revision ?? this.store.state.revision;
    this.run(
      (client, signal) => removeAppearance(client, revision, signal),
      answer => {
        if (answer.kind === "refused") {
          this.status = answer.message;
          return;
        }
        this.copy = answer.copy;
        if (answer.copy)
          this.removeFromAccount(); // Another device has just changed it.
        else this.endRemoved();
      },
    );
  }

  /** Gives this device back the look that it had before the sign-in. */
  turnOffAfterSignIn(): void {
    if (!this.store.holdsLook) return;
    const held = this.store.heldLook();
    const unsent = this.store.state.pending ? this.look.appearance.themes : [];
    this.turnOff();
    if (held) this.wear(withThemes(held, unsent));
    else this.status = NOT_HELD;
    this.dismissSignInNotice();
  }

  dismissSignInNotice(): void {
    this.store.releaseLook();
    this.app.notify();
  }

  private get email(): string {
    return this.app.payments.account.latest?.email.toLowerCase() ?? "";
  }

  private get present(): AppearanceDocument {
    return { appearance: this.app.themes.settings, mode: this.app.preferences.current.appearance };
  }

  /** Somebody's account is known. For a new one sync turns itself on, and the account's look wins. */
  private accountKnown(): void {
    const { state } = this.store;
    if (state.account === this.email) this.check();
    if (state.account === this.email || state.off.includes(this.email)) return;
    this.store.change(turnedOn(state, this.email));
    this.run(
      (client, signal) => readAppearance(client, null, signal),
      copy => {
        this.copy = copy;
        this.carryOut(this.holdingLook(afterSigningIn(copy, this.look)));
      },
    );
  }

  /** What a sign-in replaces can be put back. If it can't be kept for that, the person decides first. */
  private holdingLook(step: SyncStep): SyncStep {
    if (step.kind !== "adopt") return step;
    if (!this.store.holdLook(this.look)) return { kind: "ask", question: { reason: "turningOn", copy: step.copy } };
    this.app.toast.show("Using your Quorvel account's appearance. Settings → Appearance can turn sync off.");
    return step;
  }

  private decide(copy: AccountAppearance | null): void {
    const hasSeenCopy = this.copy !== null;
    this.copy = copy;
    const { sent, look } = this;
    const { revision, pending } = this.store.state;
    // The service may keep it in another form, and its answer may have been lost. It is this device's own all the same.
    const isOwn = copy && sent && (sent.revision === copy.revision || (sent.revision === null && isSame(sent, copy)));
    if (isOwn) {
      const own = { ...copy, document: sent.document };
      this.carryOut(afterReading(own, look, { revision: copy.revision, pending }, true));
    } else {
      this.sent = null;
      this.carryOut(afterReading(copy, look, { revision, pending }, hasSeenCopy));
    }
  }

  private carryOut(step: SyncStep): void {
    this.question = step.kind === "ask" ? step.question : null;
    switch (step.kind) {
      case "push":
        if (this.store.state.refused) this.status ??= REFUSED;
        else this.push(step.baseRevision);
        return;
      case "remember":
        this.matched(step.revision);
        return;
      case "adopt":
        this.adopt(step.copy);
        return;
      case "removed":
        this.endRemoved();
    }
  }

  private push(baseRevision: number): void {
    const document = this.look;
    this.sent = { document, revision: null };
    this.run(
      (client, signal) => saveAppearance(client, document, baseRevision, signal),
      answer => {
        if (answer.kind === "refused") {
          this.status = answer.message;
          this.change({ pending: true, refused: true });
        } else if (answer.kind === "conflict") this.decide(answer.copy);
        else {
          this.copy = answer.copy;
          this.sent = { document, revision: answer.copy.revision };
          this.matched(answer.copy.revision, document);
        }
      },
    );
  }

  private pushSoon(): void {
    this.pause.start(signal => sleep(SAVE_DELAY, signal), { done: () => this.pushPending(), failed: console.error });
  }

  /** An exchange under way sees to it itself. After one that fails the next check does. */
  private pushPending(): void {
    const { pending, refused, revision } = this.store.state;
    if (this.isOn && pending && !refused && !this.question && !this.exchange.isUnderWay) this.push(revision);
  }

  private adopt(copy: AccountAppearance): void {
    this.wear(copy.document);
    this.matched(copy.revision); // So what has just changed here isn't sent.
  }

  private wear({ appearance, mode }: AppearanceDocument): void {
    this.app.themes.replace(appearance);
    this.app.preferences.change({ appearance: mode });
  }

  /** The account has this look by now. What was changed here since goes there next. */
  private matched(revision: number, document = this.look): void {
    this.question = null;
    const pending = !deepEqual(document, this.look);
    this.change({ revision, pending, refused: false });
    if (pending) this.pushSoon();
    else this.pause.cancel();
  }

  private endRemoved(): void {
    this.turnOff();
    this.status = REMOVED;
  }

  private change(changes: Partial<SyncState>): void {
    this.store.change({ ...this.store.state, ...changes });
  }

  private run<Answer>(
    work: (client: PlandrelClient, signal: AbortSignal) => Promise<Answer>,
    land: (answer: Answer) => void,
  ): void {
    const { client } = this.app.payments;
    if (!client || this.blocker !== null) return;
    this.exchange.start(signal => work(client, signal), {
      done: answer => {
        if (!this.store.state.refused) this.status = null;
        land(answer);
        this.app.notify();
      },
      failed: error => {
        this.status = describe(error);
        this.app.notify();
      },
    });
    this.app.notify();
  }

  private stop(): void {
    this.exchange.cancel();
    this.pause.cancel();
    this.question = null;
    this.status = null;
    this.copy = null;
    this.sent = null;
  }
}

function isSame(sent: SentAppearance, copy: AccountAppearance): boolean {
  return deepEqual(sent.document, copy.document);
}
