import type { Rectangle } from "electron";

const float = Math.fround;
const rounded = (value: number) => Math.sign(value) * Math.round(Math.abs(value));

/** As Chromium does on Windows: it rounds the place, but widens the size to whole pixels, in both directions. */
function scaled({ x, y, width, height }: Rectangle, scale: number): Rectangle {
  return {
    x: rounded(float(x * scale)) + 0,
    y: rounded(float(y * scale)) + 0,
    width: Math.ceil(float((x + width) * scale)) - Math.floor(float(x * scale)),
    height: Math.ceil(float((y + height) * scale)) - Math.floor(float(y * scale)),
  };
}

/** The place of a window in the pixels of its screen. A frame that is read and set again is larger. */
export class ScaledWindow {
  private pixels: Rectangle = { x: 0, y: 0, width: 0, height: 0 };
  private scale = 1;

  constructor(private readonly scaleAt: (x: number) => number) {}

  setBounds(bounds: Partial<Rectangle>): void {
    const frame = { ...this.getNormalBounds(), ...bounds };
    this.scale = this.scaleAt(frame.x + frame.width / 2);
    this.pixels = scaled(frame, this.scale);
  }

  /** The person moves it, which changes no pixel of its size. */
  drag(x: number, y: number): void {
    this.pixels = { ...this.pixels, x: rounded(x * this.scale), y: rounded(y * this.scale) };
  }

  getNormalBounds(): Rectangle {
    return scaled(this.pixels, float(1 / this.scale));
  }
}
