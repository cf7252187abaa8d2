/*
 * Keeps the progress of opening a PDF as state: both fields are null during the wait, then one
 * holds the pages or the error message. Each run of the effect has its own abort signal, which
 * closes its PDF and marks its late result as outdated. A new edition or attempt first aborts the
 * previous run.
 */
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

/** Loads and opens a PDF, and closes it when the sheet closes. A new `edition` reloads the PDF. */
export function usePdf(read: () => Promise<PdfAnswer>, edition: number) {
  const [opening, setOpening] = useState(WAITING);
  const [attempt, setAttempt] = useState(0);

  // Calls the current `read` without depending on it, so a new function from the parent doesn't
  // reload the PDF.
  const open = useEffectEvent(async (signal: AbortSignal) => {
    const [openPages, answer] = await Promise.all([loadPdfPages(), read()]);
    if ("error" in answer) throw TessanError.message(answer.error);
    return openPages(answer.data, signal);
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt and each edition opens it anew
  useEffect(() => {
    const viewing = new AbortController();
    const { signal } = viewing;
    open(signal).then(
      pages => signal.aborted || setOpening({ pages, error: null }),
      error => {
        if (signal.aborted) return;
        // Releases what this attempt may have opened, because the cleanup runs only at the next
        // attempt or on closing.
        viewing.abort();
        setOpening({ pages: null, error: error instanceof TessanError ? error.message : "Could not open the PDF." });
      },
    );
    return () => {
      viewing.abort();
      setOpening(WAITING);
    };
  }, [attempt, edition]);

  return { ...opening, tryAgain: () => setAttempt(attempt + 1) };
}
