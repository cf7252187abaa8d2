import { LARGEST_PICTURE, type ListPicture } from "../../../core/cabinetList/pictures/listPicture";
import { TessanError } from "../../../core/values/errors";

/** Maximum length of the longer side of a picture for the AI, in pixels. */
export const PICTURE_SIDE = 1568;

/** Sizes and JPEG qualities, tried in this order until the picture is small enough to send. */
const ATTEMPTS = [
  { side: PICTURE_SIDE, quality: 0.85 },
  { side: PICTURE_SIDE, quality: 0.7 },
  { side: 1280, quality: 0.7 },
  { side: 1024, quality: 0.6 },
];

type Drawable = ImageBitmap | HTMLImageElement | OffscreenCanvas;

/** Converts a picture to a JPEG that is small enough to send. */
export async function smallPicture(picture: Drawable): Promise<ListPicture> {
  for (const { side, quality } of ATTEMPTS) {
    const data = jpeg(picture, side, quality);
    if (data === "") break;
    if (data.length <= LARGEST_PICTURE) return { mediaType: "image/jpeg", data };
    await new Promise(done => setTimeout(done)); // Lets the page redraw, because each attempt takes several frames.
  }
  throw TessanError.message("That picture is too large to send. Try a screenshot of the list instead.");
}

/** Picture in Base64. Empty if there isn't enough memory to draw it. */
function jpeg(picture: Drawable, side: number, quality: number): string {
  const scale = Math.min(side / Math.max(picture.width, picture.height), 1);
  const surface = document.createElement("canvas");
  surface.width = Math.max(Math.round(picture.width * scale), 1);
  surface.height = Math.max(Math.round(picture.height * scale), 1);
  try {
    const context = surface.getContext("2d", { willReadFrequently: true });
    if (!context) return "";
    context.fillStyle = "#fff";
    context.fillRect(0, 0, surface.width, surface.height);
    context.imageSmoothingQuality = "high"; // Keeps thin pen lines visible in large photos.
    context.drawImage(picture, 0, 0, surface.width, surface.height);
    const address = surface.toDataURL("image/jpeg", quality); // `toBlob` may wait up to a second for an idle page.
    return address.slice(address.indexOf(",") + 1);
  } finally {
    Object.assign(surface, { width: 0, height: 0 });
  }
}
