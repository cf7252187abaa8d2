import { useEffect, useRef, useState } from "react";
import type { PanelState } from "../../core/panel/panelView";
import { ListSheet } from "../cabinetList/listSheet";
import { useModal } from "../controls/focus";
import { DescribeSheet } from "../drafting/describeSheet";
import { useWords } from "../drafting/words";
import { request } from "../panel/send";
import { ImportSheet } from "./importSheet";

/**
 * The sheets that hold what one types or pastes. They go with the composer. Those that open with the clipboard's text keep
 * nothing for the next time.
 */
export function ComposerSheets({ state: { quote, importRequest, listRequest } }: { readonly state: PanelState }) {
  const importing = useClipboardSheet(importRequest, quote !== null);
  const pasting = useClipboardSheet(listRequest, quote !== null, !quote?.list);
  const words = useWords(quote?.describe ?? null);
  if (!quote) return null;
  return (
    <>
      {importing.text !== null && (
        <ImportSheet
          opensWith={importing.text}
          isCreating={quote.importDisabled}
          onImported={importing.showQuote}
          onClose={importing.close}
        />
      )}
      {(pasting.text !== null || quote.list) && (
        <ListSheet
          quote={quote}
          text={pasting.text ?? ""}
          onText={pasting.hold}
          onAdded={pasting.showQuote}
          onClose={pasting.close}
        />
      )}
      {quote.describe && <DescribeSheet describe={quote.describe} words={words} />}
    </>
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
      document.querySelector(".quote-sheet")?.scrollTo(0, 0);
    },
  };
}
