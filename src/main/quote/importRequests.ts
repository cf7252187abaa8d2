import type { AppModel } from "../../app/appModel";
import type { RequestTable } from "../../core/bridge/intents";
import { BOX_HOLDS, type ImportRequests, PICTURE_NOT_OPENED, type PictureAnswer } from "../../core/quote/importView";
import { decodePictureQuote, pictureQuoteSummary } from "../../core/quotePicture/pictureQuote";
import {
  MAX_PICTURE_BYTES,
  PICTURE_TOO_LARGE,
  readPictureQuote,
  UNREADABLE_QUOTE,
} from "../../core/quotePicture/quoteChunk";
import { describe } from "../../core/values/errors";
import { reviewSerial } from "../assistants/reviewSerial";
import type { ChosenFile, OpenFileOptions } from "../desktop/desktop";

/** Also the kinds that can hold no quote: whoever chooses one is told so, and doesn't look for a file that isn't listed. */
const CHOICE: OpenFileOptions = {
  title: "Choose a quote picture made by Tessan",
  type: { name: "Pictures", extensions: ["png", "jpg", "jpeg", "gif", "webp", "heic", "bmp", "tif", "tiff"] },
  maximumBytes: MAX_PICTURE_BYTES,
};

export interface ImportSources {
  readClipboard(): Promise<string>;
  /** In a dialog that belongs to the panel. */
  openFile(options: OpenFileOptions): Promise<ChosenFile | null>;
}

export function importRequests(app: AppModel, sources: ImportSources): RequestTable<ImportRequests> {
  const { assistantQuotes, quoteActions } = app;
  return {
    readClipboard: async () => {
      quoteActions.sheetOpens();
      return (await sources.readClipboard()).slice(0, BOX_HOLDS.letters + 1);
    },
    chooseQuotePicture: () => sources.openFile(CHOICE).then(chosenPicture, () => ({ error: PICTURE_NOT_OPENED })),
    readQuotePicture: bytes => (bytes instanceof Uint8Array ? pictureIn(bytes) : { error: PICTURE_NOT_OPENED }),
    importQuoteText: (text, serial) =>
      failureOf(() => assistantQuotes.importText(typeof text === "string" ? text : "", reviewSerial(serial))),
    importQuotePicture: (held, serial) => {
      const picture = decodePictureQuote(held);
      return picture ? failureOf(() => assistantQuotes.importPicture(picture, reviewSerial(serial))) : UNREADABLE_QUOTE;
    },
  };
}

function chosenPicture(file: ChosenFile | null): PictureAnswer | null {
  return file && (file.bytes ? pictureIn(file.bytes) : { error: PICTURE_TOO_LARGE });
}

function pictureIn(bytes: Uint8Array): PictureAnswer {
  try {
    const quote = readPictureQuote(bytes);
    return { quote, summary: pictureQuoteSummary(quote) };
  } catch (error) {
    return { error: describe(error) };
  }
}

function failureOf(run: () => void): string | null {
  try {
    run();
    return null;
  } catch (error) {
    return describe(error);
  }
}
