/*
 * Saves the current quote picture in two stages: one asks the user for a place, the other writes.
 * Each `askFor` method returns a function that writes, or null if the user chose nothing, and
 * `save` runs that function only after checking that the picture is still the current one and not
 * stale. The same method turns errors into a status for the page and keeps a second save from
 * starting. Several PNG pages go into a folder under names that aren't taken, while a single page
 * or a PDF goes to the file the user named.
 */
import { existsSync } from "node:fs";
import { writeFile } from "node:fs/promises";
import { basename, join } from "node:path";
import { nextTurn } from "../../app/http/waits";
import type { QuotePictures } from "../../app/quotePicture/quotePictures";
import { uniqueFileNames } from "../../core/quotePicture/pictureNames";
import { picturePdf } from "../../core/quotePicture/picturePdf";
import type { PictureStatus } from "../../core/quotePicture/pictureView";
import { theOnly } from "../../core/values/lists";
import type { Desktop } from "../desktop/desktop";
import type { OverPanel } from "../panel/panelWindow";
import { askForFile, PDF_FILE, whyNotWritten } from "../panel/saveDialog";
import type { KeptPicture, PageFile, PictureFiles } from "./pictureFiles";

const PNG = { name: "PNG image", extensions: ["png"] };
const JPEG_QUALITY = 92;

/** Writes the files to the place that the user chose. Returns the success message. */
type Write = () => Promise<string>;

/** Saves the displayed quote picture as PNG files or as a PDF, in a place that the user chooses. */
export class PictureSaving {
  /**
   * True from before the dialog opens until the writing has ended, for PNG and PDF alike.
   */
  private isSaving = false;

  constructor(
    private readonly model: Pick<QuotePictures, "recheckQuote" | "whyStale">,
    private readonly files: PictureFiles,
    private readonly desktop: Desktop,
    private readonly overPanel: OverPanel,
  ) {}

  savePicture(): Promise<PictureStatus | null> {
    return this.save("Could not save the quote picture.", ({ pages }) => {
      // A lone page gets a file dialog with a name to edit, and several pages get a folder dialog.
      const page = theOnly(pages);
      return page ? this.askForPage(page) : this.askForFolder(pages);
    });
  }

  savePicturePdf(): Promise<PictureStatus | null> {
    return this.save("Could not save the quote picture's PDF.", picture => this.askForPdf(picture));
  }

  /** Asks the user where to save the picture, and saves it there. Does nothing while another save dialog is open. */
  private async save(failure: string, ask: (picture: KeptPicture) => Promise<Write | null>) {
    // Kept so that it can be compared by identity after the dialog, since the current picture may
    // be replaced while the user chooses.
    const picture = this.files.current;
    if (!picture || this.isSaving) return null;
    if (this.refusal) return this.refusal;
    // Nothing is awaited between the check of this flag and this line, so two requests can't both
    // get through. The refusal above returns before the flag is set and so needs no reset.
    this.isSaving = true;
    try {
      const write = await ask(picture);
      // A cancelled dialog and a replaced picture both end quietly, with no message.
      if (!write || picture !== this.files.current) return null;
      // Asked a second time because the quote may have changed while the dialog was open.
      if (this.refusal) return this.refusal;
      const text = await write();
      this.model.recheckQuote();
      return { text, isProblem: false };
    } catch (error) {
      // Also covers failures before the writing, such as an image that can't be encoded for the
      // PDF.
      return { text: `${failure} ${whyNotWritten(error)}`, isProblem: true };
    } finally {
      this.isSaving = false;
    }
  }

  private get refusal(): PictureStatus | null {
    const { whyStale: text } = this.model;
    return text === null ? null : { text, isProblem: true };
  }

  private async askForPage({ name, data }: PageFile): Promise<Write | null> {
    const file = await askForFile(this.desktop, this.overPanel, {
      title: "Save quote picture",
      folder: "pictures",
      name,
      type: PNG,
    });
    return file === null ? null : () => writeFile(file, data).then(() => "Quote picture saved");
  }

  private async askForFolder(pages: readonly PageFile[]): Promise<Write | null> {
    const options = {
      title: `Choose a folder for the ${pages.length} quote picture pages`,
      button: `Save ${pages.length} pages`,
      folder: this.desktop.folder("pictures"),
    };
    const folder = await this.overPanel(panel => this.desktop.dialogs.chooseFolder(options, panel));
    return folder === null ? null : () => writePages(pages, folder).then(() => `Saved ${pages.length} pages`);
  }

  private async askForPdf(picture: KeptPicture): Promise<Write | null> {
    // The PDF is built before the dialog opens, so a failure to encode is reported before the user
    // has picked a place.
    const pdf = await this.pdfOf(picture);
    if (picture !== this.files.current) return null; // The picture was closed or replaced in the meantime.
    const [title, name] = ["Save quote picture as PDF", picture.pdfName];
    const file = await askForFile(this.desktop, this.overPanel, { title, folder: "documents", name, type: PDF_FILE });
    return file === null ? null : () => writeFile(file, pdf).then(() => "PDF saved");
  }

  private async pdfOf({ pages, paper, pdfName }: KeptPicture): Promise<Uint8Array> {
    const jpegs: Uint8Array[] = [];
    for (const { data } of pages) {
      await nextTurn(); // Keeps the app responsive, since images may be encoded in this process.
      jpegs.push(await this.desktop.pictures.jpeg(data, JPEG_QUALITY));
    }
    // The title is the file name without its ending: "Quote 12.pdf" gives "Quote 12".
    return picturePdf(jpegs, paper, basename(pdfName, ".pdf"));
  }
}

/** Never overwrites files, because the user chose only the folder and not the names. */
async function writePages(pages: readonly PageFile[], folder: string): Promise<void> {
  const wanted = pages.map(({ name }) => name);
  // The names are worked out for the whole set before the first page is written.
  const free = uniqueFileNames(wanted, name => existsSync(join(folder, name)));
  for (const [place, { name, data }] of pages.entries()) {
    // The `wx` flag makes the write fail if a file with this name has appeared since the check.
    // The error ends the loop and reaches `save`, which reports it.
    await writeFile(join(folder, free[place] ?? name), data, { flag: "wx" });
  }
}
