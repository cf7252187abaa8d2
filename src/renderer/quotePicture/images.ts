import type { PictureSource } from "../../core/quotePicture/pictureSource";

/** Null stands for one that can't be decoded: a quote goes out without it rather than not at all. */
export interface PictureImages {
  readonly logo: HTMLImageElement | null;
  readonly photos: ReadonlyMap<string, HTMLImageElement | null>;
}

export async function loadImages({ logo, photos }: PictureSource): Promise<PictureImages> {
  const loading = Object.entries(photos).map(async ([sku, url]) => [sku, await loadImage(url)] as const);
  return { logo: logo ? await loadImage(logo) : null, photos: new Map(await Promise.all(loading)) };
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
