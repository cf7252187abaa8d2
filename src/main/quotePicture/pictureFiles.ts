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

/**
 * Files of the displayed quote picture. Stored in a temporary folder, because only files can be dragged into other
 * programs.
 */
export class PictureFiles {
  current: KeptPicture | null = null;
  /** Temporary folders to delete when the picture is replaced or closed. */
  private readonly folders = new Set<string>();

  constructor(
    private readonly root: string,
    /** Name of the app's data folder, used to name temporary folders. */
    private readonly app: string,
    private readonly pictures: Pick<Pictures, "size">,
    private readonly removeFolder = (folder: string) => rmSync(folder, { recursive: true, force: true }),
  ) {}

  /** Stores a new picture in place of the previous one. Returns null if the quote has changed meanwhile. */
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

  /** Returns a page of the displayed picture. The first page has index 0. */
  page(index: unknown): PageFile | null {
    return (typeof index === "number" && this.current?.pages[index]) || null;
  }

  /** Keeps the file of a dragged page for a day, because an email program may not read it before the email is sent. */
  keepForDrag({ file }: PageFile): void {
    const folder = dirname(file);
    this.folders.delete(folder);
    setTimeout(() => this.remove(folder), LENT_FOR).unref(); // If the app exits before, the next start deletes the folder.
  }

  clear(): void {
    this.current = null;
    for (const folder of this.folders) this.remove(folder);
  }

  private async finishedPages(urls: unknown, { paper, quote }: PictureSnapshot): Promise<readonly Uint8Array[]> {
    if (!Array.isArray(urls) || urls.length < 1 || urls.length > PICTURE_PAGE_LIMIT) throw unreadable();
    const pages: Uint8Array[] = [];
    for (const url of urls) {
      await nextTurn(); // Keeps the app responsive, since images may be decoded in this process.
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
      // Another program may still use the file. The app tries again with the next picture, or at its next start.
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
