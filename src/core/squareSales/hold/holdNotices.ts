import { targetText } from "../claim/claimTarget";
import { RunningClaim } from "../claim/runningClaims";
import { SquareHold } from "./squareHold";

/** What a row says when the app itself has stopped a request, or can't let one go. */
export const HOLD_NOTICES = {
  /** Also while the organization's saved holds can't be read. */
  notSaved: (why: string) =>
    `Tessan couldn't save this on this device, so nothing was sent. Check the device has room, then try again. ${why}`,
  /** The item isn't there any more, or the person may not do that with it by now. */
  notOffered: "Refresh to see this item as it is now; it is sent only if you may still do this.",
  /** Somebody has dealt with it since, here or at the service. */
  gone: "This doesn't wait for anybody any more. Look in Zoho Books how it was recorded before you do anything else with it.",
  changedWhileCleared:
    "The Plandrel said more about this while it was being cleared, so it is still held. Look at where it stands, then clear it again if you still need to.",
  notCleared: (why: string) =>
    `Tessan couldn't save that this was cleared on this device, so it is still held. Check the device has room, then clear it again. ${why}`,
};

/** Why no other sale can be claimed for a document now. */
export function rivalNotice(rival: SquareHold): string {
  const target = SquareHold.target(rival);
  return RunningClaim.inDoubt(SquareHold.name(rival), target ? targetText(target) : "this");
}
