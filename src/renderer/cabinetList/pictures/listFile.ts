import { trim } from "../../../core/values/text";

/** What a file chooser offers for a cabinet list. */
export const LIST_FILES = "image/png,image/jpeg,image/gif,image/webp,image/bmp,application/pdf,.pdf";

/** The picture or PDF that is dropped, or null. */
export function droppedListFile({ files }: DataTransfer): File | null {
  const dropped = [...files];
  return (
    dropped.find(({ type }) => type.startsWith("image/") || type === "application/pdf") ??
    dropped.find(isListPdf) ??
    null
  );
}

/** The same of a paste. A text goes first: cells of a spreadsheet are copied together with a picture of them. */
export function pastedListFile(data: DataTransfer): File | null {
  return trim(data.getData("text/plain")) === "" ? droppedListFile(data) : null;
}

/** Some places hand over a file without its type. */
export function isListPdf({ type, name }: File): boolean {
  return type === "application/pdf" || (type === "" && /\.pdf$/i.test(name));
}
