import { loadedImage } from "../../../pictures/loadedImage";

/** What a theme can be made from. */
export const THEME_PICTURES: readonly string[] = ["image/png", "image/jpeg", "image/webp"];

/** The picture the right way up, with at most so many pixels a side. Fails for what can't or shouldn't be read. */
export async function decodedPicture(file: File, side: number): Promise<ImageBitmap> {
  if (!THEME_PICTURES.includes(file.type)) throw new Error("The file is no such picture.");
  const { naturalWidth: width, naturalHeight: height } = await loadedImage(file);
  // The other side follows by itself. With both given, some browsers stretch a photo that was taken sideways.
  const size = width > height ? { resizeWidth: Math.min(width, side) } : { resizeHeight: Math.min(height, side) };
  return createImageBitmap(file, { ...size, resizeQuality: "high" });
}
