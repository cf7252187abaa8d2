/*
 * Draws Square sales as rows, with a claim button only if the caller asks for it, the sale allows
 * it and no request is waiting to be cleared. In that last case `Held` offers its Clear button
 * instead. A sale with `isExact` stands out by its row class, added words and a primary button.
 */
import type { SquareSaleRow } from "../../core/squareSales/squareSalesView";
import { Button, classes } from "../controls/controls";
import { useIsRead } from "../controls/useIsRead";
import { send } from "../panel/send";
import { NamedRow } from "../shop/namedRow";
import { RowTexts } from "../shop/rowTexts";
import { Held } from "./held";

interface SaleRowsProps {
  readonly rows: readonly SquareSaleRow[];
  /** True to show the button "Claim this sale", which records a sale as the payment of an invoice or quote. */
  readonly isClaiming?: boolean;
}

export function SaleRows({ rows, isClaiming = false }: SaleRowsProps) {
  // Without rows there is no empty list element, and any text for that case is left to the caller.
  if (rows.length === 0) return null;
  return (
    <ul className="shop-rows">
      {rows.map(row => (
        <Sale key={row.id} sale={row} isClaiming={isClaiming} />
      ))}
    </ul>
  );
}

function Sale({ sale, isClaiming }: { readonly sale: SquareSaleRow; readonly isClaiming: boolean }) {
  const { id, title, name, amount, when, tender, isExact, note, isInReview, canClaim, busy, notice, canClear } = sale;
  // Ties the claim button to the notice that `Held` draws below it: the button is marked `unread`
  // as long as this is false.
  const isRead = useIsRead(notice);
  return (
    <NamedRow id={id} name={name} class={isExact && "exact"}>
      <RowTexts
        {...{ title, amount }}
        tone={isInReview ? "warning" : "accent"}
        details={
          <>
            {when} · {tender}
            {isExact && <b className="accent">{"\u00a0· exactly what it owes"}</b>}
          </>
        }
      />
      {note && <p className={classes("caption", isInReview && "warning")}>{note}</p>}
      {isClaiming && canClaim && !canClear && (
        <Button
          class="row-actions"
          kind={isExact ? "primary" : "secondary"}
          small
          locked={busy !== null}
          unread={!isRead}
          onClick={() => send("claimSquareSale", id)}
        >
          Claim this sale
        </Button>
      )}
      <Held row={sale} />
    </NamedRow>
  );
}
