import { isPdf, sentPdf } from "../../core/documents/documentPdf";
import { checkCancellation } from "../../core/http/http";
import { combinePdfs } from "../../core/pdf/combine/combinePdfs";
import { type OpenPdf, openPdf } from "../../core/pdf/combine/openPdf";
import type { Inflate } from "../../core/pdf/combine/streamDecoder";
import { type PackageSummary, packageFileName, packageSummaryPdf } from "../../core/quotePackage/packageSummary";
import { quoteNumber } from "../../core/quotePackage/packageTerms";
import { calendarDate } from "../../core/values/calendarDate";
import { describe, TessanError } from "../../core/values/errors";
import { Format } from "../../core/values/format";
import type { ZohoSource } from "../../core/zoho/zohoSource";

/** Functions of the desktop app that are needed to save several quotes as one PDF. */
export interface PackageFiles {
  readonly inflate: Inflate;
  /** Asks the user where to save the PDF, and saves it there. Returns false if they cancel. */
  save(pdf: Uint8Array, name: string): Promise<boolean>;
}

/** Saves several quotes as one PDF. Returns false if the user cancels. */
export async function savePackage(
  source: ZohoSource,
  about: Omit<PackageSummary, "pageCounts" | "date">,
  { inflate, save }: PackageFiles,
): Promise<boolean> {
  const now = source.now();
  const pdf = await packagePdf(source, { ...about, date: Format.dateLong(now) }, inflate);
  checkCancellation(source.signal);
  return save(pdf, packageFileName(about.customer, calendarDate(now)));
}

/** Joins the summary page and each quote's PDF from Books into one file. */
async function packagePdf(
  source: ZohoSource,
  summary: Omit<PackageSummary, "pageCounts">,
  inflate: Inflate,
): Promise<Uint8Array> {
  const quotes: OpenPdf[] = [];
  for (const quote of summary.plan.quotes) {
    const number = quoteNumber(quote);
    const pdf = await sentPdf(source, "quotes", quote.estimateID);
    if (!pdf || !isPdf(pdf)) {
      throw TessanError.message(`Zoho Books didn't send a PDF for quote ${number}. Try again.`);
    }
    quotes.push(withPages(pdf, inflate, number));
  }
  try {
    const pageCounts = quotes.map(({ pages }) => pages.length);
    return combinePdfs([openPdf(packageSummaryPdf({ ...summary, pageCounts }), inflate), ...quotes]);
  } catch (error) {
    throw TessanError.message(`The package PDF could not be put together. ${describe(error)}`);
  }
}

function withPages(bytes: Uint8Array, inflate: Inflate, number: string): OpenPdf {
  try {
    const pdf = openPdf(bytes, inflate);
    if (pdf.pages.length === 0) throw TessanError.message("Its PDF has no pages.");
    return pdf;
  } catch (error) {
    throw TessanError.message(`Quote ${number} can't be put into the package. ${describe(error)}`);
  }
}
