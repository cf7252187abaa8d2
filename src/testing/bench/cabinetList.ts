/*
 * Times the matching of a pasted cabinet list against a large catalog, and then the clicks and
 * letters of a user who reviews the result. One array of items is prepared and shared by the
 * measurements, except for the one that shows what matching costs without the preparation. The
 * order of the steps matters, since each run warms up the code for those after it.
 */
import { preparingToMatch } from "../../core/cabinetList/catalog/practice";
import { matchCabinetList } from "../../core/cabinetList/matchCabinetList";
import type { InventoryItem } from "../../core/catalog/inventoryItem";
import { skuCore } from "../../core/catalog/sku";
import { atOnce } from "../../core/http/steps";
import { Listing } from "../people/listing";
import { manyItems } from "../records/catalog";
import { HOSTILE_LISTS } from "../records/hostileLists";
import { against, letterByLetter, milliseconds, quantile, sendingIn, slower, timesOf } from "./measuring";

const ITEMS = 10_000;
const ROWS = 200;
const MARK = 100;
/**
 * Ms for the slowest of the hostile texts, ten times what a mixed list may take.
 */
const HOSTILE_MARK = 1000;
/** Ms from a click in the list's review until the page gets the new state. */
const REVIEW_MARK = 10;

/** Ways to write a row, each with a SKU from the catalog and a width in inches. */
const ROW_FORMS: readonly ((sku: string, width: number) => string)[] = [
  sku => `2 ${sku}`,
  sku => `${skuCore(sku)} x 3`,
  sku => `${skuCore(sku)}\t2\t$350.00\t$700.00`,
  sku => `qty 2 ${skuCore(sku).toLowerCase()} left @ $1,200 ea`,
  (sku, width) => `1 ${skuCore(sku)}, 2 SB${width}24`,
  (_, width) => `w${width}`,
  (_, width) => `two wall cabinets ${width}" x 36"`,
  (_, width) => `sink base ${width + 1} (2)`,
  (_, width) => `ZZ${width} birch`,
  (_, width) => `toe kick ${width} ft, please call 555-123-4567`,
];

export async function benchCabinetList(collectGarbage: () => void): Promise<void> {
  const items = manyItems(ITEMS);
  const list = mixedList(items);
  // Has to run before the first timing, and with the same array that is matched later.
  atOnce(preparingToMatch(items));
  collectGarbage();
  // A single run before the repeated ones, because it stands for the first list after a start.
  const first = timeOf(list, items);
  const matched = quantile((await timesOf([list], text => matchCabinetList(text, items))).all, 0.5);
  // Each run gets a new copy of the array, so that the preparation made for `items` doesn't serve
  // it. The time of copying is included.
  const unprepared = quantile((await timesOf([list], text => matchCabinetList(text, [...items]))).all, 0.5);
  const hostile = Object.entries(HOSTILE_LISTS)
    .map(([what, text]) => ({ what, time: timeOf(text, items) }))
    .reduce(slower);
  const { tick, letter } = await reviewTimes(list, items);
  console.log(`
A mixed list of ${ROWS} rows against ${ITEMS.toLocaleString("en-US")} items
  matched, median                 ${milliseconds(matched)}, ${against(MARK, matched)}
  the first of a start            ${milliseconds(first)}, ${against(MARK, first)}
  with the catalog not prepared   ${milliseconds(unprepared)}, ${against(MARK, unprepared)}
  a tick in its review, slowest   ${milliseconds(tick)}, ${against(REVIEW_MARK, tick)}
  a letter in a row's search      ${milliseconds(letter)}, ${against(REVIEW_MARK, letter)}
  the slowest hostile text        ${milliseconds(hostile.time)}, ${against(HOSTILE_MARK, hostile.time)}: ${hostile.what}`);
}

async function reviewTimes(list: string, items: readonly InventoryItem[]) {
  const { app, pane } = Listing.against(items).match(list);
  // Without this wait, the app's own preparation could still be running during the timed clicks.
  await app.list.preparation.settled;
  const send = sendingIn(app);
  let ticked = 0;
  const places = pane.rows.filter(({ index }) => index % 20 === 0).map(({ index }) => `${index}`);
  // Gives the same value for one pass over the places and the opposite for the next, so that a
  // repeated click changes the row again. With 10 places, calls 0 to 9 give false and calls 10 to
  // 19 give true.
  const isTicked = () => Math.floor(ticked++ / places.length) % 2 === 1;
  const ticks = await timesOf(places, place => send("setListIncluded", Number(place), isTicked(), pane.revision));
  const letters = await timesOf(letterByLetter(["b30", "sink"]), text => send("searchList", 0, text, pane.revision));
  return { tick: ticks.slowest.time, letter: letters.slowest.time };
}

function mixedList(items: readonly InventoryItem[]): string {
  const skus = items.map(({ sku }) => sku).filter(sku => sku !== "");
  // `ROWS` has to be a multiple of the number of forms: 200 rows are 20 rounds of 10 forms. The
  // steps 401 and 37 spread the SKUs over the catalog, up to place 19 × 401 + 9 × 37 = 7,952. Past
  // the end of a smaller catalog, the SKU would be empty. Widths go from 9 to 66 inches.
  const rounds = Array.from({ length: ROWS / ROW_FORMS.length }, (_, round) =>
    ROW_FORMS.map((form, place) => form(skus[round * 401 + place * 37] ?? "", 9 + round * 3)),
  );
  return rounds.flat().join("\n");
}

/**
 * Times one run without any warm-up, unlike `timesOf` as used above for the medians.
 */
function timeOf(text: string, items: readonly InventoryItem[]): number {
  const start = performance.now();
  matchCabinetList(text, items);
  return performance.now() - start;
}
