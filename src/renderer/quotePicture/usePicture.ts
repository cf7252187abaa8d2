import { useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import type { PicturePaper } from "../../core/quotePicture/picture";
import { couldNotCreate, type PictureRefusal } from "../../core/quotePicture/pictureView";
import { describe } from "../../core/values/errors";
import { request, send } from "../panel/send";
import { missingPhotos } from "./images";
import type { PictureAction } from "./pictureActions";

export interface ShownPicture {
  readonly pages: readonly { readonly url: string; readonly name: string }[];
  readonly paper: PicturePaper;
  /** Warning about missing photos. Null if the picture is complete. */
  readonly note: string | null;
}

interface Making {
  readonly isBusy: boolean;
  /** Last finished picture. Kept if making a new one fails. */
  readonly picture: ShownPicture | null;
  readonly error: string | null;
  /** Actions that the user requested before the picture was ready, in order. */
  readonly queuedActions: readonly PictureAction[];
}

const CLOSED: Making = { isBusy: false, picture: null, error: null, queuedActions: [] };

/** Makes a new picture whenever `pictureRequest` changes. Null closes the picture. */
export function usePicture(pictureRequest: number | null) {
  const [making, setMaking] = useState(CLOSED);
  const underWay = useRef<AbortController | null>(null);
  const seenRequest = useRef(pictureRequest);

  async function make(paper: PicturePaper | null): Promise<void> {
    if (underWay.current) return;
    underWay.current = new AbortController();
    const { signal } = underWay.current;
    setMaking(now => ({ ...now, isBusy: true, error: null, queuedActions: [] }));
    const made = await madePicture(paper, signal).catch(error => couldNotCreate(describe(error)));
    if (signal.aborted) return;
    underWay.current = null;
    setMaking(now => ({
      ...now,
      isBusy: false,
      ...("error" in made ? { ...made, queuedActions: [] } : { picture: made }),
    }));
  }

  /**
   * Queues an action, such as saving the picture, until the picture is ready. An action that is requested twice is
   * performed once.
   */
  function queueAction(...next: PictureAction): void {
    if (next[0] === "copyPicture" && underWay.current) send("awaitPictureCopy");
    setMaking(now => ({ ...now, queuedActions: [...now.queuedActions.filter(([name]) => name !== next[0]), next] }));
  }

  function drop(): void {
    underWay.current?.abort();
    underWay.current = null;
    setMaking(CLOSED);
  }

  function close(): void {
    send("closePicture");
    drop();
  }

  const follow = useEffectEvent(() => (pictureRequest === null ? drop() : void make(null)));
  useLayoutEffect(() => {
    if (pictureRequest !== seenRequest.current) follow();
    seenRequest.current = pictureRequest;
  }, [pictureRequest]);

  return { ...making, make, queueAction, close };
}

/**
 * Draws the pages of the quote picture and sends them to the main process. Pages of a cancelled picture must never be
 * sent.
 */
async function madePicture(paper: PicturePaper | null, signal: AbortSignal): Promise<ShownPicture | PictureRefusal> {
  const source = await request("quotePicture", paper);
  if ("error" in source) return source;
  signal.throwIfAborted();
  const { paintPicture } = await import("./paintPicture");
  const urls = await paintPicture(source);
  signal.throwIfAborted();
  const kept = await request("quotePicturePages", urls);
  if ("error" in kept) return kept;
  const pages = urls.map((url, place) => ({ url, name: kept.names[place] ?? "" }));
  return { pages, paper: source.paper, note: missingPhotos(source) };
}
