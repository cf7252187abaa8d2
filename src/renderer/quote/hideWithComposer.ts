import { rememberPlace } from "../controls/leftPlaces";
import { send } from "../panel/send";

/** Handles Escape in a sheet with unsaved input. Hides the sheet together with the composer, which brings it back. */
export function hideWithComposer(): void {
  rememberPlace();
  send("hideQuoteComposer");
}
