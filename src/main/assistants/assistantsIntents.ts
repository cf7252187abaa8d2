/*
 * Passes what the user does in the assistants view on to `assistantQuotes`. A quote is opened only
 * if the id is a number and the kind is "import" or "list"; other requests are ignored.
 */
import type { AppModel } from "../../app/appModel";
import type { AssistantsIntents } from "../../core/assistants/assistantsView";
import type { IntentTable } from "../../core/bridge/intents";
import { reviewSerial } from "./reviewSerial";

export function assistantsIntents({ assistantQuotes }: AppModel): IntentTable<AssistantsIntents> {
  return {
    reviewHandOff: (id, kind) => {
      if (typeof id === "number" && (kind === "import" || kind === "list")) assistantQuotes.open(id, kind);
    },
    dismissHandOff: () => assistantQuotes.dismiss(),
    handOffReviewClosed: serial => assistantQuotes.end(reviewSerial(serial)),
  };
}
