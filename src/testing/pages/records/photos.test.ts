/*
 * Checks which photos the panel asks for, when it asks, and what a tile shows while an answer is
 * missing, broken or late. Each test opens a page with its own `answer` function and then pushes
 * states, mostly from `detailOf`, waiting for a tile by its accessible name: "Photo of" or "No
 * photo for" an item. Changing the item or `photoVersion` between pushes is what sets off new
 * requests.
 */
import { expect, test } from "vitest";
import { imageDataURL } from "../../../core/catalog/photoBytes";
import type { PanelState } from "../../../core/panel/panelView";
import { cabinetPicture } from "../../service/shop/cabinetPicture";
import { itemsShowing, manyMatches } from "../../states/panelStates";
import { barriers } from "../accessibility";
import type { OpenPage } from "../pages";
import { pagesForTests } from "../pagesForTests";
import { answerWithPhotos, photosShown } from "./photos";

const pages = pagesForTests();

const withVersion = (state: PanelState, photoVersion: number) => ({
  ...state,
  items: { ...state.items, photoVersion },
});
/** Shows an item without search results, so that all photo requests come from its detail. */
const detailOf = (sku: string) => {
  const state = itemsShowing("B30_WS", { detail: { sku } });
  return { ...state, items: state.items && { ...state.items, rows: [] } };
};
const tile = ({ page }: OpenPage, name: string) => page.getByRole("img", { name, exact: true });
/**
 * A request answered with this stays open for good, so the tile has to manage without a reply.
 */
const never = () => new Promise(() => {});

test("of a hundred rows only those in sight ask for their photos, after the selected item", async () => {
  const asked: unknown[] = [];
  const { page } = await pages.open("panel", manyMatches(0), {
    // `push` returns the new length, which is at least 1, so the photo is always the answer.
    answer: (name, sku) => asked.push(sku) && answerWithPhotos(name, sku),
  });
  await photosShown(page);
  expect(asked.slice(0, 2)).toEqual(["B30_WS", "B0_WS"]);
  expect(await barriers(page)).toEqual([]);

  await page.locator(".results-found").evaluate(list => list.scrollTo(0, list.scrollHeight));
  await page.getByRole("option").last().locator("img").waitFor();
  // Jumping to the end must not ask for the rows passed over on the way; 100 rows would otherwise
  // far exceed 20 requests.
  expect(asked.length).toBeLessThan(20);
});

test("a tile never shows the photo of the item before, and has its own again at once", async () => {
  const panel = await pages.open("panel", detailOf(" B30_WS "), {
    // Only the SKU without spaces is answered, so the padded one in the first state must be
    // trimmed before it is asked for. B36_WS never gets an answer, and its tile must show the box
    // rather than the earlier photo.
    answer: (name, sku) => (sku === "B30_WS" ? answerWithPhotos(name, sku) : never()),
  });
  await tile(panel, "Photo of B30_WS").waitFor();
  await panel.push(detailOf("B36_WS"));
  await tile(panel, "No photo for B36_WS").waitFor();
  await panel.push(detailOf("B30_WS"));
  await tile(panel, "Photo of B30_WS").waitFor();
});

const PNG = cabinetPicture("B30_WS");

test.each([
  { what: "a signature alone", bytes: PNG.subarray(0, 8) },
  { what: "a picture's head before other bytes", bytes: Buffer.from(PNG).fill(7, 41) },
  { what: "half a picture", bytes: PNG.subarray(0, PNG.length / 2) },
])("$what gives way to the box", async ({ bytes }) => {
  // `answer` reads this variable at each request. The good photo is shown first, so that the
  // damaged one has something to replace.
  let url = imageDataURL(PNG);
  const panel = await pages.open("panel", detailOf("B30_WS"), { answer: () => ({ url }) });
  await tile(panel, "Photo of B30_WS").waitFor();
  url = imageDataURL(bytes);
  await panel.push(withVersion(detailOf("B30_WS"), 2));
  await tile(panel, "No photo for B30_WS").waitFor();
});

test("a photo that failed is asked for again once the main process would try again", async () => {
  let isOffline = false;
  const panel = await pages.open("panel", detailOf("B30_WS"), {
    answer: (name, sku) => (isOffline ? { retry: true } : answerWithPhotos(name, sku)),
  });
  await tile(panel, "Photo of B30_WS").waitFor();
  await panel.page.clock.install();
  isOffline = true;
  await panel.push(withVersion(detailOf("B30_WS"), 2));
  await tile(panel, "No photo for B30_WS").waitFor();
  isOffline = false;
  // No state is pushed after the connection is back, so only the page's own timer can ask again.
  // Just over a minute passes on the installed clock, without a real wait.
  await panel.page.clock.fastForward(61_000);
  await tile(panel, "Photo of B30_WS").waitFor();
});
