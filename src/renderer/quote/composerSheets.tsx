/*
 * Chooses the sheets that lie over the quote composer, from the panel's state. A review of the
 * kind "import" comes first and keeps the others away; otherwise pasted text, an open list or a
 * description bring up their own sheets. It also returns the quote to its top when either of two
 * counters changes.
 */
import { useLayoutEffect, useRef } from "react";
import type { PanelState } from "../../core/panel/panelView";
import { useAwaitedSheet } from "../controls/focus";
import { loadedLater } from "../controls/loadedLater";
import { send } from "../panel/send";

/**
 * The dynamic imports keep the code of these sheets out of what is loaded with this module.
 */
const DescribeSheet = loadedLater(async () => (await import("../drafting/describeSheet")).DescribeSheet);
const ImportSheet = loadedLater(async () => (await import("./importSheet")).ImportSheet);
const ListSheet = loadedLater(async () => (await import("../cabinetList/listSheet")).ListSheet);

/** Sheets for importing, pasting or describing a quote. They are hidden and shown together with the composer. */
export function ComposerSheets({ state }: { readonly state: PanelState }) {
  const { quote, pasted, handOffReview: review } = state;
  useAwaitedSheet(state.sheetComing);
  useTopAfter(quote?.listAdded);
  useTopAfter(quote?.arrivals);
  // The hooks above have to stay before this return, because React needs the same hooks in each
  // render.
  if (!quote) return null;
  if (review?.kind === "import") {
    // The `key` gives each serial a new sheet, so that nothing is kept from the previous one. As
    // `holdsWork` is false, leaving the sheet closes it and doesn't hide the composer.
    return (
      <ImportSheet
        key={review.serial}
        pasted={{ kind: "import", text: review.text, isTooLong: false, picture: null, holdsWork: false }}
        review={review.serial}
        isCreating={quote.importDisabled}
        onClose={() => send("handOffReviewClosed", review.serial)}
      />
    );
  }
  return (
    <>
      {pasted?.kind === "import" && (
        <ImportSheet
          pasted={pasted}
          review={null}
          isCreating={quote.importDisabled}
          onClose={() => send("closePasted")}
        />
      )}
      {(pasted?.kind === "list" || quote.list) && (
        <ListSheet key={review?.serial} quote={quote} pasted={pasted} review={review?.serial ?? null} />
      )}
      {quote.describe && <DescribeSheet describe={quote.describe} />}
    </>
  );
}

/** Scrolls to the top of the quote whenever `count` changes, such as after a pasted list is added. */
function useTopAfter(count: number | undefined): void {
  const before = useRef(count);
  useLayoutEffect(() => {
    // The first count doesn't scroll: going from undefined to 3 leaves the quote where it is,
    // going from 3 to 4 scrolls.
    if (before.current !== undefined && count !== before.current) {
      document.querySelector(".quote-sheet")?.scrollTo(0, 0);
    }
    before.current = count;
  }, [count]);
}
