import { AMOUNT_FIELDS, type RefundEditor } from "../../core/refunds/refundView";
import { Button, classes } from "../controls/controls";
import { send } from "../panel/send";
import { AmountField } from "./amountField";

/** Shows how the refund is split across the sale's payments. A single payment has no field, as there is nothing to split. */
export function RefundShares({ editor }: { readonly editor: RefundEditor }) {
  const { invoiceID, kind, tenders, isSplit, sharesChanged } = editor;
  if (tenders.length === 0) return null;
  return (
    <fieldset
      className={classes("refund-shares", kind === "exchange" && !isSplit && "unseen")}
      aria-label="Back to these payments"
      disabled={!isSplit}
    >
      <header>
        <h4 className="caption">Back to</h4>
        {sharesChanged && (
          <Button kind="plain" small onClick={() => send("refundResetShares", invoiceID)}>
            Card first (default)
          </Button>
        )}
      </header>
      {tenders.map(({ paymentID, title, distinctTitle, note, share, most }) => (
        <div key={paymentID} className="refund-amount">
          <div>
            {title} <span className="caption">{most}</span>
            {note && <p className="caption">{note}</p>}
          </div>
          {tenders.length > 1 && (
            <AmountField
              invoiceID={invoiceID}
              field={AMOUNT_FIELDS.share(paymentID)}
              label={`Share to ${distinctTitle}`}
              value={share}
              onCommit={text => send("refundShare", invoiceID, paymentID, text)}
            />
          )}
        </div>
      ))}
    </fieldset>
  );
}
