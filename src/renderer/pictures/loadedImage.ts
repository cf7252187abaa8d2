const LARGEST_FILE = 40 * 1024 * 1024;
/** Limits a decoded image to 400 MB, at four bytes for each pixel. */
const MOST_PIXELS = 100_000_000;

/** Loads an image file. Removes its file type, so that the browser rejects SVG files. An SVG file could freeze the page. */
export async function loadedImage(file: File): Promise<HTMLImageElement> {
  if (file.size > LARGEST_FILE) throw new Error("The file is too large.");
  const image = new Image();
  await new Promise((resolve, reject) => {
    image.onload = resolve;
    image.onerror = reject;
    const reader = new FileReader();
    reader.onload = () => Object.assign(image, { src: reader.result });
    reader.onerror = reject;
    reader.readAsDataURL(file.slice());
  });
  const pixels = image.naturalWidth * image.naturalHeight;
  if (pixels === 0 || pixels > MOST_PIXELS) throw new Error("The picture is empty, or has too many pixels.");
  return image;
}
