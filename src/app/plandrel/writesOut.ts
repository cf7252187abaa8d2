import { checkoutProblem } from "../../core/checkout/checkoutFailures";
import { mayHaveLanded, PlandrelError } from "../../core/plandrel/plandrelError";
import { afterSigningIn } from "../../core/plandrel/sentences";
import type { AppModel } from "../appModel";
import { Task } from "../http/runtime";

interface WriteOutcomes<Answer> {
  /** What is being written, such as "Checkout of QT-501". Used in error messages. */
  readonly name: string;
  readonly done: (answer: Answer) => void;
  readonly failed: (error: unknown) => void;
  /** Returns the reason if the service refused the write, and null if it didn't. */
  readonly refusal?: (answer: Answer) => string | null;
  /** Called instead of `failed` if the sign-in or organization has changed since the write was sent. */
  readonly failedLate?: (error: unknown) => void;
}

/**
 * Tracks pending writes to the service, at most one for each record. They stay pending when the user switches to
 * another organization.
 */
export class WritesOut {
  /**
   * Pending writes by organization and record ID. Each number is `payments.generation` at the time of sending, to
   * notice a new sign-in.
   */
  private readonly sent = new Map<string, number>();
  private readonly answered = new Map<string, number>();

  constructor(private readonly app: Pick<AppModel, "notify" | "payments" | "refusals" | "serviceAccess">) {}

  isPending(recordID: string): boolean {
    return this.generationOf(recordID) !== undefined;
  }

  /** Number of the record's writes that have ended. Tells a page about a write that ended before it was drawn as pending. */
  answers(recordID: string): number {
    return this.answered.get(recordID) ?? 0;
  }

  /** True if a write is pending that was sent before the sign-in or organization changed. Its response won't be shown. */
  isPendingFromBefore(recordID: string): boolean {
    const generation = this.generationOf(recordID);
    return generation !== undefined && generation !== this.app.payments.generation;
  }

  /**
   * Saves a change of the record, unless another one is still being saved. `write` must call `isHere` right before
   * sending its request, and send nothing if it returns false.
   */
  send<Answer>(
    recordID: string,
    write: (isHere: () => boolean) => Promise<Answer>,
    { name, done, failed, refusal, failedLate }: WriteOutcomes<Answer>,
  ): void {
    const { payments } = this.app;
    const { generation } = payments;
    const scope = this.scopeOf(recordID);
    if (scope === null || this.sent.has(scope)) return;
    this.sent.set(scope, generation);
    const isHere = () => generation === payments.generation;
    new Task(async () => {
      const [answer] = await Promise.allSettled([write(isHere)]);
      this.sent.delete(scope);
      this.answered.set(recordID, this.answers(recordID) + 1);
      if (answer.status === "rejected") {
        (isHere() ? failed : failedLate)?.(answer.reason);
        if (!isHere()) this.tellLate(name, problemOf(answer.reason));
      } else if (isHere()) done(answer.value);
      else this.tellLate(name, refusal?.(answer.value) ?? null);
      this.app.notify();
    });
  }

  private tellLate(name: string, problem: string | null): void {
    if (problem) this.app.refusals.addAlone(`${name}: ${afterSigningIn(problem)}`);
  }

  private generationOf(recordID: string): number | undefined {
    const scope = this.scopeOf(recordID);
    return scope === null ? undefined : this.sent.get(scope);
  }

  /**
   * Key of a record's pending write. Contains no sign-in, so that the write is still found after the user signs in
   * again.
   */
  private scopeOf(recordID: string): string | null {
    const { access } = this.app.serviceAccess;
    return access && `${access.zoho.organizationID}:${recordID}`;
  }
}

/**
 * Returns the error message for a failed write. Null if the write may have succeeded, because the record will show
 * whether it did.
 */
function problemOf(error: unknown): string | null {
  return error instanceof PlandrelError && mayHaveLanded(error) ? null : checkoutProblem(error);
}
