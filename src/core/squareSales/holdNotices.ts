/** What a row says when the app itself has stopped a request, or can't let one go. */
export const HOLD_NOTICES = {
  /** Also while the organization's saved holds can't be read. */
  notSaved: "Tessan couldn't save this on this device, so nothing was sent. Check the device has room, then try again.",
  /** The item isn't there any more, or the person may not do that with it by now. */
  notOffered: "Refresh to see this item as it is now; it is sent only if you may still do this.",
  changedWhileCleared:
    "The Plandrel said more about this while it was being cleared, so it is still held. Look at where it stands, then clear it again if you still need to.",
  notCleared:
    "Tessan couldn't save that this was cleared on this device, so it is still held. Check the device has room, then clear it again.",
};
