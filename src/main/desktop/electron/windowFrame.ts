import type { BrowserWindow, Rectangle } from "electron";
import { deepEqual } from "../../../core/values/equal";

/** Pixels by which Chromium may enlarge a window on a screen at 125 %. */
const WIDENED = 2;

/** Position and size of a window. Corrects Chromium, which may report a slightly larger size than the app has set. */
export class WindowFrame {
  private requested: Rectangle;
  /** Position and size that Chromium reported right after the app had set them. */
  private reported: Rectangle;

  constructor(
    private readonly native: Pick<BrowserWindow, "getNormalBounds" | "setBounds">,
    size: Pick<Rectangle, "width" | "height">,
  ) {
    this.reported = native.getNormalBounds();
    this.requested = { ...this.reported, ...size };
  }

  get bounds(): Rectangle {
    const { requested, reported } = this;
    const now = this.native.getNormalBounds();
    const kept = (side: "width" | "height") =>
      (Math.abs(now[side] - reported[side]) <= WIDENED ? requested : now)[side];
    return { ...now, width: kept("width"), height: kept("height") };
  }

  set bounds(bounds: Rectangle) {
    if (deepEqual(bounds, this.bounds)) return; // If the user chose the size, it is known only roughly. Setting it would change it.
    this.native.setBounds(bounds);
    this.native.setBounds(bounds); // The first call sets a wrong size if the window comes from a screen of another scale.
    this.requested = bounds;
    this.reported = this.native.getNormalBounds();
  }
}
