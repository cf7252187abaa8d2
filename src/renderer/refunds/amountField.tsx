import type { ComponentProps } from "react";
import { AMOUNT_FIELDS } from "../../core/refunds/refundView";
import { CommitField } from "../controls/fields";
import { send } from "../panel/send";

interface AmountFieldProps extends Pick<ComponentProps<typeof CommitField>, "label" | "value" | "onCommit"> {
  readonly invoiceID: string;
  /** Name of the field, from `AMOUNT_FIELDS`. */
  readonly field: string;
}

/** Field for a quantity or amount. Sends each keystroke, so that the total is always up to date. */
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
