/** A blank page may have one dark pixel per 20,000, because dust on the scanner leaves specks. */
const PIXELS_FOR_A_SPECK = 20_000;

export function isBlank(page: OffscreenCanvas): boolean {
  const pixels = page.getContext("2d")?.getImageData(0, 0, page.width, page.height).data;
  if (!pixels) throw new Error("The page can't be read back.");
  let allowed = Math.floor(pixels.length / 4 / PIXELS_FOR_A_SPECK);
  for (let at = 0; at < pixels.length; at += 4) {
    const light = 0.299 * (pixels[at] ?? 0) + 0.587 * (pixels[at + 1] ?? 0) + 0.114 * (pixels[at + 2] ?? 0);
    if (light < 200) allowed -= 1;
    if (allowed < 0) return false;
  }
  return true;
}
