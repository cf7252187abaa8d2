import type { PictureSource } from "../../core/quotePicture/pictureSource";
import { Format } from "../../core/values/format";

/** Images for a quote picture. Null if an image is missing or unreadable. The picture is then drawn without it. */
export interface PictureImages {
  readonly logo: HTMLImageElement | null;
  readonly photos: ReadonlyMap<string, HTMLImageElement | null>;
}

export async function loadImages({ logo, photos }: PictureSource): Promise<PictureImages> {
  const loading = Object.entries(photos).map(
    async ([sku, url]) => [sku, url === null ? null : await loadImage(url)] as const,
  );
  return { logo: logo ? await loadImage(logo) : null, photos: new Map(await Promise.all(loading)) };
}

/** Returns a warning if product photos from the company's online shop are missing in the quote picture. Otherwise null. */
export function missingPhotos({ photos }: PictureSource): string | null {
  const missing = Object.values(photos).filter(url => url === null).length;
  if (missing === 0) return null;
  return `The shop didn't send the photos of ${Format.counted(missing, "item")} in time. Create the picture again to try once more.`;
}

/** Returns the largest size with the image's proportions that fits the given width and height. */
export function contained({ naturalWidth, naturalHeight }: HTMLImageElement, width: number, height: number) {
  const scale = Math.min(width / naturalWidth, height / naturalHeight);
  return { width: naturalWidth * scale, height: naturalHeight * scale };
}

/**
 * Returns null if the image is unreadable. Doesn't use `decode`, which fails for good images when many large ones are
 * in memory.
 */
function loadImage(url: string): Promise<HTMLImageElement | null> {
  return new Promise(resolve => {
    const image = new Image();
    image.onload = () => resolve(image.naturalWidth > 0 && image.naturalHeight > 0 ? image : null);
    image.onerror = () => resolve(null);
    image.src = url;
  });
}
