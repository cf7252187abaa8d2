import { OPS, type PDFPageProxy } from "pdfjs-dist/legacy/build/pdf.mjs";

/** Whether a picture couldn't be decoded. The renderer draws nothing in its place, and the page may look blank. */
export async function lacksPicture(page: PDFPageProxy): Promise<boolean> {
  const { fnArray, argsArray } = await page.getOperatorList({ intent: "print" });
  const names: readonly string[] = argsArray.flatMap((operands, place) =>
    fnArray[place] === OPS.paintImageXObject ? operands[0] : [],
  );
  const ownNames = names.filter(name => !name.startsWith("g_")); // Others are kept with the document.
  const pictures = await Promise.all(ownNames.map(name => new Promise(known => page.objs.get(name, known))));
  page.cleanup();
  return pictures.includes(null);
}
