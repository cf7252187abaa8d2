import { listAnswerSummary } from "../../core/cabinetList/assist/answerSummary";
import { askedRows } from "../../core/cabinetList/assist/askedRows";
import { demoListAnswer } from "../../core/cabinetList/assist/demoAnswer";
import { DEMO_ASSISTANT } from "../../core/cabinetList/assist/demoAssistant";
import { type ListAnswer, readListAnswer } from "../../core/cabinetList/assist/listAnswer";
import { listQuestion } from "../../core/cabinetList/assist/listQuestion";
import type { CabinetListReview } from "../../core/cabinetList/review/listReview";
import type { Assistant } from "../../core/plandrel/assistant";
import { describe, isCancellation } from "../../core/values/errors";
import { inTurns } from "../http/inTurns";
import { SingleTask } from "../http/singleTask";

interface Question {
  /** Name of the AI that was asked. */
  readonly name: string;
  /** Number of list rows that the AI was asked about. */
  readonly count: number;
}

/** Asks the AI to suggest items for rows that couldn't be matched. */
export class ListQuestions {
  underWay: Question | null = null;
  /** Message to the user about the last request to the AI. */
  outcome: { readonly message: string; readonly isFailure: boolean } | null = null;
  private readonly asking = new SingleTask();

  constructor(
    /** Returns the AI that suggests items. Null if no AI is available. */
    private readonly assistant: () => Assistant | null,
    private readonly notify: () => void,
  ) {}

  /**
   * Asks the AI to suggest items for rows that have none. `land` adds the AI's answer to the review, and returns the
   * updated review.
   */
  ask(review: CabinetListReview, land: (answer: ListAnswer) => CabinetListReview): void {
    const [assistant, rows] = [this.assistant(), askedRows(review)];
    if (!assistant || this.underWay || rows.length === 0) return;
    const { name } = assistant;
    this.underWay = { name, count: rows.length };
    this.outcome = null;
    this.asking.start(signal => answerOf(assistant, review, signal), {
      done: answer => this.finish(listAnswerSummary(land(answer), rows, name), false),
      failed: error => this.finish(isCancellation(error) ? null : describe(error), true),
    });
    this.notify();
  }

  stop(): void {
    this.asking.cancel();
    this.finish(null, false);
  }

  /**
   * Cancels the pending request to the AI. Called after rows have moved, because the AI's answer would reach the wrong
   * rows.
   */
  interrupt(): void {
    const { underWay } = this;
    if (!underWay) return;
    this.asking.cancel();
    this.finish(`The list changed while ${underWay.name} was reading it. Ask again.`, true);
  }

  private finish(message: string | null, isFailure: boolean): void {
    this.underWay = null;
    this.outcome = message === null ? null : { message, isFailure };
    this.notify();
  }
}

async function answerOf(assistant: Assistant, review: CabinetListReview, signal: AbortSignal): Promise<ListAnswer> {
  if (assistant === DEMO_ASSISTANT) return demoListAnswer(review);
  const question = await inTurns(listQuestion(review), signal);
  return readListAnswer(await assistant.ask(question.request, signal), question, assistant.name);
}
