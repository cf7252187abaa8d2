import { useEffect, useEffectEvent, useState } from "react";
import { PDF_CHANGED, type PrintedPage } from "../../core/pdf/pdfView";
import { describe, isCancellation } from "../../core/values/errors";
import { pdfPagePictures } from "./pdfPagePictures";
import type { PdfPages } from "./pdfPages";

type Print = (pictures: readonly PrintedPage[]) => Promise<string | null>;

/** Prepares the pages and prints them. If the user presses Print before the PDF is loaded, printing starts afterwards. */
export function usePrinting(pages: PdfPages | null, error: string | null, print: Print) {
  const [isUnderWay, setUnderWay] = useState(false);
  const [isRequested, setRequested] = useState(false);
  const [problem, setProblem] = useState<string | null>(null);

  async function start(): Promise<void> {
    setRequested(pages === null && error === null);
    if (!pages || isUnderWay) return;
    setUnderWay(true);
    setProblem(null);
    setProblem(await printed(pages, print));
    setUnderWay(false);
  }

  const follow = useEffectEvent(() => {
    if (isRequested) void start();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: only what came of reading it counts
  useEffect(() => follow(), [pages, error]);

  return { isUnderWay: isUnderWay || isRequested, problem, start };
}

async function printed(pages: PdfPages, print: Print): Promise<string | null> {
  try {
    return await print(await pdfPagePictures(pages));
  } catch (error) {
    if (isCancellation(error)) return PDF_CHANGED; // The PDF was reloaded. If the sheet was closed instead, the message isn't displayed.
    return `Could not print. ${describe(error) || "The pages could not be prepared."}`;
  }
}
