import { joinPresent } from "../values/text";
import { FONTS, LINE, type Measure } from "./fonts";
import { HEADER_NEXT, headerHeight } from "./headerLayout";
import { CONTENT, Paper } from "./paper";
import type { PicturePaper } from "./picture";
import type { PictureData, PictureLine } from "./pictureData";
import { wrap } from "./wrap";

export const NOTE_LINE_LIMIT = 20;
export const TABLE_HEADER = 52;
/** Space above and below the content of a row, in pixels. */
export const ROW_PADDING = 14;
/** Heights in pixels of the parts below the last row, from top to bottom. */
export const CLOSING = { gap: 30, row: 44, total: 64, noteHeading: 66 } as const;

const PHOTO_HEIGHT = 112;
/** Width in pixels of the text column, between photo and quantity. */
const TEXT_WIDTH = 428;
/** Space in pixels kept free at the bottom of every page. */
const FOOTER = 70;
/**
 * Page heights in pixels for the paper "One long page": `limit` is the maximum, `only` the minimum of the first page,
 * `last` that of later pages.
 */
const LONG_PAGE = { limit: 13_000, only: 1100, last: 600 } as const;

export interface PictureRowLayout {
  readonly line: PictureLine;
  readonly title: readonly string[];
  readonly description: readonly string[];
  readonly height: number;
}

export interface PicturePage {
  /** Empty on a page that has only the totals and the note. */
  readonly rows: readonly PictureRowLayout[];
  /** True for the first page, which has the full header. */
  readonly first: boolean;
  /** True for the last page, which has the totals and the note. */
  readonly last: boolean;
  readonly height: number;
}

/** Page of a quote picture to which rows are still being added. `used` is its height in pixels so far. */
interface Filling {
  readonly rows: PictureRowLayout[];
  used: number;
}

export function layoutPages(data: PictureData, measure: Measure, paper: PicturePaper): readonly PicturePage[] {
  const paperHeight = Paper.pageHeight(paper);
  const pages = filledPages(data, measure, (paperHeight ?? LONG_PAGE.limit) - FOOTER);
  return pages.map(({ rows, used }, place) => {
    const [first, last] = [place === 0, place === pages.length - 1];
    const least = first ? LONG_PAGE.only : LONG_PAGE.last;
    return { rows, first, last, height: paperHeight ?? Math.max(used + FOOTER, least) };
  });
}

export function noteLines({ note }: PictureData, measure: Measure): readonly string[] {
  return note ? wrap(note, CONTENT.width, FONTS.small, measure, NOTE_LINE_LIMIT) : [];
}

function filledPages(data: PictureData, measure: Measure, capacity: number): readonly Filling[] {
  let page: Filling = { rows: [], used: headerHeight(data) + TABLE_HEADER };
  const pages = [page];
  const takeRoom = (height: number, nextHeader: number) => {
    if (page.rows.length > 0 && page.used + height > capacity) {
      page = { rows: [], used: nextHeader };
      pages.push(page);
    }
    page.used += height;
  };
  for (const line of data.lines) {
    const row = rowLayout(line, measure);
    takeRoom(row.height, HEADER_NEXT + TABLE_HEADER);
    page.rows.push(row);
  }
  takeRoom(closingHeight(data, measure), HEADER_NEXT);
  return pages;
}

function rowLayout(line: PictureLine, measure: Measure): PictureRowLayout {
  const title = wrap(line.title, TEXT_WIDTH, FONTS.bold, measure, 2);
  const description = wrap(joinPresent([line.detail, line.description], "\n"), TEXT_WIDTH, FONTS.small, measure, 5);
  const textHeight = LINE.body * title.length + LINE.small * description.length;
  return { line, title, description, height: Math.max(PHOTO_HEIGHT, textHeight) + 2 * ROW_PADDING };
}

function closingHeight(data: PictureData, measure: Measure): number {
  const { length } = noteLines(data, measure);
  const noteHeight = length > 0 ? CLOSING.noteHeading + LINE.small * length : 0;
  return CLOSING.gap + CLOSING.row * data.totals.length + CLOSING.total + noteHeight;
}
