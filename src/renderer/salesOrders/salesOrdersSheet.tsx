/*
 * Shows either the list of paid quotes, with tiles and a search field above it, or one quote
 * opened from it. Whether `quote` is set decides between the two, and `message` hides the list.
 * Opening, going back and refreshing are sent as commands; the view changes when new props arrive.
 * A layout effect then moves the keyboard focus along, using the ID of the last open quote to find
 * its row again.
 */
import { useLayoutEffect, useRef } from "react";
import {
  FIND_PLACE,
  type OpenQuote as QuoteState,
  type SalesOrdersState,
} from "../../core/salesOrders/salesOrdersView";
import { Button, Spinner } from "../controls/controls";
import { send } from "../panel/send";
import { useUnsent } from "../panel/unsent";
import { ListSheet } from "../shop/listSheet";
import { FindQuote, PipelineRows, Tiles } from "./pipeline";
import { Review } from "./review";
import { useKeptFocus } from "./useKeptFocus";

/** Sheet with the list of paid quotes, or with one opened quote. */
export function SalesOrdersSheet({ salesOrders }: { readonly salesOrders: SalesOrdersState }) {
  const { message, loading, notice, empty, tiles, entries, find, quote } = salesOrders;
  // Kept here and not in `FindQuote`, which is unmounted while a quote is open.
  const [number, type] = useUnsent(FIND_PLACE, "");
  const keptFocus = useKeptFocus();
  const { ref: box } = keptFocus;
  const quoteID = quote?.estimateID ?? null;
  // False while a quote is open, so that going back to a filled list, or rows arriving later, runs
  // the effect below.
  const hasRows = !quote && entries.length > 0;
  const lastID = useRef(quoteID);

  // Moves the focus from the list into a quote, and later back to its row. A field that the user types in keeps the
  // focus.
  // biome-ignore lint/correctness/useExhaustiveDependencies: a list that has just come gets the keyboard
  useLayoutEffect(() => {
    // If the focused element was removed with the old view, the browser reports `body` here.
    const { activeElement } = document;
    if (activeElement === box.current || activeElement?.matches("body, article")) {
      const rows = [...(box.current?.querySelectorAll<HTMLElement>("[data-row]") ?? [])];
      // Example: after quote "7" is closed, `lastID.current` is still "7", so the row whose
      // `data-row` is "7" gets the focus. If that row is gone, the first row gets it, and without
      // rows the box itself.
      (rows.find(({ dataset }) => dataset.row === lastID.current) ?? rows[0] ?? box.current)?.focus();
    }
    // In the list `quoteID` is null, and the fallback then keeps the ID of the quote that was
    // left.
    lastID.current = quoteID ?? lastID.current;
  }, [quoteID, hasRows, box]);

  const isList = !quote && !message;
  // The spread has to come first, because `loading`, `notice` and `empty` after it replace the
  // list's own values while a quote is open. Refreshing is offered for the list only.
  return (
    <ListSheet
      {...salesOrders}
      title="Sales orders"
      loading={loading && !quote}
      notice={quote ? quote.notice : notice}
      empty={isList ? empty : null}
      back={quote && { label: "All quotes", onBack: () => send("backToSalesOrders") }}
      {...(!quote && { onRefresh: () => send("refreshSalesOrders") })}
      onClose={() => send("closeSalesOrders")}
      list={quoteID ?? "all"}
      filters={
        isList && (
          <>
            <Tiles tiles={tiles} />
            <FindQuote number={number} find={find} onType={type} />
          </>
        )
      }
    >
      <div {...keptFocus} className="stack sales-order" tabIndex={-1}>
        {quote && <OpenQuote quote={quote} />}
        {isList && hasRows && <PipelineRows entries={entries} />}
      </div>
    </ListSheet>
  );
}

/**
 * A review is shown even if `busy` is set too. With neither, the quote has nothing to show, and
 * the button asks for the same quote again by its ID.
 */
function OpenQuote({ quote: { estimateID, busy, review } }: { readonly quote: QuoteState }) {
  if (review) return <Review review={review} />;
  if (!busy) return <Button onClick={() => send("openSalesOrder", estimateID)}>Try again</Button>;
  return (
    <p className="caption" data-news>
      <Spinner mini /> {busy}
    </p>
  );
}
