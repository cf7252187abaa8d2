import { loadedImage } from "../../../pictures/loadedImage";

/** What a theme can be made from. */
export const PICTURE_TYPES: readonly string[] = ["image/png", "image/jpeg", "image/webp"];
const LARGEST_FILE = 40 * 1024 * 1024;
/** Decoded, each takes four bytes. */
const MOST_PIXELS = 100_000_000;

/** The picture the right way up, with at most so many pixels a side. Fails for what can't or shouldn't be read. */
export async function decodedPicture(file: File, side: number): Promise<ImageBitmap> {
  if (!PICTURE_TYPES.includes(file.type) || file.size > LARGEST_FILE) throw new Error("The file is no such picture.");
  const { naturalWidth: width, naturalHeight: height } = await loadedImage(file);
  if (width * height > MOST_PIXELS) throw new Error("The picture has too many pixels.");
  // The other side follows by itself. With both given, some browsers stretch a photo that was taken sideways.
  const size = width > height ? { resizeWidth: Math.min(width, side) } : { resizeHeight: Math.min(height, side) };
  return createImageBitmap(file, { ...size, resizeQuality: "high" });
}
