import { useRef } from "react";
import type { ReviewSerial } from "../../core/assistants/assistantsView";
import type { PastedState } from "../../core/quote/pastedText";
import { refusal, TOO_LONG } from "../../core/quote/textImport/refusals";
import { MAX_PICTURE_BYTES, PICTURE_TOO_LARGE } from "../../core/quotePicture/quoteChunk";
import { trim } from "../../core/values/text";
import { usePasteBox } from "../controls/usePasteBox";
import { request, send } from "../panel/send";

/** Content, errors and actions of the Import sheet. */
export function useImport(pasted: PastedState, review: ReviewSerial, isCreating: boolean) {
  const { picture } = pasted;
  const { text, error, setError, ...typing } = usePasteBox(
    pasted,
    typed => send("typePasted", typed),
    refusal(TOO_LONG).message,
  );
  const isAsking = useRef(false);
  const canImport = !isCreating && (picture !== null || trim(text) !== "");

  /**
   * Sends one request at a time. A double press must not import a quote twice, or import the text while a picture is
   * being read.
   */
  async function ask(question: () => Promise<string | null>) {
    if (isCreating || isAsking.current) return;
    isAsking.current = true;
    try {
      setError(await question());
    } finally {
      isAsking.current = false;
    }
  }

  function replaceQuote() {
    if (!canImport) return;
    const question = () =>
      picture === null ? request("importQuoteText", text, review) : request("importQuotePicture", review);
    void ask(question);
  }

  return {
    ...typing,
    error,
    canImport,
    replaceQuote,
    choosePicture: () => void ask(() => request("chooseQuotePicture")),
    takeFile: (file: File) => void ask(() => readPicture(file)),
    putPictureAside() {
      send("putPictureAside");
      setError(null);
    },
  };
}

async function readPicture(file: File): Promise<string | null> {
  if (file.size > MAX_PICTURE_BYTES) return PICTURE_TOO_LARGE;
  const bytes = await file.arrayBuffer().catch(() => null); // Reading a folder fails.
  return request("readQuotePicture", bytes && new Uint8Array(bytes));
}
