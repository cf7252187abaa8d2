import { Alert } from "../controls/alert";
import { send } from "../panel/send";

/** Asks the user to check Zoho before an unconfirmed step is repeated, which could create the customer twice. */
export function RetryAlert({ onClose }: { readonly onClose: () => void }) {
  return (
    <Alert
      question="Retry the unconfirmed Zoho step?"
      action="I checked; it did not complete"
      refusal="Cancel"
      other={{ label: "I checked; it is there", onChoose: () => send("findSeenStep") }}
      onConfirm={() => send("retryCheckedStep")}
      onClose={onClose}
    >
      First check CRM or Books for the customer, deal, or quote. Retry only if this step did not complete; repeating a
      successful step could create a duplicate. The saved completed steps will be reused.
    </Alert>
  );
}
