import type { UpdateConfiguration } from "../../core/updates/updateConfiguration";
import { isNewerBuild, readUpdate, type Update } from "../../core/updates/updateFeed";
import type { UpdateNotice } from "../../core/updates/updatesView";
import { describe, TessanError } from "../../core/values/errors";
import { Format } from "../../core/values/format";
import type { JSONObject } from "../../core/values/json";
import type { AppModel } from "../appModel";
import { clock, isWithin, Task } from "../http/runtime";
import type { MessageBox } from "../shell/messageBox";
import { KeptChoices } from "../storage/keptChoices";
import { mayRestart, UPDATE_TITLE } from "./safeRestart";
import type { UpdateSystem } from "./updateSystem";

const DAY = 24 * 60 * 60 * 1_000;
const NAME = "Quorvel Tessan";
const INSTALL = 0;

type Phase = "idle" | "checking" | "available" | "downloading" | "installing";

interface SavedChecks {
  readonly automaticallyChecks: boolean;
  readonly lastCheck: number | null;
}

/** Finds new versions of the app, and installs them if the user agrees. */
export class UpdatesModel {
  phase: Phase = "idle";
  /** Newer build that was found. Null if there is none. */
  available: Update | null = null;
  notice: UpdateNotice | null = null;
  /** Callback that refreshes the tray menu when the state of an update has changed. */
  onPhase = (): void => {};
  /** When the update feed was last read, in ms since 1970. Null makes the next check due at once. */
  private lastCheck: number | null;
  private readonly saved: KeptChoices<SavedChecks>;
  /** Builds that were already offered, so that each interrupts the user only once. */
  private readonly offered = new Set<string>();
  private openBoxes = 0;

  constructor(
    private readonly app: AppModel,
    readonly system: UpdateSystem,
  ) {
    this.saved = new KeptChoices(app.options.storage, "updates.json", { decode: savedChecks });
    this.saved.onRead = () => app.notify();
    this.lastCheck = this.saved.current.lastCheck;
  }

  get automaticallyChecks(): boolean {
    return this.saved.current.automaticallyChecks;
  }

  get isBusy(): boolean {
    return this.phase !== "idle" && this.phase !== "available";
  }

  get canCheck(): boolean {
    return this.system.configuration !== null && !this.isBusy;
  }

  setAutomaticallyChecks(isOn: boolean): void {
    this.saved.change(before => ({ ...before, automaticallyChecks: isOn }));
    this.app.notify();
  }

  /** Checks for updates because the user asked for it. Offers a recently found update without a new check. */
  checkForUpdates(): void {
    const known = this.isDue ? null : this.available;
    if (this.canCheck) new Task(() => (known ? this.offer(known) : this.check(true)));
  }

  /** Called every hour. Checks for updates once a day, unless the user has turned that off. */
  checkIfDue(): void {
    if (!this.canCheck || this.openBoxes > 0) return;
    this.system.installer.remove(); // The running build's own installer may still be there.
    if (!this.automaticallyChecks) return;
    const { available } = this;
    if (this.isDue) new Task(() => this.check(false));
    else if (available) new Task(() => this.offerUnasked(available));
  }

  private get isDue(): boolean {
    return this.lastCheck === null || !isWithin(this.lastCheck, DAY);
  }

  private async check(isAsked: boolean): Promise<void> {
    const { configuration, version, build } = this.system;
    if (!configuration) return;
    this.enter("checking");
    try {
      const newest = await this.newest(configuration);
      if (isAsked) await this.system.typingStopped(); // If the user is typing, the box would catch their next key.
      this.available = isNewerBuild(newest.build, build) ? newest : null;
    } catch (error) {
      return this.failed("Could not check for updates", error, isAsked);
    }
    const lastCheck = clock.now();
    this.lastCheck = lastCheck;
    this.saved.change(before => ({ ...before, lastCheck }));
    if (this.available) {
      this.enter("available");
      await (isAsked ? this.offer(this.available) : this.offerUnasked(this.available));
    } else {
      this.enter("idle", { text: `Up to date · checked ${Format.dateTimeShort(this.lastCheck)}`, isProblem: false });
      if (isAsked) await this.say("question", `${NAME} is up to date.`, `Version ${version} is the newest release.`);
    }
  }

  private async newest(configuration: UpdateConfiguration): Promise<Update> {
    const { status, text } = await this.system.readFeed(configuration.feed);
    if (status === 404) throw TessanError.message("No release has published an update yet.");
    if (status !== 200) throw TessanError.message(`The update server returned HTTP ${status}.`);
    return readUpdate(text, configuration, this.system.isSigned);
  }

  /**
   * Offers an update after an automatic check. Does so once for each build, and never while the user is working in the
   * app.
   */
  private async offerUnasked(update: Update): Promise<void> {
    if (!this.offered.has(update.build) && !this.system.isAttended()) await this.offer(update);
  }

  private async offer(update: Update): Promise<void> {
    this.offered.add(update.build);
    const button = await this.ask({
      kind: "question",
      title: UPDATE_TITLE,
      message: `${NAME} ${update.version} is available.`,
      detail: `You have ${this.system.version}. Installing it restarts ${NAME}. Your Zoho connection, settings, and saved directories stay in place.`,
      buttons: ["Install and Restart", "Later"],
    });
    if (button === INSTALL) await this.install(update);
  }

  private async install(update: Update): Promise<void> {
    if (this.isBusy) return;
    const { installer, configuration } = this.system;
    try {
      this.enter("downloading");
      // The question may have been open overnight, and the version may have been withdrawn.
      if (configuration && (await this.newest(configuration)).build !== update.build) return await this.check(true);
      await installer.download(update);
      this.enter("installing");
      const isAgreed = await mayRestart(this.app, this.system, notice => this.enter("installing", notice));
      if (!isAgreed) return this.enter("available");
      await installer.start(update);
    } catch (error) {
      installer.remove();
      this.lastCheck = null; // The site may have a newer build by now, so the next check is due at once.
      return this.failed("The update was not installed", error);
    }
    this.system.quit();
  }

  private async failed(what: string, error: unknown, isAsked = true): Promise<void> {
    const sentence = describe(error);
    this.enter(this.available ? "available" : "idle", { text: `${what}: ${sentence}`, isProblem: true });
    if (isAsked) await this.say("warning", `${what}.`, sentence);
  }

  private async say(kind: MessageBox["kind"], message: string, detail: string): Promise<void> {
    await this.ask({ kind, message, detail, buttons: ["OK"] });
  }

  private async ask(box: MessageBox): Promise<number> {
    this.openBoxes += 1;
    try {
      return await this.system.ask(box);
    } finally {
      this.openBoxes -= 1;
    }
  }

  private enter(phase: Phase, notice: UpdateNotice | null = null): void {
    this.phase = phase;
    this.notice = notice;
    this.onPhase();
    this.app.notify();
  }
}

function savedChecks({ automaticallyChecks, lastCheck }: JSONObject): SavedChecks {
  return {
    automaticallyChecks: automaticallyChecks !== false,
    lastCheck: typeof lastCheck === "number" ? lastCheck : null,
  };
}
