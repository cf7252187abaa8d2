const EDGE = 128;
const MOST_OPAQUE = 25;

/**
 * Draws the noise for the option "Film grain" when a theme first needs it. If that fails, the dots from the stylesheet
 * are shown instead.
 */
export function prepareGrain(root: HTMLElement): void {
  if (root.dataset.grain !== "1" || root.dataset.grainReady) return;
  const canvas = document.createElement("canvas");
  canvas.width = EDGE;
  canvas.height = EDGE;
  const context = canvas.getContext("2d");
  if (!context) return;
  const tile = context.createImageData(EDGE, EDGE);
  for (let pixel = 0; pixel < tile.data.length; pixel += 4) {
    const shade = Math.random() < 0.5 ? 0 : 255;
    const alpha = Math.floor(Math.random() * (MOST_OPAQUE + 1));
    tile.data.set([shade, shade, shade, alpha], pixel);
  }
  context.putImageData(tile, 0, 0);
  root.style.setProperty("--grain-image", `url("${canvas.toDataURL()}")`);
  root.dataset.grainReady = "1";
}
