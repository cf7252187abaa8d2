import { targetText } from "../claim/claimTarget";
import { RunningClaim } from "../claim/runningClaims";
import { SquareHold } from "./squareHold";

/** Messages for requests that the app didn't send, and for unfinished operations that it couldn't clear. */
export const HOLD_NOTICES = {
  /** Used if saving fails, and if the saved operations can't be read. */
  notSaved: (why: string) =>
    `Tessan couldn't save this on this device, so nothing was sent. Check the device has room, then try again. ${why}`,
  /** Used if the review item has disappeared or the user may no longer take the action. */
  notOffered: "Refresh to see this item as it is now; it is sent only if you may still do this.",
  /** Used if the sale or review item has been dealt with elsewhere. */
  gone: "This doesn't wait for anybody any more. Look in Zoho Books how it was recorded before you do anything else with it.",
  changedWhileCleared:
    "The Plandrel said more about this while it was being cleared, so it is still held. Look at where it stands, then clear it again if you still need to.",
  notCleared: (why: string) =>
    `Tessan couldn't save that this was cleared on this device, so it is still held. Check the device has room, then clear it again. ${why}`,
};

/** Explains that an unfinished claim (`rival`) blocks other claims for its document. */
export function rivalNotice(rival: SquareHold): string {
  const target = SquareHold.target(rival);
  return RunningClaim.inDoubt(SquareHold.name(rival), target ? targetText(target) : "this");
}
