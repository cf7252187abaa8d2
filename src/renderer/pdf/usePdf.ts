import { useEffect, useEffectEvent, useState } from "react";
import type { PdfAnswer } from "../../core/pdf/pdfView";
import { TessanError } from "../../core/values/errors";
import { loadPdfPages } from "./loadPdfPages";
import type { PdfPages } from "./pdfPages";

interface Opening {
  readonly pages: PdfPages | null;
  readonly error: string | null;
}

const WAITING: Opening = { pages: null, error: null };

/** Reads and opens a PDF, and closes it with the view. */
export function usePdf(read: () => Promise<PdfAnswer>) {
  const [opening, setOpening] = useState(WAITING);
  const [attempt, setAttempt] = useState(0);

  const open = useEffectEvent(async () => {
    const [openPages, answer] = await Promise.all([loadPdfPages(), read()]);
    if ("error" in answer) throw TessanError.message(answer.error);
    return openPages(answer.data);
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt opens it anew
  useEffect(() => {
    let isWanted = true;
    const opened = open();
    opened.then(
      pages => isWanted && setOpening({ pages, error: null }),
      error => {
        const message = error instanceof TessanError ? error.message : "Could not open the PDF.";
        if (isWanted) setOpening({ pages: null, error: message });
      },
    );
    return () => {
      isWanted = false;
      opened.then(
        pages => pages.close(),
        () => {},
      );
    };
  }, [attempt]);

  function tryAgain() {
    setOpening(WAITING);
    setAttempt(attempt + 1);
  }

  return { ...opening, tryAgain };
}
