import { rememberPlace } from "../controls/leftPlaces";
import { send } from "../panel/send";

/**
 * Handles Escape in a sheet with unsaved input. Hides the sheet together with the composer. Both appear again when the
 * composer is opened.
 */
export function hideWithComposer(): void {
  rememberPlace();
  send("hideQuoteComposer");
}
