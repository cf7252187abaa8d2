import type { ListPicture } from "../../../core/cabinetList/pictures/listPicture";
import { TessanError } from "../../../core/values/errors";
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

/** The right way up, however the phone was held. A bitmap is decoded beside the page, an image holds it up. */
async function decoded(file: File): Promise<ImageBitmap | HTMLImageElement> {
  try {
    return await createImageBitmap(file).catch(() => loadedImage(file));
  } catch {
    throw TessanError.message("Tessan couldn't open that picture. Try a PNG or JPEG, or a screenshot of it.");
  }
}

/** It shows what no bitmap can be made of, such as a drawing in SVG, or a photo whose end is missing. */
async function loadedImage(file: File): Promise<HTMLImageElement> {
  const image = new Image();
  await new Promise((resolve, reject) => {
    image.onload = resolve;
    image.onerror = reject;
    const reader = new FileReader();
    reader.onload = () => Object.assign(image, { src: reader.result });
    reader.onerror = reject;
    reader.readAsDataURL(file);
  });
  if (image.naturalWidth === 0 || image.naturalHeight === 0) throw new Error("The image is empty.");
  return image;
}
