import { useState } from "react";
import { ABANDON_QUESTION, type RefundTenderRow } from "../../core/refunds/refundView";
import { Alert } from "../controls/alert";
import { Button } from "../controls/controls";
import { Whose } from "../controls/whose";
import { send } from "../panel/send";

interface TenderProps {
  readonly refundID: string;
  readonly tender: RefundTenderRow;
  readonly isBusy: boolean;
}

/** A payment of the refund, with buttons for handing back its cash. */
export function Tender({ refundID, tender, isBusy }: TenderProps) {
  const { title, status, tone, repaid, alerts, confirm, begin, abandon, needsUpdate } = tender;
  return (
    <li data-tone={tone} data-place data-outcome aria-label={title} tabIndex={-1}>
      <p>
        <strong>{title}</strong>
        {repaid && <span className="caption"> · {repaid}</span>}
      </p>
      <p className="refund-status selectable">{status}</p>
      {(confirm || begin || abandon) && (
        <div className="button-row">
          <Whose name={title}>
            {confirm && (
              <Button
                kind={tone === "accent" && !begin ? "primary" : "secondary"}
                small
                locked={isBusy}
                onClick={() => send("confirmRefund", refundID, tender.paymentID)}
              >
                {confirm}
              </Button>
            )}
            {begin && (
              <Button small locked={isBusy} onClick={() => send("beginHandBack", refundID, tender.paymentID)}>
                {begin}
              </Button>
            )}
            {abandon && <AbandonButton refundID={refundID} tender={tender} isBusy={isBusy} label={abandon} />}
          </Whose>
        </div>
      )}
      {needsUpdate && <p className="caption">{needsUpdate}</p>}
      {alerts.map(alert => (
        <p key={alert} className="caption warning selectable">
          {alert}
        </p>
      ))}
    </li>
  );
}

/**
 * Button to report that the cash wasn't handed back, with its confirmation question. If the button disappears, so does
 * the question.
 */
function AbandonButton({ refundID, tender, isBusy, label }: TenderProps & { readonly label: string }) {
  const [isAsking, ask] = useState(false);
  const { title, message, confirm, keep } = ABANDON_QUESTION;
  return (
    <>
      <Button kind="plain" small locked={isBusy} onClick={() => ask(true)}>
        {label}
      </Button>
      {isAsking && (
        <Alert
          question={title}
          action={confirm}
          refusal={keep}
          onConfirm={() => send("abandonHandBack", refundID, tender.paymentID)}
          onClose={() => ask(false)}
        >
          {message}
        </Alert>
      )}
    </>
  );
}
