import { decodedPicture } from "./decodedPicture";
import { LARGEST_SIDE, shrunkPicture } from "./shrunkPicture";

/** Converts a picture to a JPEG that fits in a theme. Null if it can't be made small enough. */
export async function wallpaperPicture(file: File): Promise<string | null> {
  const picture = await decodedPicture(file, LARGEST_SIDE);
  const surface = document.createElement("canvas");
  try {
    return await shrunkPicture(picture, (size, quality) => {
      Object.assign(surface, size);
      const context = surface.getContext("2d", { willReadFrequently: true });
      if (!context) throw new Error("There is nothing to draw on.");
      context.fillStyle = "#fff"; // Fills transparent parts with white, because JPEG has no transparency.
      context.fillRect(0, 0, size.width, size.height);
      context.imageSmoothingQuality = "high";
      context.drawImage(picture, 0, 0, size.width, size.height);
      return surface.toDataURL("image/jpeg", quality);
    });
  } finally {
    picture.close();
    Object.assign(surface, { width: 0, height: 0 });
  }
}
