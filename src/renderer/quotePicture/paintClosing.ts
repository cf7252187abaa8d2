import { FONTS, type Font, LINE } from "../../core/quotePicture/fonts";
import { CLOSING, noteLines } from "../../core/quotePicture/pageLayout";
import { CONTENT } from "../../core/quotePicture/paper";
import type { PictureData, PictureRow } from "../../core/quotePicture/pictureData";
import { FIGURES } from "./paintTable";
import { COLOR, type Pen, QUIET } from "./pen";

const LABELS_END = 938;
const VALUE_WIDTH = 198;
const BAND_WIDTH = 560;

/** Draws the totals and the note below the last row. */
export function paintClosing(pen: Pen, data: PictureData, top: number): void {
  let y = top + CLOSING.gap;
  for (const row of data.totals) {
    paintSum(pen, row, y + 28, FONTS.body);
    y += CLOSING.row;
  }
  pen.fill({ x: CONTENT.right - BAND_WIDTH, y: y + 4, width: BAND_WIDTH, height: 56 }, COLOR.totalBand);
  paintSum(pen, data.total, y + 42, FONTS.total);
  paintNote(pen, noteLines(data, pen.measure), y + 100);
}

function paintSum(pen: Pen, { label, value }: PictureRow, y: number, font: Font): void {
  pen.fitted(label, LABELS_END, y, LABELS_END - CONTENT.left, { font, align: "right" });
  pen.figure(value, FIGURES.amount.right, y, VALUE_WIDTH, font);
}

function paintNote(pen: Pen, lines: readonly string[], y: number): void {
  if (lines.length === 0) return;
  pen.text("Notes", CONTENT.left, y, { font: FONTS.smallBold });
  pen.lines(lines, CONTENT.left, y + 30, LINE.small, QUIET);
}
