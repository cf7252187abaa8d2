/*
 * Shows unclaimed sales and review items as two tabs of one sheet. The chosen tab is part of
 * `square`, so a click on a tab only sends a message, and the list changes when new props arrive.
 * Only the open state of the health details is kept here. If `message` isn't null, the tabs,
 * health details and lists are left out, while unlisted requests are still drawn.
 */
import { useState } from "react";
import type { Choice } from "../../core/controls/choice";
import type { SquareSalesState, SquareTab } from "../../core/squareSales/squareSalesView";
import { Button, Segmented } from "../controls/controls";
import { send } from "../panel/send";
import { ListSheet } from "../shop/listSheet";
import { HealthButton, HealthDetails } from "./health";
import { ReviewRows } from "./reviewRows";
import { SaleRows } from "./saleRows";
import { UnlistedRows } from "./unlistedRows";

interface ListsProps {
  readonly square: SquareSalesState;
}

/** Sheet with two tabs: Square sales, and Square transactions that staff must check by hand. */
export function SquareLists({ square }: ListsProps) {
  const { isDemo, message, health, tab, sales, review } = square;
  const [isExplained, explain] = useState(false);
  // Also decides about `empty`, which is passed as null while there is a message, so that the
  // sheet doesn't get both texts at once.
  const isUsable = message === null;
  // Picks the list and its button label together, so that the empty text and the button for more
  // belong to the tab in view.
  const [{ empty, more }, label] = tab === "sales" ? [sales, "More sales"] : [review, "More items"];
  return (
    <ListSheet
      {...square}
      title="Square sales"
      list={tab}
      empty={isUsable ? empty : null}
      filters={
        isUsable && (
          <div className="list-filters line-below">
            <Segmented
              label="Square sales list"
              value={tab}
              width={280}
              options={tabs(review.count)}
              onChange={chosen => send("setSquareTab", chosen)}
            />
            {health && <HealthButton health={health} isOpen={isExplained} onToggle={explain} />}
          </div>
        )
      }
      moreButton={more ? { label, onMore: () => send("moreSquareSales", tab) } : null}
      onRefresh={() => send("refreshSquareSales")}
      onClose={() => send("closeSquareSales")}
    >
      {isDemo && <DemoNote />}
      {isUsable && health && isExplained && <HealthDetails health={health} />}
      {isUsable && (tab === "sales" ? <Sales square={square} /> : <Review square={square} />)}
      <UnlistedRows square={square} />
    </ListSheet>
  );
}

export function DemoNote() {
  return <p className="caption">Demo · Fictional Square sales, changed on this computer only.</p>;
}

/**
 * Both null and 0 leave the number out: 3 open items give "Review · 3", but 0 gives plain
 * "Review".
 */
function tabs(open: number | null): readonly Choice<SquareTab>[] {
  return [
    { value: "sales", title: "Unclaimed sales" },
    { value: "review", title: open ? `Review · ${open}` : "Review" },
  ];
}

/**
 * `isClaiming` is left at its default of false, so these rows have no claim button: a claim needs
 * an invoice or quote to go to.
 */
function Sales({ square: { sales } }: ListsProps) {
  return (
    <>
      <p className="caption">To claim a sale, open the customer's invoice or quote and choose Claim Square sale.</p>
      <SaleRows rows={sales.rows} />
    </>
  );
}

/**
 * The message carries no wanted value, only the wish to switch. The intro and the button's wording
 * both follow `showsResolved`, so they change together once the new state arrives.
 */
function Review({ square: { review } }: ListsProps) {
  const { rows, showsResolved } = review;
  return (
    <>
      <p className="caption list-intro">
        {showsResolved ? "Resolved items, newest first." : "Waiting for a person, oldest first."}
        <Button kind="plain" class="flush at-end" small onClick={() => send("toggleSquareResolved")}>
          {showsResolved ? "Show open" : "Show resolved"}
        </Button>
      </p>
      <ReviewRows rows={rows} />
    </>
  );
}
