import { decodedPicture } from "./decodedPicture";

const SIDE = 64;

/** Pixels of a small copy of the picture, to find its main colour: red, green, blue and alpha of each pixel. */
export async function pictureSample(file: File): Promise<readonly number[]> {
  const picture = await decodedPicture(file, SIDE);
  try {
    const { width, height } = picture;
    const context = new OffscreenCanvas(width, height).getContext("2d", { willReadFrequently: true });
    if (!context) throw new Error("There is nothing to draw on.");
    context.drawImage(picture, 0, 0);
    return [...context.getImageData(0, 0, width, height).data];
  } finally {
    picture.close();
  }
}
