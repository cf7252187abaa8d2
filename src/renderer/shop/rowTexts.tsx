import type { ReactNode } from "react";
import { Amount, classes } from "../controls/controls";
import { StateBadge } from "./stateBadge";
import { type Tone, tint } from "./tone";

export interface SaleTexts {
  /** Number of the document, or a title such as "Sale D3MO". */
  readonly title: string;
  /** Colour of the badge and of the dot before the row. */
  readonly tone: Tone;
  readonly badge?: string;
  /** Text right after the badge, such as " complete" after "Refund". */
  readonly state?: ReactNode;
  readonly amount?: string;
  readonly customer?: string;
  readonly details?: ReactNode;
  readonly when?: string;
  readonly problem?: string | null;
}

/** Texts of a list row, in the layout shared by pickups, checkouts and Square sales. */
export function RowTexts({ title, tone, badge, state, amount, customer, details, when, problem }: SaleTexts) {
  const time = when && <span className="caption figure">{when}</span>;
  return (
    <>
      <span className="dot" {...tint(tone)} />
      <span className="row-title">
        <strong className="document-number">{title}</strong> {badge && <StateBadge tone={tone} title={badge} />}
        {state && <span className="caption">{state}</span>}
      </span>
      {amount ? (
        <strong className={classes("figure", tone === "secondary" && "caption")}>
          <Amount text={amount} />
        </strong>
      ) : (
        time
      )}
      {(customer || details) && (
        <span className="caption row-details">
          {customer && (
            <b className="person-name" title={customer}>
              {customer}
            </b>
          )}
          {customer && details && "\u00a0· "}
          {details}
        </span>
      )}
      {amount && time}
      {problem && <span className="caption warning">{problem}</span>}
    </>
  );
}
