import { rmSync } from "node:fs";
import { mkdir, writeFile } from "node:fs/promises";
import { dirname, join } from "node:path";
import { nextTurn } from "../../app/http/waits";
import type { PictureSnapshot } from "../../app/quotePicture/quotePictures";
import { imageType } from "../../core/catalog/photoBytes";
import { PAGE, Paper } from "../../core/quotePicture/paper";
import { PICTURE_PAGE_LIMIT, type PicturePaper } from "../../core/quotePicture/picture";
import { pictureFileName, picturePdfName } from "../../core/quotePicture/pictureNames";
import { printSized, UNREADABLE_PICTURE } from "../../core/quotePicture/pngChunks";
import { embedPictureQuote } from "../../core/quotePicture/quoteChunk";
import { calendarDate } from "../../core/values/calendarDate";
import { TessanError } from "../../core/values/errors";
import type { Pictures } from "../desktop/desktop";
import { TemporaryFolder } from "../storage/leftovers";

const LENT_FOR = 24 * 60 * 60 * 1_000;
const PNG_URL = "data:image/png;base64,";

export interface PageFile {
  readonly name: string;
  readonly data: Uint8Array;
  readonly file: string;
}

export interface KeptPicture {
  readonly pages: readonly PageFile[];
  readonly paper: PicturePaper;
  readonly pdfName: string;
}

/** The pages of the picture in sight. Only a file can be dragged out, so they lie in a temporary folder too. */
export class PictureFiles {
  current: KeptPicture | null = null;
  /** All that were made and aren't gone yet. */
  private readonly folders = new Set<string>();

  constructor(
    private readonly root: string,
    /** The data folder's name. */
    private readonly app: string,
    private readonly pictures: Pick<Pictures, "size">,
    private readonly removeFolder = (folder: string) => rmSync(folder, { recursive: true, force: true }),
  ) {}

  /** Null when the pages are no longer wanted once they are written. Then, and after a failure, the earlier ones stay. */
  async accept(urls: unknown, snapshot: PictureSnapshot, stillValid: () => boolean): Promise<KeptPicture | null> {
    const folder = join(this.root, TemporaryFolder.pictures(this.app));
    const picture = keptPicture(await this.finishedPages(urls, snapshot), snapshot, folder);
    try {
      await mkdir(folder, { mode: 0o700 });
      this.folders.add(folder);
      for (const { file, data } of picture.pages) await writeFile(file, data, { mode: 0o600 });
      if (!stillValid()) return null;
      for (const other of this.folders) if (other !== folder) this.remove(other);
      this.current = picture;
      return picture;
    } finally {
      if (this.current !== picture) this.remove(folder);
    }
  }

  /** Counted from 0. */
  page(index: unknown): PageFile | null {
    return (typeof index === "number" && this.current?.pages[index]) || null;
  }

  /** For a program that it is dropped on, which may read the file only when its message is sent. */
  lend({ file }: PageFile): void {
    const folder = dirname(file);
    this.folders.delete(folder);
    setTimeout(() => this.remove(folder), LENT_FOR).unref(); // Otherwise it goes at the next start.
  }

  clear(): void {
    this.current = null;
    for (const folder of this.folders) this.remove(folder);
  }

  private async finishedPages(urls: unknown, { paper, quote }: PictureSnapshot): Promise<readonly Uint8Array[]> {
    if (!Array.isArray(urls) || urls.length < 1 || urls.length > PICTURE_PAGE_LIMIT) throw unreadable();
    const pages: Uint8Array[] = [];
    for (const url of urls) {
      await nextTurn(); // The desktop may decode in this process.
      pages.push(embedPictureQuote(printSized(await this.pageIn(url), Paper.pixelsPerMeter(paper)), quote));
    }
    return pages;
  }

  private async pageIn(url: unknown): Promise<Uint8Array> {
    if (typeof url !== "string" || !url.startsWith(PNG_URL)) throw unreadable();
    const png = Buffer.from(url.slice(PNG_URL.length), "base64");
    if (imageType(png) !== "image/png" || (await this.pictures.size(png))?.width !== PAGE.width) throw unreadable();
    return png;
  }

  private remove(folder: string): void {
    try {
      this.removeFolder(folder);
      this.folders.delete(folder);
    } catch {
      // The program that a page was dropped on may still hold it. It is tried again with the next.
    }
  }
}

function keptPicture(pngs: readonly Uint8Array[], snapshot: PictureSnapshot, folder: string): KeptPicture {
  const { customer } = snapshot.data;
  const date = calendarDate(snapshot.time);
  const pages = pngs.map((data, place) => {
    const name = pictureFileName(customer, date, place + 1, pngs.length);
    return { name, data, file: join(folder, name) };
  });
  return { pages, paper: snapshot.paper, pdfName: picturePdfName(customer, date) };
}

function unreadable(): TessanError {
  return TessanError.message(UNREADABLE_PICTURE);
}
