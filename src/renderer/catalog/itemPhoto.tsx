import { type RefObject, useEffect, useRef, useState } from "react";
import { StorefrontPhotos } from "../../core/catalog/storefrontPhotos";
import { classes } from "../controls/controls";
import { Icon } from "../controls/icons";
import { watchSight } from "../controls/sight";
import { request } from "../panel/send";
import { PhotoCache, type PhotoResult } from "./photoCache";

/** A second more than the main process lets a failed photo rest. */
const ASKS_AGAIN_AFTER = 61_000;

const cache = new PhotoCache(sku => request("catalogPhoto", sku), decodes);

interface ItemPhotoProps {
  readonly sku: string;
  /** In pixels; the tile is square, and smaller where its place is narrower. */
  readonly size: number;
  /** Changes with the list of photos. */
  readonly version: number;
  readonly composite?: boolean;
  /** What assistive technology calls the item. Without it the tile is decoration, and its photo can wait. */
  readonly label?: string;
}

/** An item's photo, or the box that the item comes in. */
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

/** Asks only while the tile is in sight. Under a new version the SKU's photo stays until there is an answer. */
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

/** An image element, and its `decode`, take a file that is damaged after its head, and draw what they can of it. */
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
