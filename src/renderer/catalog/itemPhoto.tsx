import { type RefObject, useEffect, useRef, useState } from "react";
import { StorefrontPhotos } from "../../core/catalog/storefrontPhotos";
import { classes } from "../controls/controls";
import { Icon } from "../controls/icons";
import { watchSight } from "../controls/sight";
import { request } from "../panel/send";
import { PhotoCache, type PhotoResult } from "./photoCache";

/** Ms before a failed photo is requested again. Must be over a minute, because the main process doesn't retry sooner. */
const ASKS_AGAIN_AFTER = 61_000;

const cache = new PhotoCache(sku => request("catalogPhoto", sku), decodes);

interface ItemPhotoProps {
  readonly sku: string;
  /** Width and height in px. The photo is smaller if there is less room. */
  readonly size: number;
  /** Changes with the list of photos, so that the photo is requested again. */
  readonly version: number;
  readonly composite?: boolean;
  /** Name of the item for screen readers. Without it, the photo is only decoration and is loaded last. */
  readonly label?: string;
}

/** Shows the item's photo, or a picture of a box if there is none. */
export function ItemPhoto({ sku, size, version, composite = false, label }: ItemPhotoProps) {
  const tile = useRef<HTMLSpanElement>(null);
  const url = usePhoto(tile, StorefrontPhotos.key(sku), version, label !== undefined);
  return (
    <span
      ref={tile}
      className={classes("item-photo", size >= 100 && "large", url !== null && "with-photo")}
      style={{ width: size }}
    >
      {url ? (
        <img src={url} alt={label ? `Photo of ${label}` : ""} draggable={false} />
      ) : (
        <Icon
          name={composite ? "shippingbox.fill" : "shippingbox"}
          size={Math.round(size * 0.38)}
          {...(label && { label: `No photo for ${label}` })}
        />
      )}
    </span>
  );
}

/**
 * Requests the photo only while the element is visible. After a change of the list of photos, the old photo stays until
 * the new one arrives.
 */
function usePhoto(tile: RefObject<Element | null>, sku: string, version: number, urgent: boolean): string | null {
  const [answered, setAnswered] = useState<{ readonly sku: string; readonly url: string | null } | null>(null);

  useEffect(() => {
    if (sku === "" || !tile.current) return;
    let withdraw = () => {};
    let retry: number | undefined;
    const receive = ({ url, final }: PhotoResult) => {
      setAnswered({ sku, url });
      if (!final) retry = setTimeout(ask, ASKS_AGAIN_AFTER);
    };
    const ask = () => {
      withdraw = cache.photo({ sku, version, urgent, receive });
    };
    const stop = () => {
      withdraw();
      clearTimeout(retry);
    };
    const stopWatching = watchSight(tile.current, isInSight => {
      stop();
      if (isInSight) ask();
    });
    return () => {
      stopWatching();
      stop();
    };
  }, [tile, sku, version, urgent]);

  return cache.peek(sku, version) ?? (answered?.sku === sku ? answered.url : null);
}

/**
 * Detects damaged photos by decoding them completely. An image element would accept a damaged file and show a part of
 * the photo.
 */
async function decodes(url: string): Promise<boolean> {
  try {
    const text = atob(url.slice(url.indexOf(",") + 1));
    const bytes = new Uint8Array(text.length).map((_, place) => text.charCodeAt(place));
    (await createImageBitmap(new Blob([bytes]))).close();
    return true;
  } catch {
    return false;
  }
}
