import { nextTurn } from "../../app/http/waits";
import { isRead, type Transport } from "../../core/http/transport";

/** Passes every request on, and knows which writes among them still have no answer. */
export class SentWrites {
  private readonly unanswered = new Set<Promise<unknown>>();

  constructor(private readonly pass: Transport) {}

  /** For a quit: done when those that are out have been answered, and what is kept of that is on the disk. */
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
