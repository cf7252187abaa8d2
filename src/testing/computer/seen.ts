import type { Frame, Locator, Page } from "playwright-core";

/** A text where the eye finds it. Once it is read out, the page has it a second time. */
export function seen(place: Page | Frame | Locator, ...text: Parameters<Page["getByText"]>): Locator {
  return place.getByText(...text).and(place.locator(":not([role=status], [hidden])"));
}

/** Until what was drawn last is on the screen. Nobody presses a key for it before that, and such a press wouldn't count. */
export async function onScreen(page: Page | Frame): Promise<void> {
  await page.evaluate(() => new Promise<void>(done => requestAnimationFrame(() => setTimeout(done))));
}
