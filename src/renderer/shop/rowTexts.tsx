import type { ReactNode } from "react";
import { Amount, classes } from "../controls/controls";
import { StateBadge } from "./stateBadge";
import { type Tone, tint } from "./tone";

export interface SaleTexts {
  /** Its number, with the word for what it is if need be. */
  readonly title: string;
  /** That of its badge, and of the dot before the row. */
  readonly tone: Tone;
  readonly badge?: string;
  /** Goes on from the badge. */
  readonly state?: ReactNode;
  readonly amount?: string;
  readonly customer?: string;
  readonly details?: ReactNode;
  readonly when?: string;
  readonly problem?: string | null;
}

/** What a row of any of these lists says, each thing at the same place. Below it a row may have more. */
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
