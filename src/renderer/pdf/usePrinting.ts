import { useState } from "react";
import type { PrintedPage } from "../../core/pdf/pdfView";
import { describe, isCancellation } from "../../core/values/errors";
import { pdfPagePictures } from "./pdfPagePictures";
import type { PdfPages } from "./pdfPages";

type Print = (pictures: readonly PrintedPage[]) => Promise<string | null>;

/** Prepares the pages and prints them, once at a time. */
export function usePrinting(pages: PdfPages | null, print: Print) {
  const [isUnderWay, setUnderWay] = useState(false);
  const [problem, setProblem] = useState<string | null>(null);

  async function start(): Promise<void> {
    if (!pages || isUnderWay) return;
    setUnderWay(true);
    setProblem(null);
    setProblem(await printed(pages, print));
    setUnderWay(false);
  }

  return { isUnderWay, problem, start };
}

async function printed(pages: PdfPages, print: Print): Promise<string | null> {
  try {
    return await print(await pdfPagePictures(pages));
  } catch (error) {
    if (isCancellation(error)) return null;
    return `Could not print. ${describe(error) || "The pages could not be prepared."}`;
  }
}
