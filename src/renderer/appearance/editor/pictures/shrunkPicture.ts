import { MAX_PICTURE, normalizePicture, type PictureSize } from "../../../../core/appearance/themePicture";

/** The longer side of a wallpaper, in pixels. */
export const LARGEST_SIDE = 1600;
const SMALLEST_SIDE = 48;
const STEP = 0.75;
const QUALITIES = [0.85, 0.75, 0.65, 0.55, 0.45];

/** Gives a data address. */
type Encode = (size: PictureSize, quality: number) => string;

/** The largest and best form of a picture that fits in a theme, or null when none does. */
export async function shrunkPicture(size: PictureSize, encode: Encode): Promise<string | null> {
  let side = LARGEST_SIDE;
  for (;;) {
    const fitted = fittedSize(size, side);
    for (const quality of QUALITIES) {
      const picture = encode(fitted, quality);
      if (picture.length <= MAX_PICTURE) return normalizePicture(picture) || null;
      await new Promise(done => setTimeout(done)); // An attempt takes some frames' time.
    }
    const longer = Math.max(fitted.width, fitted.height);
    if (longer <= SMALLEST_SIDE) return null;
    side = Math.max(SMALLEST_SIDE, Math.floor(longer * STEP));
  }
}

/** As large as it is, or as fits in a square with this side. */
function fittedSize({ width, height }: PictureSize, side: number): PictureSize {
  const scale = Math.min(side / Math.max(width, height), 1);
  return { width: Math.max(Math.round(width * scale), 1), height: Math.max(Math.round(height * scale), 1) };
}
