import type { BrowserWindow, Rectangle } from "electron";
import { deepEqual } from "../../../core/values/equal";

/** By how much Chromium gives back a larger size than it was told, on a screen at 125 %. */
const WIDENED = 2;

/** A window's place and size, as they were set or as the person has changed them. */
export class WindowFrame {
  private told: Rectangle;
  /** What Chromium made of it. */
  private made: Rectangle;

  constructor(
    private readonly native: Pick<BrowserWindow, "getNormalBounds" | "setBounds">,
    size: Pick<Rectangle, "width" | "height">,
  ) {
    this.made = native.getNormalBounds();
    this.told = { ...this.made, ...size };
  }

  get bounds(): Rectangle {
    const { told, made } = this;
    const now = this.native.getNormalBounds();
    const kept = (side: "width" | "height") => (Math.abs(now[side] - made[side]) <= WIDENED ? told : now)[side];
    return { ...now, width: kept("width"), height: kept("height") };
  }

  set bounds(bounds: Rectangle) {
    if (deepEqual(bounds, this.bounds)) return; // A size that the person has made is known only about.
    this.native.setBounds(bounds);
    this.native.setBounds(bounds); // The first gives a wrong size to a window from a screen of another scale.
    this.told = bounds;
    this.made = this.native.getNormalBounds();
  }
}
