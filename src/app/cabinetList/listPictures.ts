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

/** What has come of a reading: lines for the list's text, and a sentence about them. */
interface Outcome {
  readonly lines: readonly string[];
  readonly message: string | null;
  readonly isFailure: boolean;
  /** The pages that an interrupted reading has read. */
  readonly pages?: readonly string[];
}

interface ReadingUnderWay {
  /** Who reads it. */
  readonly reader: string;
  /** Of a PDF. */
  readonly page: { readonly page: number; readonly of: number } | null;
  /** What has come of it if the person stops it now. */
  readonly ifStopped: Outcome;
}

const NOTHING: Outcome = { lines: [], message: null, isFailure: false };

/** Has the AI write out the list in a picture or a PDF, for the person to check. */
export class ListPictures {
  underWay: ReadingUnderWay | null = null;
  outcome = NOTHING;
  /** Grows with each reading that gave lines. */
  count = 0;
  /** Those of the last one that did. */
  text = "";
  private readPages: readonly string[] = [];
  private readonly reading = new SingleTask();

  constructor(
    private readonly catalog: CatalogModel,
    /** Null while nobody can be asked. */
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

  /** Whoever chooses it again, after a page has failed, has the lines of the pages before in the list's text already. */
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

  /** What was read of a PDF until then counts. */
  stop(): void {
    const { underWay } = this;
    this.reading.cancel();
    if (underWay) this.finish(underWay.ifStopped);
  }

  /** Nothing that is under way lands any more. */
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
    this.readPages = outcome.pages ?? [];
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
