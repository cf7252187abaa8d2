import { nextTurn } from "../../app/http/waits";
import { isRead, type Transport } from "../../core/http/transport";

/** Passes on all requests, and tracks the writes that have no response yet. */
export class SentWrites {
  private readonly unanswered = new Set<Promise<unknown>>();

  constructor(private readonly pass: Transport) {}

  /**
   * Resolves when all pending writes have a response and their outcomes are saved. Null if none is pending. Quitting
   * waits for this.
   */
  get settled(): Promise<unknown> | null {
    return this.unanswered.size > 0 ? Promise.allSettled(this.unanswered).then(() => nextTurn()) : null;
  }

  readonly transport: Transport = (request, signal) => {
    const answer = this.pass(request, signal);
    if (isRead(request)) return answer;
    const end = () => this.unanswered.delete(answer);
    this.unanswered.add(answer);
    answer.then(end, end);
    return answer;
  };
}
