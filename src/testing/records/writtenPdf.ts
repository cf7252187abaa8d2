type Objects = Readonly<Record<number, string | null>>;

/** Objects of a PDF with one page, whose content is "one". */
export const ONE_PAGE: Objects = {
  1: "<</Type/Catalog/Pages 2 0 R>>",
  2: "<</Type/Pages/Kids[3 0 R]/Count 1>>",
  3: "<</Type/Page/Parent 2 0 R/Contents 4 0 R>>",
  4: stream("one"),
};

/** PDF file as text, with one character for each byte. */
export function writtenPdf(objects: Objects, trailer = "/Root 1 0 R"): string {
  return changedPdf("%PDF-1.7\n", objects, trailer);
}

/** Adds objects at the end of a PDF, like programs that save only the changes. Null deletes an object. */
export function changedPdf(file: string, objects: Objects, trailer = "/Root 1 0 R"): string {
  const previous = /.*startxref\n(\d+)/s.exec(file)?.[1];
  let text = file;
  let table = "xref\n";
  for (const [number, body] of Object.entries(objects)) {
    table += `${number} 1\n${String(text.length).padStart(10, "0")} 00000 ${body === null ? "f" : "n"} \n`;
    if (body !== null) text += `${number} 0 obj\n${body}\nendobj\n`;
  }
  const entries = previous ? `${trailer}/Prev ${previous}` : trailer;
  return `${text}${table}trailer\n<<${entries}>>\nstartxref\n${text.length}\n%%EOF\n`;
}

export function stream(data: string, entries = `/Length ${data.length}`): string {
  return `<<${entries}>>\nstream\n${data}\nendstream`;
}
