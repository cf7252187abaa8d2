import type { SquareSaleRow } from "../../core/squareSales/squareSalesView";
import { Amount, Button, classes } from "../controls/controls";
import { send } from "../panel/send";
import { NamedRow } from "../shop/namedRow";
import { Held } from "./held";

interface SaleRowsProps {
  readonly rows: readonly SquareSaleRow[];
  /** One can be claimed here. */
  readonly isClaiming?: boolean;
}

export function SaleRows({ rows, isClaiming = false }: SaleRowsProps) {
  if (rows.length === 0) return null;
  return (
    <ul className="square-rows lines-between">
      {rows.map(row => (
        <Sale key={row.id} sale={row} isClaiming={isClaiming} />
      ))}
    </ul>
  );
}

function Sale({ sale, isClaiming }: { readonly sale: SquareSaleRow; readonly isClaiming: boolean }) {
  const { id, title, name, amount, when, tender, isExact, note, isInReview, canClaim, busy, canClear } = sale;
  return (
    <NamedRow id={id} name={name} class={classes("selectable", isExact && "exact")}>
      <strong>{title}</strong>
      <strong className="figure">
        <Amount text={amount} />
      </strong>
      {isClaiming && canClaim && !canClear && (
        <Button
          kind={isExact ? "primary" : "secondary"}
          small
          locked={busy !== null}
          onClick={() => send("claimSquareSale", id)}
        >
          Claim this sale
        </Button>
      )}
      <div className="caption">
        <p>
          {when} · {tender}
          {isExact && <b> · exactly what it owes</b>}
        </p>
        {note && <p className={classes(isInReview && "warning")}>{note}</p>}
      </div>
      <Held row={sale} />
    </NamedRow>
  );
}
