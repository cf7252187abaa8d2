import { checkoutProblem, mayHaveLanded } from "../../core/checkout/checkoutFailures";
import { PlandrelError } from "../../core/plandrel/plandrelError";
import { afterSigningIn } from "../../core/plandrel/sentences";
import type { AppModel } from "../appModel";
import { Task } from "../http/runtime";

interface WriteOutcomes<Answer> {
  /** "Checkout of QT-501", for whoever works elsewhere when it turns out that nothing has come of it. */
  readonly name: string;
  readonly done: (answer: Answer) => void;
  readonly failed: (error: unknown) => void;
  /** Why nothing has come of it, where the answer says that. */
  readonly refusal?: (answer: Answer) => string | null;
  /** The same, for somebody who works elsewhere by now. */
  readonly failedLate?: (error: unknown) => void;
}

/**
 * Writes that the service has been sent and hasn't answered, each for a record. Nothing takes them back: when the person
 * goes to another organization or the demo and returns, or signs in anew, they are still out, and none is sent beside itself.
 */
export class WritesOut {
  /** By the record's scope, with the generation in which each was sent. */
  private readonly sent = new Map<string, number>();

  constructor(private readonly app: Pick<AppModel, "notify" | "payments" | "refusals" | "serviceAccess">) {}

  isOut(recordID: string): boolean {
    return this.generationOf(recordID) !== undefined;
  }

  /** The person has been elsewhere since, and its answer won't be shown. */
  isOutFromBefore(recordID: string): boolean {
    const generation = this.generationOf(recordID);
    return generation !== undefined && generation !== this.app.payments.generation;
  }

  /** `isHere` says whether the person still works where they did. Right before the write leaves it has to hold. */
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

  /** Whoever has signed in by now: the service may still be at it. */
  private scopeOf(recordID: string): string | null {
    const { access } = this.app.serviceAccess;
    return access && `${access.zoho.organizationID}:${recordID}`;
  }
}

/** What may have been done all the same shows in its record. */
function problemOf(error: unknown): string | null {
  return error instanceof PlandrelError && mayHaveLanded(error) ? null : checkoutProblem(error);
}
