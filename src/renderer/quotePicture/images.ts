import type { PictureSource } from "../../core/quotePicture/pictureSource";
import { Format } from "../../core/values/format";

/** Null stands for one that didn't come or can't be decoded: a quote goes out without it rather than not at all. */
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

/** What is said of photos that didn't come, or null. */
export function missingPhotos({ photos }: PictureSource): string | null {
  const missing = Object.values(photos).filter(url => url === null).length;
  if (missing === 0) return null;
  return `The shop didn't send the photos of ${Format.counted(missing, "item")} in time. Create the picture again to try once more.`;
}

/** The largest size that has the image's proportions and lies within the given one. */
export function contained({ naturalWidth, naturalHeight }: HTMLImageElement, width: number, height: number) {
  const scale = Math.min(width / naturalWidth, height / naturalHeight);
  return { width: naturalWidth * scale, height: naturalHeight * scale };
}

/** Not by `decode`, which refuses good images once many large ones are held. */
function loadImage(url: string): Promise<HTMLImageElement | null> {
  return new Promise(resolve => {
    const image = new Image();
    image.onload = () => resolve(image.naturalWidth > 0 && image.naturalHeight > 0 ? image : null);
    image.onerror = () => resolve(null);
    image.src = url;
  });
}
