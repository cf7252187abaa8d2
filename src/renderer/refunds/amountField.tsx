import type { ComponentProps } from "react";
import { AMOUNT_FIELDS } from "../../core/refunds/refundView";
import { CommitField } from "../controls/fields";
import { send } from "../panel/send";

interface AmountFieldProps extends Pick<ComponentProps<typeof CommitField>, "label" | "value" | "onCommit"> {
  readonly invoiceID: string;
  /** Its name in `AMOUNT_FIELDS`. */
  readonly field: string;
}

/**
 * What is typed counts at once, so that the total follows. Nothing starts while no number stands there. Zero is faint, so that
 * what is chosen stands out.
 */
export function AmountField({ invoiceID, field, value, onCommit, ...props }: AmountFieldProps) {
  function type(text: string, isNew: boolean) {
    const isNumber = AMOUNT_FIELDS.read(field, text) !== null;
    send("refundTyping", invoiceID, field, !isNumber, isNew);
    if (isNumber) onCommit(text);
  }

  return (
    <CommitField {...props} value={value === "0" ? "" : value} placeholder="0" onText={type} onCommit={onCommit} />
  );
}
