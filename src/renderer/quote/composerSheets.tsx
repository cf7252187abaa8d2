import { useEffect, useRef, useState } from "react";
import type { HandOffReview } from "../../core/assistants/handOffReview";
import type { PanelState } from "../../core/panel/panelView";
import type { QuotePaneState } from "../../core/quote/quoteView";
import { useModal } from "../controls/focus";
import { later } from "../controls/later";
import { useWords } from "../drafting/words";
import { request, send } from "../panel/send";

const DescribeSheet = later(async () => (await import("../drafting/describeSheet")).DescribeSheet);
const ImportSheet = later(async () => (await import("./importSheet")).ImportSheet);
const ListSheet = later(async () => (await import("../cabinetList/listSheet")).ListSheet);

/**
 * The sheets that hold what one types or pastes. They go with the composer. Those that open with the clipboard's text keep
 * nothing for the next time, and none keeps anything for another organization.
 */
export function ComposerSheets({ state }: { readonly state: PanelState }) {
  const { quote, importRequest, listRequest, handOffReview: review } = state;
  const importing = useClipboardSheet(importRequest, quote !== null, !review);
  const pasting = useClipboardSheet(listRequest, quote !== null, !quote?.list && !review);
  const words = useWords(quote?.describe ?? null);
  if (!quote) return null;
  return (
    <>
      {importing.text !== null && (
        <ImportSheet
          opensWith={importing.text}
          review={null}
          isCreating={quote.importDisabled}
          onImported={importing.showQuote}
          onClose={importing.close}
        />
      )}
      {review && <ReviewSheet key={review.serial} review={review} quote={quote} />}
      {review?.kind !== "list" && (pasting.text !== null || quote.list) && (
        <ListSheet
          quote={quote}
          text={pasting.text ?? ""}
          review={null}
          onText={pasting.hold}
          onAdded={pasting.showQuote}
          onClose={pasting.close}
        />
      )}
      {quote.describe && <DescribeSheet describe={quote.describe} words={words} />}
    </>
  );
}

/** An assistant's quote, in the sheet in which a person would bring it. It goes when its review ends. */
function ReviewSheet({ review, quote }: { readonly review: HandOffReview; readonly quote: QuotePaneState }) {
  const { serial, kind } = review;
  const [text, setText] = useState(review.text);
  const close = () => send("handOffReviewClosed", serial);
  if (kind === "list") {
    return <ListSheet quote={quote} text={text} review={serial} onText={setText} onAdded={showQuote} onClose={close} />;
  }
  return (
    <ImportSheet
      opensWith={text}
      review={serial}
      isCreating={quote.importDisabled}
      onImported={showQuote}
      onClose={close}
    />
  );
}

type Opening = "closed" | "reading" | { readonly text: string };

/** Opens once each time the serial grows, so not for what was asked before the page had loaded. Null text: it is closed. */
function useClipboardSheet(serial: number, hasComposer: boolean, canOpen = true) {
  const handled = useRef(serial);
  const [opening, setOpening] = useState<Opening>("closed");
  useModal(opening === "reading"); // A key that is meant for the sheet must not reach the panel.

  useEffect(() => {
    const isAsked = handled.current !== serial;
    handled.current = serial;
    if (!hasComposer) setOpening("closed");
    else if (isAsked && canOpen) setOpening(before => (before === "closed" ? "reading" : before));
  }, [serial, hasComposer, canOpen]);

  useEffect(() => {
    if (opening !== "reading") return;
    const open = (text: string) => setOpening(before => (before === "reading" ? { text } : before));
    request("readClipboard").then(open, () => open(""));
  }, [opening]);

  return {
    text: typeof opening === "string" ? null : opening.text,
    hold: (text: string) => setOpening({ text }),
    close: () => setOpening("closed"),
    /** Closes it over a quote that it has changed. */
    showQuote() {
      setOpening("closed");
      showQuote();
    },
  };
}

function showQuote(): void {
  document.querySelector(".quote-sheet")?.scrollTo(0, 0);
}
