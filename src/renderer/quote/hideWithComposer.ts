import { rememberPlace } from "../controls/leftPlaces";
import { send } from "../panel/send";

/** What Escape does to a sheet over the composer in which somebody has typed or settled something: both come back together. */
export function hideWithComposer(): void {
  rememberPlace();
  send("hideQuoteComposer");
}
