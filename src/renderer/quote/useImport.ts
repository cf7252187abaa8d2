import { useRef, useState } from "react";
import type { ReviewSerial } from "../../core/assistants/assistantsView";
import { type HeldPicture, PICTURE_NOT_OPENED, type PictureAnswer } from "../../core/quote/importView";
import { refusal, TOO_LONG } from "../../core/quote/textImport/refusals";
import { MAX_PICTURE_BYTES, PICTURE_TOO_LARGE } from "../../core/quotePicture/quoteChunk";
import { trim } from "../../core/values/text";
import { usePasteBox } from "../controls/usePasteBox";
import { request } from "../panel/send";

/** What the Import sheet holds: a text, and a picture that goes before it for as long as there is one. */
export function useImport(opensWith: string, review: ReviewSerial, isCreating: boolean, onImported: () => void) {
  const [picture, setPicture] = useState<HeldPicture | null>(null);
  const { text, error, setError, box } = usePasteBox(opensWith, refusal(TOO_LONG).message);
  const isAsking = useRef(false);
  const canImport = !isCreating && (picture !== null || trim(text) !== "");

  /** One at a time: a second press must not import twice, nor import the text while a picture is being read. */
  async function ask<Answer>(question: () => Promise<Answer>, take: (answer: Answer) => void) {
    if (isCreating || isAsking.current) return;
    isAsking.current = true;
    try {
      take(await question());
    } finally {
      isAsking.current = false;
    }
  }

  function hold(answer: PictureAnswer | null) {
    if (!answer) return;
    setError("error" in answer ? answer.error : null);
    if ("quote" in answer) setPicture(answer);
  }

  function replaceQuote() {
    if (!canImport) return;
    const question = () =>
      picture ? request("importQuotePicture", picture.quote, review) : request("importQuoteText", text, review);
    void ask(question, why => (why === null ? onImported() : setError(why)));
  }

  return {
    ...{ box, picture, error, canImport, replaceQuote },
    choosePicture: () => void ask(() => request("chooseQuotePicture"), hold),
    takeFile: (file: File) => void ask(() => pictureIn(file), hold),
    putPictureAside() {
      setPicture(null);
      setError(null);
    },
  };
}

async function pictureIn(file: File): Promise<PictureAnswer> {
  if (file.size > MAX_PICTURE_BYTES) return { error: PICTURE_TOO_LARGE };
  const bytes = await file.arrayBuffer().catch(() => null); // A folder has none.
  return bytes ? request("readQuotePicture", new Uint8Array(bytes)) : { error: PICTURE_NOT_OPENED };
}
