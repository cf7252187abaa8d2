import type { ComponentProps } from "react";
import { readAmount } from "../../core/refunds/refundAmount";
import { CommitField } from "../controls/fields";
import { send } from "../panel/send";

interface AmountFieldProps
  extends Pick<ComponentProps<typeof CommitField>, "label" | "value" | "tabIndex" | "onCommit"> {
  /** Its name in `AMOUNT_FIELDS`. */
  readonly field: string;
}

/** Nothing starts while no number stands in it. Zero is faint, so that what is chosen stands out. */
export function AmountField({ field, value, ...props }: AmountFieldProps) {
  return (
    <CommitField
      {...props}
      value={value === "0" ? "" : value}
      placeholder="0"
      onText={text => send("refundTyping", field, readAmount(text) === null)}
    />
  );
}
