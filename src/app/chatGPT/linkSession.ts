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

/** A command's, from when it came here. */
const TIME_LIMIT = 20_000;
const FIRST_WAIT = 1_000;
const LONGEST_WAIT = 30_000;

const OPEN_TO_OTHERS =
  "This Plandrel doesn't yet keep ChatGPT control to Quorvel's ChatGPT Business workspace, so Tessan won't turn it on.";
const BROKEN = "ChatGPT control ended because something went wrong in Tessan. Turn it on to try again.";

interface SessionEvents {
  changed(): void;
  /** ChatGPT control can't go on. */
  ended(reason: string): void;
}

/** From the moment at which somebody turns ChatGPT control on until it is off again. */
export class LinkSession {
  /** The service answers. */
  isLinked = false;
  problem: string | null = null;
  /** The one that the service keeps for this session, or is being asked for. */
  private link: ReturnType<typeof claimLink> | null = null;
  private reports = this.reportsOf("", false);
  private readonly task = new Task(signal => this.keepLinked(signal));

  constructor(
    private readonly signIn: LinkSignIn,
    private readonly desk: CommandDesk,
    private readonly events: SessionEvents,
    /** The service may still be busy with the sessions before, and the last link that it makes is the one that counts. */
    private readonly before: Promise<unknown> | null,
  ) {}

  panelChanged(): void {
    this.reports.changed();
  }

  /** At once. Done when the service has been told, which isn't when the sign-in has gone. */
  async end(): Promise<void> {
    this.task.cancel();
    this.reports.pause();
    const link = await this.link?.catch(() => null);
    if (link && this.signIn.isInUse()) await endLink(this.signIn, link.id).catch(() => {}); // It runs out by itself.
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

  /** A link that is lost is claimed anew: at once the first time, and ever later when no link lasts. */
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

  /** It is left to finish when the session ends, so that the link it made can be ended too. */
  private async claim(signal: AbortSignal): Promise<string> {
    const { id, isWorkspaceOnly } = await this.insist(() => {
      this.link = claimLink(this.signIn);
      return this.link;
    }, signal);
    if (!isWorkspaceOnly) throw new LinkError("over", OPEN_TO_OTHERS);
    this.reports = this.reportsOf(id, this.reports.isOwed);
    this.show(true);
    return id;
  }

  private async follow(id: string, signal: AbortSignal): Promise<never> {
    for (let after = 0; ; ) {
      const waited = stopwatch();
      const { commands, last } = await this.insist(() => nextCommands(this.signIn, id, after, signal), signal);
      const arrived = stopwatch();
      this.show(true);
      const before = after;
      for (const sent of commands) {
        if (sent.number <= after) continue; // It was answered.
        await this.carryOut(id, sent, TIME_LIMIT - arrived(), signal);
        after = sent.number;
      }
      if (after === before && waited() < FIRST_WAIT) await sleep(FIRST_WAIT, signal); // The service should have waited.
      after = Math.max(after, last);
    }
  }

  private async carryOut(id: string, sent: SentCommand, time: number, signal: AbortSignal): Promise<void> {
    this.reports.pause();
    const answer = await this.desk.answer(sent, time, signal);
    this.events.changed();
    await this.reports.settled;
    this.reports.told(answer.state);
    await this.insist(() => answerCommand(this.signIn, id, sent.number, answer, signal), signal);
    this.show(true);
  }

  /** Asks until the service has taken it, each time a little later. */
  private async insist<Answer>(ask: () => Promise<Answer>, signal: AbortSignal): Promise<Answer> {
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
