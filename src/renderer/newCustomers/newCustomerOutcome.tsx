import { useState } from "react";
import type { NewCustomerFormState, NewCustomerRecovery } from "../../core/newCustomers/newCustomerView";
import { joinPresent } from "../../core/values/text";
import { Button, classes } from "../controls/controls";
import { Icon } from "../controls/icons";
import { send } from "../panel/send";
import { NoticeText } from "../quote/noticeText";
import { RetryAlert } from "./retryAlert";

interface OutcomeProps {
  readonly form: NewCustomerFormState;
}

/**
 * Shows which records Zoho has of the new customer, and how to continue. Placed below all fields, so that none of them
 * moves.
 */
export function NewCustomerOutcome({ form }: OutcomeProps) {
  return !form.creating && <Outcome key={form.recovery?.note} form={form} />;
}

function Outcome({ form: { recovery, lead, converted, estimate } }: OutcomeProps) {
  const [isAsking, setAsking] = useState(false);
  const ids = joinPresent([lead ?? "", converted ?? ""], " · ");
  const made = joinPresent([ids, estimate ?? ""], " · ");
  if (!recovery && !made) return null;
  return (
    <>
      <div
        className={classes("quote-notice caption line-above new-customer-outcome", recovery?.isProblem && "warning")}
      >
        {recovery && <Icon name={recovery.isProblem ? "exclamationmark.triangle.fill" : "person.crop.circle.fill"} />}
        <div>
          {recovery && <Recovery {...recovery} onAsk={() => setAsking(true)} />}
          {made && (
            <p className="selectable new-customer-made" title={made}>
              {ids && <span>{estimate ? `${ids} · ` : ids}</span>}
              {estimate && <span>{estimate}</span>}
            </p>
          )}
        </div>
      </div>
      {isAsking && <RetryAlert onClose={() => setAsking(false)} />}
    </>
  );
}

function Recovery({ note, button, asks, onAsk }: NewCustomerRecovery & { readonly onAsk: () => void }) {
  return (
    <NoticeText text={note} news="problem">
      {button && (
        <Button small onClick={asks ? onAsk : () => send("takeWayOut")}>
          {button}
        </Button>
      )}
    </NoticeText>
  );
}
