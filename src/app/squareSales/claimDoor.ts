import { REPLACED } from "../../core/plandrel/sentences";
import { readRoom, roomProblem } from "../../core/squareSales/claim/claimRoom";
import type { SquareHold } from "../../core/squareSales/hold/squareHold";
import { describe, isCancellation } from "../../core/values/errors";
import { owedSource } from "../owed/quoteRequests";
import type { PlandrelAccess } from "../plandrel/serviceAccess";

/**
 * The one door for whatever makes a sale the payment of a document. What that owes, and what is being claimed for it, is read
 * anew right before each request, also one that is sent again.
 */
export class ClaimDoor {
  /** By the review item. A stopped claim may have recorded its payment, so whoever finishes it is only warned. */
  private readonly warned = new Map<string, string>();

  /** Why it can't be sent, or null. */
  async problem(access: PlandrelAccess, hold: SquareHold, signal: AbortSignal): Promise<string | null> {
    try {
      const room = await readRoom(owedSource(access, signal), hold);
      const problem = room && roomProblem(hold, room);
      if (problem === null || hold.action !== "finish_claim") return problem;
      const isKnown = this.warned.get(hold.key) === problem;
      this.warned.set(hold.key, problem);
      return isKnown ? null : problem;
    } catch (error) {
      return isCancellation(error) ? REPLACED : describe(error);
    }
  }
}
