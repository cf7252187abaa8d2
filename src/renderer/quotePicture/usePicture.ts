import { useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import type { PicturePaper } from "../../core/quotePicture/picture";
import { couldNotCreate, type PictureRefusal } from "../../core/quotePicture/pictureView";
import { describe } from "../../core/values/errors";
import { request, send } from "../panel/send";
import { missingPhotos } from "./images";
import type { Wish } from "./pictureWishes";

export interface ShownPicture {
  readonly pages: readonly { readonly url: string; readonly name: string }[];
  readonly paper: PicturePaper;
  /** What it lacks. */
  readonly note: string | null;
}

interface Making {
  readonly isBusy: boolean;
  /** It stays when another one fails. */
  readonly picture: ShownPicture | null;
  readonly error: string | null;
  /** What was pressed before the picture was there, in that order. */
  readonly wishes: readonly Wish[];
}

const CLOSED: Making = { isBusy: false, picture: null, error: null, wishes: [] };

/** Makes a picture whenever the counter has grown, one at a time. Null takes it away. */
export function usePicture(pictureRequest: number | null) {
  const [making, setMaking] = useState(CLOSED);
  const underWay = useRef<AbortController | null>(null);
  const seenRequest = useRef(pictureRequest);

  async function make(paper: PicturePaper | null): Promise<void> {
    if (underWay.current) return;
    underWay.current = new AbortController();
    const { signal } = underWay.current;
    setMaking(now => ({ ...now, isBusy: true, error: null, wishes: [] }));
    const made = await madePicture(paper, signal).catch(error => couldNotCreate(describe(error)));
    if (signal.aborted) return;
    underWay.current = null;
    setMaking(now => ({ ...now, isBusy: false, ...("error" in made ? { ...made, wishes: [] } : { picture: made }) }));
  }

  /** Once for each press of a key: two copies would leave the same on the clipboard. */
  function wish(...next: Wish): void {
    if (next[0] === "copyPicture" && underWay.current) send("awaitPictureCopy");
    setMaking(now => ({ ...now, wishes: [...now.wishes.filter(([name]) => name !== next[0]), next] }));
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

  return { ...making, make, wish, close };
}

/** Pages that were given up are never handed in: they would be taken for those of the next picture. */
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
