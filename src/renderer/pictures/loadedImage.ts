const LARGEST_FILE = 40 * 1024 * 1024;
/** Decoded, each takes four bytes. */
const MOST_PIXELS = 100_000_000;

/**
 * The door for all pictures from outside. Fails for what shouldn't be decoded; the others are when they are drawn. Without
 * its type, a drawing in SVG isn't taken for a picture: two kilobytes of one can stop a page for good.
 */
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
