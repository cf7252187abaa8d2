import { PDFDocument, StandardFonts } from "pdf-lib";
import { expect, test } from "vitest";
import { Helvetica } from "./helvetica";
import { pdfEscaped } from "./pdfText";

test.each([
  ["30″ Base – (a)", '30" Base - \\(a\\)'],
  ["“It’s 5′ · C:\\” —", "\"It's 5' - C:\\\\\" -"],
  ["José", "Jos\\351"],
  ["Jose\u0301", "Jos\\351"],
  ["€5 … Žižka™", "\\2005 \\205 \\216i\\236ka\\231"],
  ["Łódź, Nguyễn", "L\\363dz, Nguyen"],
  ["\u200eAnn\u200b Smith", "Ann Smith"],
  ["5 ≠ 6\t李🏠\u0081", "5 ? 6????"],
])("%s stands in a PDF as %s", (text, written) => expect(pdfEscaped(text)).toBe(written));

test.each([
  [400, StandardFonts.Helvetica],
  [700, StandardFonts.HelveticaBold],
] as const)("in weight %i each letter is as wide as %s has it", async (weight, name) => {
  const font = await (await PDFDocument.create()).embedFont(name);
  const letters = font.getCharacterSet().map(code => String.fromCodePoint(code));
  const written = letters.filter(letter => !"–—·‘’“”".includes(letter)); // The PDF has plain characters in place of these.
  expect(written.map(letter => [letter, Helvetica.measure(letter, { weight, size: 1000 })])).toEqual(
    written.map(letter => [letter, font.widthOfTextAtSize(letter, 1000)]),
  );
});
