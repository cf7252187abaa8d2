/*
 * Takes in quotes from pasted text or from a picture, and answers with null or an error sentence.
 * A picture needs two steps: it is first read and held by `pasting`, and a later request imports
 * what is held. Both kinds of import go through `replaceQuote`, which decides whether the sheet
 * must be open and whether it is closed afterwards.
 */
import type { AppModel } from "../../app/appModel";
import type { ReviewSerial } from "../../core/assistants/assistantsView";
import type { IntentTable, RequestTable } from "../../core/bridge/intents";
import type { ImportRequests } from "../../core/quote/importView";
import type { PastingIntents } from "../../core/quote/pastedText";
import {
  MAX_PICTURE_BYTES,
  PICTURE_TOO_LARGE,
  readPictureQuote,
  UNREADABLE_QUOTE,
} from "../../core/quotePicture/quoteChunk";
import { describe, TessanError } from "../../core/values/errors";
import { reviewSerial } from "../assistants/reviewSerial";
import { withText } from "../bridge/arguments";
import type { ChosenFile } from "../desktop/desktop";
import type { FileToOpen, OpenFile } from "../desktop/lastFolder";

const NOT_OPENED = "The picture could not be opened.";
/**
 * Dialog for choosing a quote picture. Also offers formats that can't contain a quote, because an error message then
 * explains the problem.
 */
const CHOICE: FileToOpen = {
  title: "Choose a quote picture made by Tessan",
  type: { name: "Pictures", extensions: ["png", "jpg", "jpeg", "gif", "webp", "heic", "bmp", "tif", "tiff"] },
  maximumBytes: MAX_PICTURE_BYTES,
};

export function pastingIntents({ pasting }: AppModel): IntentTable<PastingIntents> {
  return {
    typePasted: withText(text => pasting.type(text)),
    putPictureAside: () => pasting.hold(null),
    closePasted: () => pasting.close(),
  };
}

export function importRequests(
  { assistantQuotes, pasting }: AppModel,
  openFile: OpenFile,
): RequestTable<ImportRequests> {
  // The picture is read before `pasting.hold` is called, so one that can't be read leaves the
  // picture held before in place.
  const hold = (bytes: Uint8Array) => failureOf(() => pasting.hold(readPictureQuote(bytes)));
  // A null file means that the dialog was cancelled, and is passed on as "no error". A file whose
  // bytes are null was too large to load.
  const holdChosen = (file: ChosenFile | null) => file && (file.bytes ? hold(file.bytes) : PICTURE_TOO_LARGE);
  // With a serial, the import belongs to a review, and the sheet is neither checked nor closed.
  // Without one, the sheet must be open for importing.
  const replaceQuote = (serial: unknown, run: (review: ReviewSerial) => void) => {
    const review = reviewSerial(serial);
    if (review === null && !pasting.has("import")) return null; // Pressed twice. The first press has closed the sheet.
    return failureOf(() => {
      // If this throws, the sheet isn't closed, so the user keeps what was entered and can try
      // again.
      run(review);
      if (review === null) pasting.close();
    });
  };
  return {
    // The second handler covers only a failure to open the file. Errors in reading the picture
    // have already become sentences in `hold`.
    chooseQuotePicture: () => openFile(CHOICE).then(holdChosen, () => NOT_OPENED),
    readQuotePicture: bytes => (bytes instanceof Uint8Array ? hold(bytes) : NOT_OPENED),
    importQuoteText: (text, serial) =>
      replaceQuote(serial, review => assistantQuotes.importText(typeof text === "string" ? text : "", review)),
    importQuotePicture: serial =>
      replaceQuote(serial, review => {
        if (!pasting.picture) throw TessanError.message(UNREADABLE_QUOTE);
        assistantQuotes.importPicture(pasting.picture, review);
      }),
  };
}

function failureOf(run: () => void): string | null {
  try {
    run();
    return null;
  } catch (error) {
    return describe(error);
  }
}
