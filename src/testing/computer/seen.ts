import type { Frame, Locator, Page } from "playwright-core";

/** A text where the eye finds it. Once it is read out, the page has it a second time. */
export function seen(place: Page | Frame | Locator, ...text: Parameters<Page["getByText"]>): Locator {
  return place.getByText(...text).and(place.locator(":not([role=status], [hidden])"));
}
