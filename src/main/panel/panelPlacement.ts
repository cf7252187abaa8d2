import type { Rectangle } from "../desktop/desktop";

const HIGHEST_RAISE = 65;

export const PanelPlacement = {
  defaultWidth: 940,
  defaultHeight: 590,
  minimumWidth: 720,
  minimumHeight: 460,
  /** Px of the screen's width, and of its height, that a centred panel leaves free. */
  margin: 30,

  /** Returns the panel's saved position if it is on this screen. If not, centres the panel, slightly above the middle. */
  frame(saved: Rectangle | null, area: Rectangle, yAxisUp: boolean): Rectangle {
    const { defaultWidth, defaultHeight, minimumWidth, minimumHeight, margin, isOn } = PanelPlacement;
    if (saved && isOn(saved, area)) {
      const width = fitted(saved.width, minimumWidth, area.width);
      const height = fitted(saved.height, minimumHeight, area.height);
      const x = clamp(saved.x, area.x, area.x + area.width - width);
      const y = clamp(saved.y, area.y, area.y + area.height - height);
      return { x, y, width, height };
    }
    const width = fitted(saved?.width ?? defaultWidth, minimumWidth, area.width - margin);
    const height = fitted(saved?.height ?? defaultHeight, minimumHeight, area.height - margin);
    const raise = Math.min(HIGHEST_RAISE, (area.height - height) / 2);
    const x = round(area.x + (area.width - width) / 2);
    const y = round(area.y + (area.height - height) / 2 + (yAxisUp ? raise : -raise));
    return { x, y, width, height };
  },

  /** Whether the centre of the frame is on this screen. The right and bottom edges belong to the next screen. */
  isOn(saved: Rectangle, area: Rectangle): boolean {
    const x = saved.x + saved.width / 2;
    const y = saved.y + saved.height / 2;
    return x >= area.x && x < area.x + area.width && y >= area.y && y < area.y + area.height;
  },

  /** Reads a saved position and size. Null if damaged. */
  decode(value: unknown): Rectangle | null {
    const { x, y, width, height } = (value ?? {}) as Rectangle;
    const isFrame = [x, y, width, height].every(Number.isFinite) && width > 0 && height > 0;
    return isFrame ? { x, y, width, height } : null;
  },
};

function fitted(length: number, minimum: number, room: number): number {
  return round(Math.max(0, Math.min(Math.max(length, minimum), room)));
}

function clamp(position: number, low: number, high: number): number {
  return round(Math.max(low, Math.min(position, high)));
}

/** Rounds halves away from zero. Adding 0 turns -0 into 0, because window bounds can't be -0. */
function round(value: number): number {
  return Math.sign(value) * Math.round(Math.abs(value)) + 0;
}
