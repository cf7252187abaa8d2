/*
 * Shows the part of a quote where it is checked and then submitted as a sales order. What appears
 * is decided by the `salesOrder` prop: a setup message, the review, a status line and the offer to
 * check are tested one by one, so several can stand together. Clicks leave through `send`, and no
 * result is awaited here. One box around the contents carries the focus handling and the filters
 * for stray clicks and held keys.
 */
import type { SalesOrderSection as SectionState } from "../../core/salesOrders/salesOrdersView";
import { Button, classes, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { ignoreStrayClick } from "../controls/presses";
import { ignoreHeldKey } from "../controls/sheetKeys";
import { Warning } from "../controls/warning";
import { Section, SetupMessage } from "../panel/detail";
import { send } from "../panel/send";
import { Room } from "../shop/room";
import { Review } from "./review";
import { useKeptFocus } from "./useKeptFocus";

const WHAT_IS_CHECKED =
  "The Plandrel checks the retainer, the customer's details, delivery, tax and the order itself. You fix anything it finds right here, then submit.";

/** Section of a quote, in which it is checked and submitted as a sales order. */
export function SalesOrderSection({ salesOrder }: { readonly salesOrder: SectionState }) {
  const { estimateID, message, showSettings, status, check, notice, review } = salesOrder;
  const keptFocus = useKeptFocus();
  // A disabled check button is taken to mean that a check is running. Comparing with `true` also
  // gives a plain `false` when there is no `check`.
  const isChecking = check?.disabled === true;
  // Becomes `false` while there is a setup message, so neither the spinner nor the link to all
  // sales orders appears beside it.
  const aside = !message && (
    <>
      {(isChecking || review?.busy) && <Spinner mini title="Working on the sales order" />}
      <Button
        kind="plain"
        small
        title="Your quotes on their way to sales orders"
        onClick={() => send("showSalesOrders")}
      >
        All sales orders…
      </Button>
    </>
  );
  // `tabIndex={-1}` lets scripts focus the box without making it a tab stop; `useKeptFocus` needs
  // this when it finds nothing better inside. The capture handlers run before those of the buttons
  // within. The `key` makes React mount a new `Review` for another quote, so that no component
  // state passes from one quote to the next.
  return (
    <Section title="Sales order" aside={aside}>
      <Room isWaiting={isChecking}>
        <div
          {...keptFocus}
          className={classes("stack sales-order", isChecking && "roomy")}
          tabIndex={-1}
          onKeyDownCapture={ignoreHeldKey}
          onClickCapture={ignoreStrayClick}
        >
          {message && <SetupMessage text={message} showSettings={showSettings} />}
          {review && <Review key={estimateID} review={review} />}
          {status && <p className="caption">{status}</p>}
          {check && <CheckOffer check={check} />}
          <Warning text={notice} />
        </div>
      </Room>
    </Section>
  );
}

/**
 * The type excludes null and undefined, so the caller has to test `check` before rendering this.
 */
function CheckOffer({ check: { label, disabled } }: { readonly check: NonNullable<SectionState["check"]> }) {
  return (
    <>
      <div className="button-row">
        <Button
          title="Check this paid quote against Zoho Books before it becomes a sales order"
          locked={disabled}
          onClick={() => send("checkSalesOrder")}
        >
          <Icon name="list.bullet.clipboard" /> {label}
        </Button>
      </div>
      <p className="caption">{WHAT_IS_CHECKED}</p>
    </>
  );
}
