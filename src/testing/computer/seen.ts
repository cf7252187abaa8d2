import type { Frame, Locator, Page } from "playwright-core";

/** Finds visible text, without its copy for screen readers. */
export function seen(place: Page | Frame | Locator, ...text: Parameters<Page["getByText"]>): Locator {
  return place.getByText(...text).and(place.locator(":not([role=status], [hidden])"));
}

/** Waits until the latest changes are on the screen. The app ignores keys pressed earlier. */
export async function onScreen(page: Page | Frame): Promise<void> {
  await page.evaluate(() => new Promise<void>(done => requestAnimationFrame(() => setTimeout(done))));
}
