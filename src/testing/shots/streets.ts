/*
 * Pictures the suggestions under the street field of the quote editor at two sizes. `typed` enters
 * the start of an address, `answer` replies with prepared rows, and the arrow keys then mark one
 * of them.
 */
import type { Page } from "playwright-core";
import { NORMAL, type Shot, SMALLEST } from "../shot";
import { EDITORS } from "../states/editorStates";

/**
 * Makes six rows, two for each town, one with a short and one with a long street name.
 */
const ROWS = ["Columbus", "Dublin", "Westerville"].flatMap(town =>
  ["Maple Street", "Maplewood Avenue Northwest at the Old Mill"].map((street, place) => ({
    placeID: `place-${town}-${place}`,
    main: `482 ${street}`,
    secondary: `${town}, OH, USA`,
  })),
);

/**
 * Ends with a suggestion marked but not chosen, as Enter isn't pressed.
 */
const typed = async (page: Page) => {
  // `exact` keeps out other fields whose labels merely contain the word.
  const street = page.getByLabel("Street", { exact: true }).first();
  await street.fill("482 map");
  // The arrow keys must wait for the rows, or there would be nothing to move through.
  await page.locator(".street-suggestions .row").first().waitFor();
  await street.press("ArrowDown");
  await street.press("ArrowDown");
};

export const SHOTS: readonly Shot[] = [NORMAL, SMALLEST].map((viewport, place) => ({
  name: `street-suggestions-${place}`,
  state: EDITORS.quote,
  viewport,
  // Gives the same five rows whatever is asked, which leaves out the long street of the last town.
  answer: () => ROWS.slice(0, 5),
  prepare: typed,
}));
