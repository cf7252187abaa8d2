/*
 * Draws each step as a list item whose icon and `caption` class depend on `done`, with the same
 * state put into words in the `spoken` span. Titles serve as React keys, so they must differ
 * within one checklist.
 */
import type { CheckoutProgressRow } from "../../core/checkout/checkoutSteps";
import { classes } from "../controls/controls";
import { Icon } from "../controls/icons";

/** Checklist of the completed and pending steps of a sale or refund. */
export function SaleProgress({ rows }: { readonly rows: readonly CheckoutProgressRow[] }) {
  return (
    <ul className="sale-progress" aria-label="Progress">
      {rows.map(({ title, done }) => (
        <li key={title} className={classes(!done && "caption")}>
          <Icon name={done ? "checkmark.circle.fill" : "circle"} size={14} />
          <span>
            {title}
            <span className="spoken">{done ? ": Complete" : ": Pending"}</span>
          </span>
        </li>
      ))}
    </ul>
  );
}
