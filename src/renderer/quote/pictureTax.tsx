import type { QuoteChargesState, QuoteTotals } from "../../core/quote/quoteView";
import { classes } from "../controls/controls";
import { send } from "../panel/send";
import { Charge, Entry, Problem, TotalRow } from "./chargeRows";

interface PictureTaxProps {
  readonly tax: NonNullable<QuoteChargesState["pictureTax"]>;
  readonly totals: QuoteTotals;
}

export function PictureTax({ tax, totals }: PictureTaxProps) {
  return (
    <>
      <TotalRow label="Picture tax" value={totals.tax} valueLabel={totals.taxLabel}>
        <Entry
          label="Picture tax name"
          placeholder="Tax name"
          value={tax.name}
          onChange={text => send("setPictureTax", "name", text)}
        />
        <Charge
          label="Picture tax rate percent"
          placeholder="Rate %"
          value={tax.percentageText}
          invalid={tax.error !== null}
          onChange={text => send("setPictureTax", "percentageText", text)}
        />
        <span className="caption">%</span>
      </TotalRow>
      <div className="one-place row-note">
        <p className={classes("caption", tax.error !== null && "unseen")}>
          For quote pictures at a rate Books does not have. Choose a Books tax treatment before creating a Books draft.
        </p>
        <Problem text={tax.error} />
      </div>
    </>
  );
}
