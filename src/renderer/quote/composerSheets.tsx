import { useEffect, useRef, useState } from "react";
import type { PanelState } from "../../core/panel/panelView";
import { useModal } from "../controls/focus";
import { request } from "../panel/send";
import { ImportSheet } from "./importSheet";

/** The sheets that open with the clipboard's text. They go with the composer, and keep nothing for the next time. */
export function ComposerSheets({ state: { quote, importRequest } }: { readonly state: PanelState }) {
  const importing = useClipboardSheet(importRequest, quote !== null);
  if (!quote || importing.text === null) return null;
  return <ImportSheet opensWith={importing.text} isCreating={quote.importDisabled} onClose={importing.close} />;
}

type Opening = "closed" | "reading" | { readonly text: string };

/** Opens once each time the serial grows, so not for what was asked before the page had loaded. Null text: it is closed. */
function useClipboardSheet(serial: number, hasComposer: boolean) {
  const handled = useRef(serial);
  const [opening, setOpening] = useState<Opening>("closed");
  useModal(opening === "reading"); // A key that is meant for the sheet must not reach the panel.

  useEffect(() => {
    const isAsked = handled.current !== serial;
    handled.current = serial;
    if (!hasComposer) setOpening("closed");
    else if (isAsked) setOpening(before => (before === "closed" ? "reading" : before));
  }, [serial, hasComposer]);

  useEffect(() => {
    if (opening !== "reading") return;
    const open = (text: string) => setOpening(before => (before === "reading" ? { text } : before));
    request("readClipboard").then(open, () => open(""));
  }, [opening]);

  return { text: typeof opening === "string" ? null : opening.text, close: () => setOpening("closed") };
}
