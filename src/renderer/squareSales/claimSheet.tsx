/*
 * Builds the claiming sheet from the customer and amount owed, the sales to choose from, the
 * review items and the unlisted requests. If `message` isn't null, the first three are left out,
 * but `UnlistedRows` still gets its rows, so unfinished requests stay in view. Sales and review
 * items are paged separately: the sheet's own button asks for more review items, and a button
 * below the sales asks for more sales.
 */
import { useState } from "react";
import type { ClaimPicker, SquareSalesState } from "../../core/squareSales/squareSalesView";
import { joinPresent } from "../../core/values/text";
import { Button } from "../controls/controls";
import { send } from "../panel/send";
import { ListSheet } from "../shop/listSheet";
import { ReviewRows } from "./reviewRows";
import { SaleRows } from "./saleRows";
import { DemoNote } from "./squareLists";
import { UnlistedRows } from "./unlistedRows";

interface ClaimProps {
  readonly square: SquareSalesState;
  readonly claim: ClaimPicker;
}

/** Sheet in which the user chooses a Square sale as the payment of an invoice or quote. */
export function ClaimSheet({ square, claim }: ClaimProps) {
  const { isDemo, message, review } = square;
  const isUsable = message === null;
  return (
    <ListSheet
      {...square}
      title={claim.title}
      filters={isUsable && <ClaimedFor claim={claim} />}
      moreButton={review.more ? { label: "More review items", onMore: () => send("moreSquareSales", "review") } : null}
      onRefresh={() => send("refreshSquareSales")}
      closeLabel="Cancel"
      onClose={() => send("closeSquareClaim")}
    >
      {isDemo && <DemoNote />}
      {isUsable && <Choices square={square} claim={claim} />}
      <UnlistedRows square={square} />
    </ListSheet>
  );
}

/**
 * The visible line follows each change of `owed`. The hidden `data-news` text keeps its first
 * value, because `useState` ignores its argument after the first render.
 */
function ClaimedFor({ claim: { customer, owed } }: Pick<ClaimProps, "claim">) {
  /** Customer and amount owed when the sheet opened, for screen readers. Later changes of the amount aren't announced. */
  const [opening] = useState(joinPresent([customer, owed ?? ""], "\n"));
  return (
    <>
      <p className="list-filters line-below selectable">
        <span>{customer}</span>
        {owed && <strong className="at-end">{owed}</strong>}
      </p>
      <p hidden data-news>
        {opening}
      </p>
    </>
  );
}

/**
 * Two different `sales` meet here: `claim.sales` holds the rows to draw, while `square.sales`,
 * renamed `all`, only tells whether more can be fetched. The button for more sales can therefore
 * appear when there are no rows to choose from, so that the user can go on looking. It is locked
 * during loading, which keeps a second click from asking again.
 */
function Choices({ square, claim: { sales, items, empty } }: ClaimProps) {
  const { loading, sales: all } = square;
  return (
    <>
      <p className="caption">
        The Plandrel records the sale's payment on it in Zoho Books with your connection. A sale already posted to the
        Square sales customer has that posting replaced.
      </p>
      <SaleRows rows={sales} isClaiming />
      {empty && <p className="caption">{empty}</p>}
      {all.more && (
        <Button kind="plain" class="flush" locked={loading} onClick={() => send("moreSquareSales", "sales")}>
          More sales
        </Button>
      )}
      {items.length > 0 && (
        <section className="list-section">
          <h3 className="caption">In review · the override group can clear and claim</h3>
          <ReviewRows rows={items} />
        </section>
      )}
    </>
  );
}
