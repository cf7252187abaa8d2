import { targetText } from "../claim/claimTarget";
import { RunningClaim } from "../claim/runningClaims";
import { SquareHold } from "./squareHold";

/** Messages about requests that couldn't be sent or deleted, or whose outcome is unclear. */
export const HOLD_NOTICES = {
  /** Used if a request wasn't sent, because it couldn't be saved on this computer first. */
  notSaved: (why: string) =>
    `Tessan couldn't save this on this device, so nothing was sent. Check the device has room, then try again. ${why}`,
  /** Shown if a request wasn't sent, because its Square transaction has left the list or no longer allows this request. */
  notOffered: "Refresh to see this item as it is now; it is sent only if you may still do this.",
  /** Used if a row has disappeared from the lists of Square sales, and it isn't known why. */
  gone: "This doesn't wait for anybody any more. Look in Zoho Books how it was recorded before you do anything else with it.",
  changedWhileCleared:
    "The Plandrel said more about this while it was being cleared, so it is still held. Look at where it stands, then clear it again if you still need to.",
  notCleared: (why: string) =>
    `Tessan couldn't save that this was cleared on this device, so it is still held. Check the device has room, then clear it again. ${why}`,
};

/** Explains that an unfinished request (`rival`) blocks a new one for the same sale or document. */
export function rivalNotice(rival: SquareHold): string {
  const target = SquareHold.target(rival);
  return RunningClaim.inDoubt(SquareHold.name(rival), target ? targetText(target) : "this");
}
