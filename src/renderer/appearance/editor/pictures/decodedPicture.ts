import { loadedImage } from "../../../pictures/loadedImage";

/** File types of pictures that can be used in a theme. */
export const THEME_PICTURES: readonly string[] = ["image/png", "image/jpeg", "image/webp"];

/**
 * Decodes a picture upright, with at most `side` pixels in width and height. Throws if the file isn't a supported
 * picture.
 */
export async function decodedPicture(file: File, side: number): Promise<ImageBitmap> {
  if (!THEME_PICTURES.includes(file.type)) throw new Error("The file is no such picture.");
  const { naturalWidth: width, naturalHeight: height } = await loadedImage(file);
  // Sets only the longer side, because some browsers distort a photo that was taken sideways if both are set.
  const size = width > height ? { resizeWidth: Math.min(width, side) } : { resizeHeight: Math.min(height, side) };
  return createImageBitmap(file, { ...size, resizeQuality: "high" });
}
