import { objectValue } from "../../values/json";
import { LARGEST_PICTURE, type ListPdf, type ListPdfPage, type ListPicture, MOST_PDF_PAGES } from "./listPicture";

/** Error message if a picture can't be sent to the AI, or null. */
export function listPictureProblem({ mediaType, data }: ListPicture): string | null {
  if (mediaType !== "image/jpeg" && mediaType !== "image/png") {
    return "Tessan reads PNG and JPEG pictures. Try a screenshot of it instead.";
  }
  if (!/^[A-Za-z\d+/]+={0,2}$/.test(data)) return "That picture couldn't be opened. Try a screenshot of it instead.";
  if (data.length > LARGEST_PICTURE) return "That picture is too large to send. Try a screenshot of the list instead.";
  return null;
}

/** Validates the PDF pages sent by the app's window. Null if they are invalid. The pictures themselves are checked later. */
export function listPdfFrom(value: unknown): ListPdf | null {
  const { pages, pageCount, blank, arePictures } = objectValue(value) ?? {};
  if (!Array.isArray(pages) || pages.length > MOST_PDF_PAGES) return null;
  if (!Array.isArray(blank) || !blank.every(isPageNumber)) return null;
  if (!isWhole(pageCount) || pageCount < pages.length + blank.length) return null;
  const known = pages.flatMap(page => pdfPage(page) ?? []);
  const areInOrder = known.every(({ page }, place) => page > (known[place - 1]?.page ?? 0) && page <= pageCount);
  if (known.length < pages.length || !areInOrder) return null;
  return { pages: known, pageCount, blank: [...blank], ...(arePictures === true && { arePictures }) };
}

function pdfPage(value: unknown): ListPdfPage | null {
  const { page, image } = objectValue(value) ?? {};
  const { mediaType, data } = objectValue(image) ?? {};
  const isPage = isPageNumber(page) && typeof mediaType === "string" && typeof data === "string";
  return isPage ? { page, image: { mediaType, data } } : null;
}

function isPageNumber(value: unknown): value is number {
  return isWhole(value) && value >= 1 && value <= MOST_PDF_PAGES;
}

function isWhole(value: unknown): value is number {
  return Number.isInteger(value);
}
