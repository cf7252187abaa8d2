/*
 * Describes a computer with one display and a cursor that stays put. The display reads its scaling
 * from the shared `scale` object, so a change there shows at the next read.
 */
import type { Display, Point, Screen } from "electron";
import type { Named } from "../fit";
import { Known } from "./known";
import { readiness } from "./readiness";

/** Screen area without the taskbar, in px. */
export const WORK_AREA = { x: 0, y: 0, width: 1920, height: 1040 };

/** Display scaling, which a test may change. */
export const scale = { factor: 1 };

class DisplayDouble extends Known implements Pick<Display, "scaleFactor" | "workArea"> {
  readonly workArea = WORK_AREA;

  get scaleFactor(): number {
    return scale.factor;
  }
}

class ScreenDouble
  extends Known
  implements Pick<Screen, "getCursorScreenPoint">, Named<Screen, "getDisplayNearestPoint" | "getPrimaryDisplay">
{
  private readonly display = new DisplayDouble();

  getCursorScreenPoint(): Point {
    readiness.needed("screen");
    return { x: 400, y: 400 };
  }

  getDisplayNearestPoint(_point: Point): DisplayDouble {
    // The point doesn't matter with a single display. Going through `getPrimaryDisplay` also
    // applies its check that the app is ready.
    return this.getPrimaryDisplay();
  }

  getPrimaryDisplay(): DisplayDouble {
    readiness.needed("screen");
    return this.display;
  }
}

export const screen = new ScreenDouble();
