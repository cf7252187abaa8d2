import {
  answerCommand,
  claimLink,
  endLink,
  LinkError,
  type LinkSignIn,
  nextCommands,
  reportPanel,
} from "../../core/chatGPT/screenLink";
import type { SentCommand } from "../../core/chatGPT/sentCommand";
import type { ShownPanel } from "../../core/chatGPT/shownPanel";
import { checkCancellation, sleep } from "../../core/http/http";
import { stopwatch, Task } from "../http/runtime";
import type { CommandDesk } from "./commandDesk";
import { PanelReports } from "./panelReports";

/** Ms from the arrival of a command until it is cancelled. */
const TIME_LIMIT = 20_000;
const FIRST_WAIT = 1_000;
const LONGEST_WAIT = 30_000;

const OPEN_TO_OTHERS =
  "This Plandrel doesn't yet keep ChatGPT control to Quorvel's ChatGPT Business workspace, so Tessan won't turn it on.";
const BROKEN = "ChatGPT control ended because something went wrong in Tessan. Turn it on to try again.";

interface SessionEvents {
  changed(): void;
  /** Called when ChatGPT control has to stop. `reason` is shown to the user. */
  ended(reason: string): void;
}

/** Connection to the service while ChatGPT control is on: receives commands, and sends their results. */
export class LinkSession {
  /** True while the service responds. */
  isLinked = false;
  problem: string | null = null;
  /**
   * Request that connects the app to the service, pending or successful. Null before the first request and after the
   * connection is lost.
   */
  private link: ReturnType<typeof claimLink> | null = null;
  private reports = this.reportsOf("", false);
  private readonly task = new Task(signal => this.keepLinked(signal));

  constructor(
    private readonly signIn: LinkSignIn,
    private readonly desk: CommandDesk,
    private readonly events: SessionEvents,
    /**
     * Resolves when earlier sessions have ended. This session requests its link only after that, because the service
     * uses only the newest link.
     */
    private readonly before: Promise<unknown> | null,
  ) {}

  panelChanged(): void {
    this.reports.changed();
  }

  /** Cancels the running command, then asks the service to end the link. Sends no request if the user has signed out. */
  async end(): Promise<void> {
    this.task.cancel();
    this.reports.pause();
    const link = await this.link?.catch(() => null);
    if (link && this.signIn.isInUse()) await endLink(this.signIn, link.id).catch(() => {}); // The service drops an unused link after a while.
  }

  private async keepLinked(signal: AbortSignal): Promise<void> {
    try {
      await this.before;
      await this.followLinks(signal);
    } catch (error) {
      if (signal.aborted) return;
      if (!(error instanceof LinkError)) console.error(error);
      this.events.ended(error instanceof LinkError ? error.message : BROKEN);
    }
  }

  /** Connects to the service, and again whenever the connection is lost. Waits longer if that happens repeatedly. */
  private async followLinks(signal: AbortSignal): Promise<never> {
    for (let losses = 0; ; ) {
      const age = stopwatch();
      try {
        await this.follow(await this.claim(signal), signal);
      } catch (error) {
        if (!(error instanceof LinkError) || error.kind !== "gone") throw error;
        losses = age() < LONGEST_WAIT ? losses + 1 : 1;
        this.show(false, losses === 1 ? null : error.message);
      }
      if (losses > 1) await sleep(waitAfter(losses - 1), signal);
    }
  }

  /**
   * Connects to the service and returns the connection's ID. `signal` doesn't cancel a request in flight, because `end`
   * needs the ID.
   */
  private async claim(signal: AbortSignal): Promise<string> {
    const { id, isWorkspaceOnly } = await this.withRetries(() => {
      this.link = claimLink(this.signIn);
      return this.link;
    }, signal);
    if (!isWorkspaceOnly) throw new LinkError("over", OPEN_TO_OTHERS);
    this.reports = this.reportsOf(id, this.reports.hasUnsentChanges);
    this.show(true);
    return id;
  }

  private async follow(id: string, signal: AbortSignal): Promise<never> {
    for (let after = 0; ; ) {
      const waited = stopwatch();
      const { commands, last } = await this.withRetries(() => nextCommands(this.signIn, id, after, signal), signal);
      const arrived = stopwatch();
      this.show(true);
      const before = after;
      for (const sent of commands) {
        if (sent.number <= after) continue; // already answered
        await this.carryOut(id, sent, TIME_LIMIT - arrived(), signal);
        after = sent.number;
      }
      if (after === before && waited() < FIRST_WAIT) await sleep(FIRST_WAIT, signal); // Prevents a flood of requests if the service doesn't wait for new commands.
      after = Math.max(after, last);
    }
  }

  private async carryOut(id: string, sent: SentCommand, time: number, signal: AbortSignal): Promise<void> {
    this.reports.pause();
    const answer = await this.desk.answer(sent, time, signal);
    this.events.changed();
    await this.reports.settled;
    this.reports.markSent(answer.state);
    await this.withRetries(() => answerCommand(this.signIn, id, sent.number, answer, signal), signal);
    this.show(true);
  }

  /** Repeats a request with growing delays until the service accepts it. Throws if a retry can't help. */
  private async withRetries<Answer>(ask: () => Promise<Answer>, signal: AbortSignal): Promise<Answer> {
    for (let failures = 1; ; failures += 1) {
      checkCancellation(signal);
      try {
        const answer = await ask();
        checkCancellation(signal);
        return answer;
      } catch (error) {
        checkCancellation(signal);
        if (!(error instanceof LinkError) || error.kind !== "trouble") {
          this.link = null;
          throw error;
        }
        this.show(false, error.message);
      }
      await sleep(waitAfter(failures), signal);
    }
  }

  private show(isLinked: boolean, problem: string | null = null): void {
    if (isLinked) this.reports.resume();
    else this.reports.pause();
    if (isLinked === this.isLinked && problem === this.problem) return;
    this.isLinked = isLinked;
    this.problem = problem;
    this.events.changed();
  }

  private reportsOf(id: string, isDue: boolean): PanelReports {
    const send = (panel: ShownPanel) => reportPanel(this.signIn, id, panel, this.task.signal);
    return new PanelReports(isDue, () => this.desk.panel.shown, send);
  }
}

function waitAfter(failures: number): number {
  return Math.min(FIRST_WAIT * 2 ** (failures - 1), LONGEST_WAIT);
}
