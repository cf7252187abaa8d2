import { useLayoutEffect, useState } from "react";
import { createRoot } from "react-dom/client";
import type { PageBridge } from "../../core/bridge/pageBridge";
import type { PdfAnswer } from "../../core/pdf/pdfView";
import { App } from "../../renderer/app";
import { sender } from "../../renderer/bridge/bridge";
import { watchFocus } from "../../renderer/controls/focus";
import { PdfSheet } from "../../renderer/pdf/pdfSheet";

declare const tessan: PageBridge;

/** What the test adds to the panel's state while the sheet is to be open. */
export interface ShownPdf {
  readonly title?: string;
  readonly sendUnavailable?: string;
}

const send = sender() as (name: string, ...args: readonly unknown[]) => void;
document.addEventListener("securitypolicyviolation", event => send("forbidden", event.violatedDirective));

function Page() {
  const [pdf, show] = useState<ShownPdf>();
  useLayoutEffect(() => tessan.onState(state => show((state as { readonly pdf?: ShownPdf }).pdf)), []);
  return (
    <>
      <App windowKind="panel" />
      {pdf && (
        <PdfSheet
          target={{
            title: pdf.title ?? "Invoice INV-00042",
            caption: "As saved in Zoho Books",
            noun: "invoice",
            fileName: "Invoice INV-00042.pdf",
          }}
          service="Zoho Books"
          sendUnavailable={pdf.sendUnavailable ?? null}
          read={() => tessan.invoke("pdf") as Promise<PdfAnswer>}
          print={(title, pages) => tessan.invoke("print", title, pages) as Promise<string | null>}
          onSend={channel => send("sendPdf", channel)}
          onClose={() => show(undefined)}
        />
      )}
    </>
  );
}

watchFocus();
const root = document.getElementById("app");
if (root) createRoot(root).render(<Page />);
