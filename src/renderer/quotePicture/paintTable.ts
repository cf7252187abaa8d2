/*
 * Paints the item table of one page: a header band, then per row a photo or placeholder, the
 * texts, the figures and a closing line. Row heights and wrapped texts come ready from the page
 * layout, and nothing is wrapped or measured for height here. A running `y` is moved down by the
 * height of each row, and its final value tells the caller where the table ends.
 */
import { FONTS, LINE } from "../../core/quotePicture/fonts";
import { type PictureRowLayout, ROW_PADDING, TABLE_HEADER } from "../../core/quotePicture/pageLayout";
import { CONTENT } from "../../core/quotePicture/paper";
import { contained, type PictureImages } from "./images";
import { COLOR, type Pen, QUIET } from "./pen";

const INDEX = { left: 90, end: 118 } as const;
/**
 * An image is fitted into 100 pixels of the 104 pixel square, which leaves at least 2 pixels free
 * on each side. The square ends at 232, 20 pixels before the texts.
 */
const PHOTO = { left: 128, side: 104, imageSide: 100 } as const;
const TEXT_LEFT = 252;
/** Thickness of lines in pixels. Thinner lines can disappear when a phone scales the picture down. */
const RULE = 2;
/** Columns of numbers: right edge and maximum width in pixels. The widths leave a gap between columns. */
export const FIGURES = {
  quantity: { title: "Qty", right: 792, width: 96 },
  rate: { title: "Rate", right: 962, width: 154 },
  amount: { title: "Amount", right: 1152, width: 174 },
} as const;
const FIGURE_NAMES = ["quantity", "rate", "amount"] as const;

/** Draws the table and returns the vertical position of its end. Draws nothing if there are no rows. */
export function paintTable(pen: Pen, rows: readonly PictureRowLayout[], images: PictureImages, top: number): number {
  if (rows.length === 0) return top;
  paintTableHeader(pen, top);
  let y = top + TABLE_HEADER;
  for (const row of rows) {
    paintPhoto(pen, images.photos.get(row.line.sku) ?? null, y + ROW_PADDING);
    paintTexts(pen, row, y + ROW_PADDING + 24);
    // Moves to the end of the row first, so that the line covers the row's own last 2 pixels and
    // the next row starts right below it.
    y += row.height;
    pen.fill({ x: CONTENT.left, y: y - RULE, width: CONTENT.width, height: RULE }, COLOR.rule);
  }
  return y;
}

function paintTableHeader(pen: Pen, top: number): void {
  const [y, style] = [top + 33, { font: FONTS.smallBold, color: COLOR.headerText }];
  pen.fill({ x: CONTENT.left, y: top, width: CONTENT.width, height: TABLE_HEADER }, COLOR.header);
  pen.text("#", INDEX.left, y, style);
  pen.text("Item & Description", PHOTO.left, y, style);
  for (const { title, right } of Object.values(FIGURES)) pen.text(title, right, y, { ...style, align: "right" });
}

function paintPhoto(pen: Pen, photo: HTMLImageElement | null, top: number): void {
  const { left, side, imageSide } = PHOTO;
  if (photo) {
    const { width, height } = contained(photo, imageSide, imageSide);
    // Centers the image in the square. One fitted to 100 × 50 is moved 2 pixels right and 27
    // pixels down.
    pen.image(photo, { x: left + (side - width) / 2, y: top + (side - height) / 2, width, height });
  } else {
    pen.fill({ x: left, y: top, width: side, height: side }, COLOR.placeholder);
  }
}

function paintTexts(pen: Pen, { line, title, description }: PictureRowLayout, y: number): void {
  // An index up to 28 pixels wide starts at 90. A wider one moves left so that it still ends at
  // 118, before the photo: at 40 pixels it starts at 78.
  const indexLeft = Math.min(INDEX.left, INDEX.end - pen.measure(line.index, FONTS.body));
  pen.text(line.index, indexLeft, y, { font: FONTS.body });
  pen.lines(title, TEXT_LEFT, y, LINE.body, { font: FONTS.bold });
  // `title` is an array of lines, so its length is a line count. The description starts below the
  // last title line, however many there are.
  pen.lines(description, TEXT_LEFT, y + LINE.body * title.length - 2, LINE.small, QUIET);
  // Figures shrink to fit and keep all their digits, whereas the unit below the quantity may be
  // cut off.
  for (const name of FIGURE_NAMES) pen.figure(line[name], FIGURES[name].right, y, FIGURES[name].width, FONTS.body);
  pen.fitted(line.unit, FIGURES.quantity.right, y + LINE.small, FIGURES.quantity.width, { ...QUIET, align: "right" });
}
