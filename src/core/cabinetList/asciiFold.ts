import { fold } from "../values/text";

/** What word processors and spreadsheets make of the signs on a keyboard. */
const TYPED_SIGNS: readonly (readonly [signs: RegExp, typed: string])[] = [
  [/[\u201c\u201d\u2033]/g, '"'],
  [/[\u2018\u2019\u2032]/g, "'"],
  [/\u00d7/g, "x"],
  [/[\u2010-\u2014\u2212\ufe63\uff0d]/g, "-"],
  [/[\ufe62\uff0b]/g, "+"],
  [/\u2044/g, "/"],
];
const FRACTION = /[\u00bc-\u00be\u2150-\u215e]/g;
/** In short pieces: folding sorts a letter's accents, which takes seconds where it has thousands. */
const FOREIGN_PIECE = /\P{ASCII}{1,32}/gu;
const FOREIGN_CHARACTER = /\P{ASCII}/gu;

/** Lower-case ASCII: "30½″ × 36″" gives `30 1/2" x 36"`. What has no such form becomes a space. */
export function asciiFold(text: string): string {
  return text.replace(FOREIGN_PIECE, foldedPiece).toLowerCase();
}

function foldedPiece(piece: string): string {
  const spelled = piece.replace(FRACTION, fraction => ` ${fraction.normalize("NFKD")}`);
  const typed = TYPED_SIGNS.reduce((text, [signs, sign]) => text.replace(signs, sign), spelled);
  return fold(typed).replace(FOREIGN_CHARACTER, " ");
}
