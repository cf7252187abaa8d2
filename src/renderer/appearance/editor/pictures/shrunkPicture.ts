import { MAX_PICTURE, normalizePicture, type PictureSize } from "../../../../core/appearance/themePicture";

/** Maximum width and height of a wallpaper, in pixels. */
export const LARGEST_SIDE = 1600;
const SMALLEST_SIDE = 48;
const STEP = 0.75;
const QUALITIES = [0.85, 0.75, 0.65, 0.55, 0.45];

/** Encodes the picture as a data URL, in the given size and quality. */
type Encode = (size: PictureSize, quality: number) => string;

/** Tries lower qualities and smaller sizes until the picture fits in a theme. Null if it can't be made small enough. */
export async function shrunkPicture(size: PictureSize, encode: Encode): Promise<string | null> {
  let side = LARGEST_SIDE;
  for (;;) {
    const fitted = fittedSize(size, side);
    for (const quality of QUALITIES) {
      const picture = encode(fitted, quality);
      if (picture.length <= MAX_PICTURE) return normalizePicture(picture) || null;
      await new Promise(done => setTimeout(done)); // Lets the window respond between attempts, because each takes longer than a frame.
    }
    const longer = Math.max(fitted.width, fitted.height);
    if (longer <= SMALLEST_SIDE) return null;
    side = Math.max(SMALLEST_SIDE, Math.floor(longer * STEP));
  }
}

/**
 * Calculates the size of a picture that is scaled down to at most `side` pixels in width and height. Smaller pictures
 * keep their size.
 */
function fittedSize({ width, height }: PictureSize, side: number): PictureSize {
  const scale = Math.min(side / Math.max(width, height), 1);
  return { width: Math.max(Math.round(width * scale), 1), height: Math.max(Math.round(height * scale), 1) };
}
