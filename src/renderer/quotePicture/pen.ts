import { cssFont, FONTS, type Font, type Measure } from "../../core/quotePicture/fonts";
import { LONGEST_LINE, oneLine } from "../../core/quotePicture/wrap";

/** Colors of a quote picture. Themes and dark mode don't change them. */
export const COLOR = {
  paper: "#ffffff",
  text: "#262626",
  secondary: "#6b6b6b",
  rule: "#dcdcdc",
  header: "#3c3d3a",
  headerText: "#ffffff",
  totalBand: "#f2f2f0",
  placeholder: "#f4f4f2",
} as const;

interface TextStyle {
  readonly font: Font;
  readonly color?: string;
  readonly align?: "left" | "right" | "center";
}

export const QUIET: TextStyle = { font: FONTS.small, color: COLOR.secondary };

interface Box {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** Draws on a white page of a quote picture. The `y` of a text is its baseline. */
export class Pen {
  private readonly surface: OffscreenCanvasRenderingContext2D;

  constructor(width: number, height: number) {
    // Uses main memory, because the page is only drawn to be exported, and a long page is too large for some graphics
    // cards.
    const surface = new OffscreenCanvas(width, height).getContext("2d", { willReadFrequently: true });
    if (!surface) throw new Error("There is not enough memory.");
    this.surface = surface;
    surface.textRendering = "geometricPrecision";
    surface.imageSmoothingQuality = "high";
    this.fill({ x: 0, y: 0, width, height }, COLOR.paper);
  }

  readonly measure: Measure = (text, font) => {
    this.surface.font = cssFont(font);
    return this.surface.measureText(text).width;
  };

  fill({ x, y, width, height }: Box, color: string): void {
    this.surface.fillStyle = color;
    this.surface.fillRect(x, y, width, height);
  }

  text(text: string, x: number, y: number, { font, color = COLOR.text, align = "left" }: TextStyle): void {
    this.surface.font = cssFont(font);
    this.surface.fillStyle = color;
    this.surface.textAlign = align;
    this.surface.fillText(text, x, y);
  }

  lines(lines: readonly string[], x: number, y: number, pitch: number, style: TextStyle): void {
    for (const [place, line] of lines.entries()) this.text(line, x, y + pitch * place, style);
  }

  /** Draws text on one line. Long text is first made slightly smaller, then cut off with "…". */
  fitted(text: string, x: number, y: number, width: number, style: TextStyle): void {
    const size = Math.max(this.fittingSize(text, width, style.font), Math.ceil(style.font.size * 0.8));
    const font = { ...style.font, size };
    this.text(oneLine(text, width, font, this.measure), x, y, { ...style, font });
  }

  /** Draws a number that ends at `x`. A long number is made as small as necessary, because no digit may be cut off. */
  figure(text: string, x: number, y: number, width: number, font: Font): void {
    this.text(text, x, y, { font: { ...font, size: this.fittingSize(text, width, font) }, align: "right" });
  }

  image(image: HTMLImageElement, { x, y, width, height }: Box): void {
    this.surface.drawImage(image, x, y, width, height);
  }

  png(): Promise<Blob> {
    return this.surface.canvas.convertToBlob();
  }

  private fittingSize(text: string, width: number, font: Font): number {
    const share = width / this.measure(text.slice(0, LONGEST_LINE), font);
    return Math.min(font.size, Math.max(1, Math.floor(font.size * share)));
  }
}
