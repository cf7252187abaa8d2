import type { ListPdf, ListPdfPage, ListPicture } from "../../core/cabinetList/pictures/listPicture";
import {
  hasFailed,
  type ListPdfReading,
  lastListPage,
  pdfLines,
  readListPdf,
} from "../../core/cabinetList/pictures/pdfReading";
import { listPictureCatalog } from "../../core/cabinetList/pictures/pictureCatalog";
import { readListPicture } from "../../core/cabinetList/pictures/pictureReading";
import { listPdfSummary, listPictureSummary } from "../../core/cabinetList/pictures/pictureSummary";
import type { Assistant } from "../../core/plandrel/assistant";
import { describe, isCancellation } from "../../core/values/errors";
import type { CatalogModel } from "../catalog/catalogModel";
import { inTurns } from "../http/inTurns";
import { SingleTask } from "../http/singleTask";

/** Result of reading a picture or PDF: lines for the list's text, and a message to the user. */
interface Outcome {
  readonly lines: readonly string[];
  readonly message: string | null;
  readonly isFailure: boolean;
  /** Identifies the PDF pages that were read before an interruption, so that they needn't be read again. */
  readonly pages?: readonly string[];
}

interface ReadingUnderWay {
  /** Name of the AI that reads the file. */
  readonly reader: string;
  /** PDF page that is being read. Null for a picture, and before the first page. */
  readonly page: { readonly page: number; readonly of: number } | null;
  /** Result to keep if the user stops the reading now. */
  readonly ifStopped: Outcome;
}

const NOTHING: Outcome = { lines: [], message: null, isFailure: false };

/** Asks the AI to transcribe a cabinet list from a picture or PDF. The user checks the result. */
export class ListPictures {
  underWay: ReadingUnderWay | null = null;
  outcome = NOTHING;
  /** Number of times that the AI has found lines in a file. When it increases, the lines are added to the list's text. */
  count = 0;
  /** Lines that the AI found most recently. */
  text = "";
  private readPages: readonly string[] = [];
  private readonly reading = new SingleTask();

  constructor(
    private readonly catalog: CatalogModel,
    /** Returns the AI that reads the pictures. Null if no AI is available. */
    private readonly assistant: () => Assistant | null,
    private readonly notify: () => void,
  ) {}

  readPicture(image: ListPicture): void {
    this.start(async (assistant, signal) => {
      const reading = await readListPicture(image, await this.catalogText(signal), assistant, signal);
      const message = listPictureSummary(reading, assistant.name);
      return { lines: reading.lines, message, isFailure: false };
    });
  }

  /**
   * Asks the AI to read a PDF. After an interruption, skips the pages whose lines are still in `written`, the text of
   * the list.
   */
  readPdf(whole: ListPdf, written: string): void {
    const of = lastListPage(whole);
    const known = written.includes(this.text) ? this.readPages : [];
    const pdf = { ...whole, pages: whole.pages.filter(page => !known.includes(keyOf(page))) };
    this.start(async (assistant, signal) => {
      const outcome = (reading: ListPdfReading): Outcome => ({
        lines: pdfLines(reading),
        message: listPdfSummary(reading, pdf, assistant.name),
        isFailure: hasFailed(reading),
        pages: reading.interruption ? [...known, ...pdf.pages.slice(0, reading.pages.length).map(keyOf)] : [],
      });
      const catalog = await this.catalogText(signal);
      const reading = await readListPdf(pdf, catalog, assistant, signal, (page, ifStopped) => {
        this.underWay = { reader: assistant.name, page: { page, of }, ifStopped: outcome(ifStopped) };
        this.notify();
      });
      return outcome(reading);
    });
  }

  /** Stops reading the file, but keeps the lines of PDF pages that were already read. */
  stop(): void {
    const { underWay } = this;
    this.reading.cancel();
    if (underWay) this.finish(underWay.ifStopped);
  }

  /** Stops reading the file and discards the result. */
  reset(): void {
    this.reading.cancel();
    this.underWay = null;
    this.outcome = NOTHING;
  }

  private start(read: (assistant: Assistant, signal: AbortSignal) => Promise<Outcome>): void {
    const assistant = this.assistant();
    if (!assistant || this.underWay) return;
    this.underWay = { reader: assistant.name, page: null, ifStopped: NOTHING };
    this.outcome = NOTHING;
    this.reading.start(signal => read(assistant, signal), {
      done: outcome => this.finish(outcome),
      failed: error => {
        const message = isCancellation(error) ? null : describe(error);
        this.finish({ lines: [], message, isFailure: message !== null });
      },
    });
    this.notify();
  }

  private finish(outcome: Outcome): void {
    this.underWay = null;
    this.outcome = outcome;
    if (outcome.pages || outcome.lines.length > 0) this.readPages = outcome.pages ?? [];
    if (outcome.lines.length > 0) {
      this.count += 1;
      this.text = outcome.lines.join("\n");
    }
    this.notify();
  }

  private catalogText(signal: AbortSignal): Promise<string> {
    return inTurns(listPictureCatalog(this.catalog.listedItems), signal);
  }
}

function keyOf({ page, image }: ListPdfPage): string {
  return `${page} ${image.data}`;
}
