import type { Rectangle } from "../desktop/desktop";

/**
 * Finds the position at which the panel covers the least of `window`. Tries the window's current position and both
 * sides of the screen.
 */
export function besidePanel(window: Rectangle, panel: Rectangle, area: Rectangle): Rectangle {
  const y = Math.max(area.y, Math.min(window.y, area.y + area.height - window.height)); // The window may come from another screen.
  const places = [window, { ...window, x: area.x + area.width - window.width, y }, { ...window, x: area.x, y }];
  return places.reduce((best, place) => (covered(place, panel) < covered(best, panel) ? place : best));
}

function covered(window: Rectangle, panel: Rectangle): number {
  const width = Math.min(window.x + window.width, panel.x + panel.width) - Math.max(window.x, panel.x);
  const height = Math.min(window.y + window.height, panel.y + panel.height) - Math.max(window.y, panel.y);
  return Math.max(0, width) * Math.max(0, height);
}
