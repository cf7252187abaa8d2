import type { Rectangle } from "electron";

const float = Math.fround;
const rounded = (value: number) => Math.sign(value) * Math.round(Math.abs(value));

/** Scales a window's frame as Chromium does on Windows: rounds the position, but widens the size to whole pixels. */
function scaled({ x, y, width, height }: Rectangle, scale: number): Rectangle {
  return {
    x: rounded(float(x * scale)) + 0,
    y: rounded(float(y * scale)) + 0,
    width: Math.ceil(float((x + width) * scale)) - Math.floor(float(x * scale)),
    height: Math.ceil(float((y + height) * scale)) - Math.floor(float(y * scale)),
  };
}

/** Frame of a window in physical pixels. Due to rounding, reading the frame and setting it again enlarges the window. */
export class ScaledWindow {
  private pixels: Rectangle = { x: 0, y: 0, width: 0, height: 0 };
  private scale = 1;

  constructor(private readonly scaleAt: (x: number) => number) {}

  setBounds(bounds: Partial<Rectangle>): void {
    const frame = { ...this.getNormalBounds(), ...bounds };
    this.scale = this.scaleAt(frame.x + frame.width / 2);
    this.pixels = scaled(frame, this.scale);
  }

  /** Moves the window as the user does, without rounding its size again. */
  drag(x: number, y: number): void {
    this.pixels = { ...this.pixels, x: rounded(x * this.scale), y: rounded(y * this.scale) };
  }

  getNormalBounds(): Rectangle {
    return scaled(this.pixels, float(1 / this.scale));
  }
}
