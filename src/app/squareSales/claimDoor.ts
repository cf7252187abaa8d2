/*
 * Sends a request about a Square sale only after checking the document's claims, and reports a
 * refusal as an unsent request with a message.
 */
import { REPLACED } from "../../core/plandrel/sentences";
import { readRoom, roomProblem } from "../../core/squareSales/claim/claimRoom";
import type { Sent } from "../../core/squareSales/hold/sendHeld";
import { SquareHold } from "../../core/squareSales/hold/squareHold";
import { describe, isCancellation } from "../../core/values/errors";
import type { AppModel } from "../appModel";
import type { PlandrelAccess } from "../plandrel/serviceAccess";

/**
 * Sends requests about Square sales. Before recording a sale as a payment, checks that the document still owes the
 * money.
 */
export class ClaimDoor {
  constructor(private readonly app: Pick<AppModel, "knownClaims" | "quoteRequests">) {}

  async send(access: PlandrelAccess, hold: SquareHold, signal: AbortSignal, leave: () => Promise<Sent>): Promise<Sent> {
    // The check runs inside the request, directly before `leave`, so a request handed to
    // `quoteRequests` is checked only when that runs it.
    const request = async (): Promise<Sent> => {
      const problem = await this.problem(access, hold, signal);
      return problem === null ? leave() : { kind: "unsent", message: problem };
    };
    const target = SquareHold.pays(hold) ? SquareHold.target(hold) : null;
    try {
      // The `await` keeps a rejection inside this `try`. A plain `return` of the promise would
      // skip the `catch`.
      if (target?.kind !== "quote") return await request();
      return await this.app.quoteRequests.send([target.id], "claim", request);
    } catch (error) {
      return { kind: "unsent", message: isCancellation(error) ? REPLACED : describe(error) };
    }
  }

  private async problem(access: PlandrelAccess, hold: SquareHold, signal: AbortSignal): Promise<string | null> {
    const room = await readRoom(this.app.knownClaims.source(access, signal), hold);
    // Without a room there is nothing to object to, so null lets the request go out.
    return room && roomProblem(hold, room);
  }
}
