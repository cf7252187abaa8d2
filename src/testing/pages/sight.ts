import type { Locator, Page } from "playwright-core";

/** True if the element's full height is visible in every pane that scrolls it. */
export function isInSight(element: Locator): Promise<boolean> {
  return element.evaluate(element => {
    const box = element.getBoundingClientRect();
    const panes = [...document.querySelectorAll(".scroller, .record")].filter(pane => pane.contains(element));
    const edges = panes.map(pane => pane.getBoundingClientRect());
    return edges.length > 0 && edges.every(({ top, bottom }) => box.top >= top && box.bottom <= bottom);
  });
}

/** True if nothing covers the element or cuts it off. */
export function isSeen(element: Locator): Promise<boolean> {
  return element.evaluate(element => {
    const { left, top, bottom } = element.getBoundingClientRect();
    return [top + 3, bottom - 3].every(y => element.contains(document.elementFromPoint(left + 8, y)));
  });
}

/** Elements whose content is too wide for them, unless it is cut off on purpose. */
export function spilling(page: Page): Promise<readonly string[]> {
  return page.evaluate(() =>
    [...document.querySelectorAll("#app :not(svg *)")]
      // Allows 8 px, because buttons without an outline stick out to align their text.
      .filter(box => box.clientWidth > 0 && box.scrollWidth > box.clientWidth + 8)
      .filter(box => getComputedStyle(box).overflowX !== "hidden")
      .map(box => box.outerHTML),
  );
}
