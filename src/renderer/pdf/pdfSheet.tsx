import { useRef, useState } from "react";
import type { PdfAnswer, PdfTarget, PrintedPage } from "../../core/pdf/pdfView";
import { ACTUAL_PDF_SIZE, type PdfZoom, pdfScale, pdfZoomLabel, steppedPdfZoom } from "../../core/pdf/pdfZoom";
import { Button, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { Sheet } from "../controls/sheet";
import { ToldChange } from "../controls/toldChange";
import { type PdfKeys, takePdfKey } from "./pdfKeys";
import { PdfPagesView } from "./pdfPagesView";
import { PdfToolbar } from "./pdfToolbar";
import { usePdf } from "./usePdf";
import { usePrinting } from "./usePrinting";

export interface PdfSheetProps {
  readonly target: PdfTarget;
  readonly edition: number;
  /** Zoho app that has the document, such as "Zoho Books". */
  readonly service: string;
  /** True while the user's changes to the document are being saved. The PDF is loaded afterwards. */
  readonly isSaving?: boolean;
  /** Reason why the PDF can't be sent. Null or missing if it can. */
  readonly sendUnavailable?: string | null;
  readonly read: () => Promise<PdfAnswer>;
  /** Returns an error message. Null if the pages were printed or the user cancelled. */
  readonly print: (title: string, pages: readonly PrintedPage[]) => Promise<string | null>;
  /** If missing, the sheet has no buttons for sending the PDF. */
  readonly onSend?: (channel: "email" | "text") => void;
  readonly onClose: () => void;
}

/** Sheet that displays the PDF of a document. Each document needs its own `key`. */
export function PdfSheet(props: PdfSheetProps) {
  const { target, edition, service, read, print, onClose } = props;
  const view = useRef<HTMLElement>(null);
  const { pages, error, tryAgain } = usePdf(read, edition);
  const [zoom, setZoom] = useState<PdfZoom>("fit");
  const [fit, setFit] = useState(1);
  const [page, setPage] = useState(1);
  const printing = usePrinting(pages, error, pictures => print(target.fileName, pictures));
  const scale = pdfScale(zoom, fit);
  const place = pages && `Page ${page} of ${pages.sizes.length}`;

  const actions: PdfKeys = {
    close: onClose,
    print: printing.start,
    zoomIn: () => setZoom(steppedPdfZoom(scale, 1)),
    zoomOut: () => setZoom(steppedPdfZoom(scale, -1)),
    actualSize: () => setZoom(ACTUAL_PDF_SIZE),
    fit: () => setZoom("fit"),
  };

  return (
    <Sheet
      label={target.title}
      class="pdf-sheet"
      onKeyDown={event => takePdfKey(event.nativeEvent, actions, view.current)}
      leave={onClose}
      holdsWork={false}
    >
      <PdfToolbar
        {...props}
        {...{ actions, scale }}
        place={pages && pages.sizes.length > 1 ? place : null}
        isFitted={zoom === "fit"}
        isOpen={pages !== null}
        hasFailed={error !== null}
        isPrinting={printing.isUnderWay}
      />
      <ToldChange text={place ?? ""} />
      <ToldChange text={zoom === "fit" ? "Fits the width" : pdfZoomLabel(scale)} />
      {printing.problem && (
        <p className="banner" data-news="problem">
          <Icon name="exclamationmark.triangle.fill" size={16} />
          {printing.problem}
        </p>
      )}
      {pages && <PdfPagesView {...{ pages, scale }} viewRef={view} onZoom={setZoom} onFit={setFit} onPage={setPage} />}
      {!pages &&
        (error === null ? (
          <Waiting for={props.isSaving ? "Saving your changes first…" : `Getting the PDF from ${service}…`} />
        ) : (
          <Failure error={error} onTryAgain={tryAgain} />
        ))}
    </Sheet>
  );
}

function Waiting({ for: text }: { readonly for: string }) {
  return (
    <div className="pdf-waiting" data-news>
      <Spinner />
      <p>{text}</p>
    </div>
  );
}

function Failure({ error, onTryAgain }: { readonly error: string; readonly onTryAgain: () => void }) {
  return (
    <div className="empty">
      <Icon name="exclamationmark.triangle" size={28} />
      <p className="selectable" data-news="problem">
        {error}
      </p>
      <Button onClick={onTryAgain}>Try again</Button>
    </div>
  );
}
