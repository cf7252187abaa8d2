import type { ListPicture } from "../../../core/cabinetList/pictures/listPicture";
import { TessanError } from "../../../core/values/errors";
import { loadedImage } from "../../pictures/loadedImage";
import { smallPicture } from "./smallPicture";

export async function pictureOfFile(file: File): Promise<ListPicture> {
  if (file.type !== "" && !file.type.startsWith("image/")) {
    throw TessanError.message("That isn't a picture or a PDF. Choose a PNG, JPEG, or PDF of the list.");
  }
  const picture = await decoded(file);
  try {
    return await smallPicture(picture);
  } finally {
    if (picture instanceof ImageBitmap) picture.close();
  }
}

/**
 * Opens a picture and rotates it upright. Prefers a bitmap, which doesn't block the page but fails for incomplete
 * photos.
 */
async function decoded(file: File): Promise<ImageBitmap | HTMLImageElement> {
  try {
    const image = await loadedImage(file);
    return await createImageBitmap(file).catch(() => image);
  } catch {
    throw TessanError.message("Tessan couldn't open that picture. Try a PNG or JPEG, or a screenshot of it.");
  }
}
