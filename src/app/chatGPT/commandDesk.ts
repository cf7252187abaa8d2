import { commandSummary } from "../../core/chatGPT/commandSummary";
import type { SentCommand } from "../../core/chatGPT/sentCommand";
import type { CommandAnswer } from "../../core/chatGPT/shownPanel";
import { describe } from "../../core/values/errors";
import type { ChatGPTPanel } from "./chatGPTPanel";
import { RequestMemory } from "./requestMemory";

export interface LastCommand {
  readonly by: string;
  readonly summary: string;
}

/** Runs ChatGPT's commands within their time limit. A repeated request isn't run twice. */
export class CommandDesk {
  /** Latest command that changed the panel or the quote. */
  last: LastCommand | null = null;
  private readonly memory = new RequestMemory();

  constructor(readonly panel: Pick<ChatGPTPanel, "shown" | "run">) {}

  /**
   * Runs a command and returns its result, together with what the panel shows afterwards. `time` is how many ms the
   * command may still take.
   */
  async answer(sent: SentCommand, time: number, signal: AbortSignal): Promise<CommandAnswer> {
    const { request } = sent;
    const repeated = request === null ? null : this.memory.begin(request);
    if (repeated) return { ...repeated, state: this.panel.shown };
    try {
      const answer = await this.carryOut(sent, time, signal);
      const { state, ...outcome } = answer;
      if (request !== null) this.memory.finish(request, outcome);
      return answer;
    } catch (error) {
      const why = describe(error).replace(/[\s.!?]+$/, "");
      const note = `Tessan took this and didn't finish it (${why}). Read the screen to see what it did.`;
      return { ok: false, note, state: this.panel.shown };
    }
  }

  private async carryOut({ command, by }: SentCommand, time: number, signal: AbortSignal): Promise<CommandAnswer> {
    const answer = await withTimeLimit(time, signal, limited => this.panel.run(command, limited));
    const summary = answer.ok ? commandSummary(command) : null;
    if (summary !== null) this.last = { by, summary };
    return answer;
  }
}

/**
 * Runs `work` with a signal that aborts after `time` ms. The signal also aborts when `work` ends, so that no leftover
 * step can change anything.
 */
async function withTimeLimit<Result>(
  time: number,
  signal: AbortSignal,
  work: (signal: AbortSignal) => Promise<Result>,
): Promise<Result> {
  const limit = new AbortController();
  const end = () => limit.abort();
  const timer = setTimeout(end, time);
  signal.addEventListener("abort", end, { once: true });
  if (time <= 0 || signal.aborted) end();
  try {
    return await work(limit.signal);
  } finally {
    clearTimeout(timer);
    signal.removeEventListener("abort", end);
    end();
  }
}
