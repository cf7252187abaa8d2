import type { CheckoutProgressRow } from "../../core/checkout/checkoutSteps";
import { classes } from "../controls/controls";
import { Icon } from "../controls/icons";

/** How far a sale or a refund has come. */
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
