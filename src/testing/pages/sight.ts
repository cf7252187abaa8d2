import type { Locator, Page } from "playwright-core";

/** All of its height shows in the panes that scroll it. */
export function isInSight(element: Locator): Promise<boolean> {
  return element.evaluate(element => {
    const box = element.getBoundingClientRect();
    const panes = [...document.querySelectorAll(".scroller, .record")].filter(pane => pane.contains(element));
    const edges = panes.map(pane => pane.getBoundingClientRect());
    return edges.length > 0 && edges.every(({ top, bottom }) => box.top >= top && box.bottom <= bottom);
  });
}

/** Nothing lies over it, and its pane doesn't cut it off. */
export function isSeen(element: Locator): Promise<boolean> {
  return element.evaluate(element => {
    const { left, top, bottom } = element.getBoundingClientRect();
    return [top + 3, bottom - 3].every(y => element.contains(document.elementFromPoint(left + 8, y)));
  });
}

/** The elements whose content is wider than they are, and isn't cut on purpose. */
export function spilling(page: Page): Promise<readonly string[]> {
  return page.evaluate(() =>
    [...document.querySelectorAll("#app :not(svg *)")]
      // A button without an outline aligns its text, not its edge.
      .filter(box => box.clientWidth > 0 && box.scrollWidth > box.clientWidth + 8)
      .filter(box => getComputedStyle(box).overflowX !== "hidden")
      .map(box => box.outerHTML),
  );
}
