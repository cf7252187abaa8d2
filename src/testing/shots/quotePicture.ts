/*
 * Pictures quotes in two ways: painted directly on a page of their own, and as an image inside the
 * picture sheet of the quote page. `painted` needs only a state and waits for an image. `sheet`
 * also answers the page's request from `source`, pushes a second state into the open page, and
 * waits for the element that marks the wanted outcome.
 */
import type { Page } from "playwright-core";
import { STALE_PICTURE_REP } from "../../core/quotePicture/picture";
import { askingForPicture, keepingPages } from "../pages/quote/pictureSheets";
import { LARGE_TEXT, NORMAL, type PageShot, type Shot, SMALLEST } from "../shot";
import { PICTURES } from "../states/pictureSources";

/** Functions that `pages.open` adds to the page for tests. */
declare const test: { push(state: unknown): void };

/**
 * Width and height are passed for each picture, as the viewport is fitted to the painted pages
 * instead of being one of the shared sizes.
 */
function painted(name: string, state: unknown, width: number, height: number): Shot {
  const prepare = (page: Page) => page.locator("img").first().waitFor();
  return { name: `painted-${name}`, page: "painted", state, viewport: { width, height }, prepare };
}

/**
 * `source` supplies the answer, `more` is laid over the pushed state, and `until` is a selector
 * within the sheet that must appear before the shot is taken.
 */
function sheet(name: string, source: () => object, viewport = NORMAL, more: object = {}, until = "img"): PageShot {
  return {
    name: `picture-${name}`,
    // The page opens with request 0, and `prepare` pushes the default request later, so the page
    // sees the request change while it is open.
    state: () => askingForPicture(0),
    viewport,
    answer: keepingPages(source),
    // The push must come before the wait, because the awaited element belongs to the sheet that
    // the pushed state asks for.
    prepare: async page => {
      await page.evaluate(state => test.push(state), { ...askingForPicture(), ...more });
      await page.locator(`.picture-sheet ${until}`).first().waitFor();
    },
  };
}

/**
 * Stands in for a picture in the failed shot, which therefore waits for a heading and not for an
 * image.
 */
const CHANGED = { error: "The quote changed while its picture was being made. Create the picture again." };

/**
 * The source of `on-its-way` returns a promise that never settles, so the sheet stays in its
 * waiting state and the shot waits for a paragraph. Waiting for the default `img` would have no
 * picture to find.
 */
export const SHOTS: readonly Shot[] = [
  painted("one-page", PICTURES.onePage, 1264, 1629),
  painted("one-page-phone", PICTURES.onePage, 414, 530),
  painted("bare", PICTURES.bare, 644, 827),
  painted("three-pages", PICTURES.threePages, 1908, 827),
  painted("long-page-phone", PICTURES.longPage, 414, 900),
  painted("overfull", PICTURES.overfull, 1896, 1340),
  sheet("one-page", PICTURES.onePage),
  sheet("three-pages-small", PICTURES.threePages, SMALLEST),
  sheet("stale-large-text-small", PICTURES.onePage, SMALLEST, { pictureStale: STALE_PICTURE_REP, ...LARGE_TEXT }),
  sheet("on-its-way", () => new Promise(() => {}), NORMAL, {}, "p"),
  sheet("failed", () => CHANGED, NORMAL, {}, "h2"),
];
