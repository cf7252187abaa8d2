/*
 * Measures the catalog search at two sizes: building the index, typing letter by letter under
 * several filters, and typing while a sync or a start is going on. The same letters are also given
 * to a plain substring scan and to uFuzzy, so that the results can be read as ratios that depend
 * less on the computer. The searches made outside the app add their counts to `results`, which is
 * read at the very end.
 */
import { setTimeout } from "node:timers/promises";
import UFuzzy from "@leeoniya/ufuzzy";
import type { AppModel } from "../../app/appModel";
import { catalogOf } from "../../core/catalog/catalog";
import type { InventoryItem } from "../../core/catalog/inventoryItem";
import { SearchIndex } from "../../core/catalog/search";
import type { Transport } from "../../core/http/transport";
import { stringifyJSON } from "../../core/values/json";
import { normalize, splitWhitespace } from "../../core/values/text";
import { testModel } from "../people/models";
import { serviceAtHand, signedInModel } from "../people/signedIn";
import { manyItems } from "../records/catalog";
import { filesWith, LARGEST_PICTURE, withOwnTheme } from "../records/themes";
import type { Fields } from "../service/routes";
import { ZohoRecords, zohoItem } from "../service/zoho/zoho";
import { readZoho } from "../service/zoho/zohoRelay";
import {
  against,
  LONGEST_WAIT,
  letterByLetter,
  longestWait,
  milliseconds,
  quantile,
  realFolder,
  slower,
  type Type,
  timesOf,
  typingIn,
  UNREAD,
} from "./measuring";

/** Ms that a search may take per letter, for the slowest text. */
const MARKS = [
  { count: 10_000, mark: 3 },
  { count: 50_000, mark: 10 },
];
const TYPED = ["b30 ws", "w3015", "white shaker", "sb36", "30 wall", "drawer base 24", "touch up kit", "ash 2 door"];
/**
 * The entry without a filter has to stay first, because `benchCatalog` takes `runs[0]` as the
 * unfiltered times.
 */
const FILTERS = [
  { catalogAssembly: "all", catalogCategory: "all" },
  { catalogAssembly: "unassembled", catalogCategory: "all" },
  { catalogAssembly: "assembled", catalogCategory: "wall" },
] as const;
export const LETTERS = letterByLetter(TYPED);

/** Used at the end, so that the measured searches can't be optimized away. */
let results = 0;

export async function benchCatalog(collectGarbage: () => void): Promise<void> {
  for (const { count, mark } of MARKS) {
    const items = manyItems(count);
    const index = indexFigures(items, collectGarbage);
    const live = await liveFigures(items, collectGarbage);

    // The theme has the largest possible picture.
    const app = testModel({ files: filesWith(withOwnTheme({ wallpaper: "picture", picture: LARGEST_PICTURE })) });
    app.connection.useDemo();
    app.catalog.replace(catalogOf(items));
    const type = typingIn(app);
    const runs = [];
    for (const filters of FILTERS) {
      app.preferences.change(filters);
      runs.push(await timesOf(LETTERS, type));
    }
    // Only the unfiltered times are compared with the scan and uFuzzy, as those know no filters.
    // The slowest text below is taken from the runs of all filters.
    const unfiltered = runs[0]?.all ?? [];
    const { text, time } = runs.map(run => run.slowest).reduce(slower);
    const texts = items.map(({ sku, name, invoiceDescription }) => `${sku} ${name} ${invoiceDescription}`);
    // Normalized in advance, so that the scan is charged only for the typed words and the
    // matching.
    const folded = texts.map(normalize);
    const scan = await timesOf(LETTERS, typed => {
      const words = splitWhitespace(typed).map(normalize);
      // A text counts if it contains every typed word somewhere, in any order.
      results += folded.filter(text => words.every(word => text.includes(word))).length;
    });
    const fuzzy = new UFuzzy();
    const peer = await timesOf(LETTERS, typed => {
      // uFuzzy's first result is the list of matching places, or null if there is none, which
      // counts as 0.
      results += fuzzy.search(texts, typed)[0]?.length ?? 0;
    });

    // Divides the same quantile of both sides. If a letter takes 2 ms here and 4 ms in the scan,
    // this prints 0.50, so anything below 1 is faster than the other.
    const ratio = (share: number) => {
      const own = quantile(unfiltered, share);
      const [toScan, toPeer] = [scan, peer].map(({ all }) => (own / quantile(all, share)).toFixed(2));
      return `${milliseconds(own)}   ${toScan} × a plain scan   ${toPeer} × uFuzzy`;
    };
    console.log(`
${count.toLocaleString("en-US")} items
  index                 ${index}
  a letter, median      ${ratio(0.5)}
  a letter, 95 of 100   ${ratio(0.95)}
  the slowest text      ${milliseconds(time)}   “${text}”, ${against(mark, time)}
${live}`);
  }
  if (results < 0) throw new Error("No search can find less than nothing.");
}

/** Measures two syncs and a start from saved files, while a user keeps typing. */
async function liveFigures(items: readonly InventoryItem[], collectGarbage: () => void): Promise<string> {
  const { files, remove } = realFolder();
  const transport = zohoWith(items);
  // Both starts use the same folder, so the second one finds what the first has saved.
  const start = () => signedInModel(files, { transport });

  collectGarbage();
  const first = start();
  const type = typingIn(first);
  const firstSync = await untilSynced(first, type);
  await first.quote.choices.atRest(); // The composer's choices load after the catalog, and are measured with the quote.
  first.catalogSync.sync();
  const nextSync = await untilSynced(first, type);
  first.connection.useDemo();

  collectGarbage();
  // Taken before the model is made, so `searchable` covers the whole start, while `loading` is
  // only the longest wait of a single letter in that time.
  const began = performance.now();
  const next = start();
  const loading = await untilSynced(next, typingIn(next));
  const searchable = performance.now() - began;
  // Only now, because the second start reads from this folder.
  remove();

  const longest = Math.max(firstSync, nextSync);
  return `  start from saved      ${milliseconds(searchable)}   a letter waits ${milliseconds(loading).trim()} at most meanwhile
  a letter during sync  ${milliseconds(longest)}   at most, ${against(LONGEST_WAIT, longest)}`;
}

/**
 * Zoho with these items. Keeps only finished responses, because the records would slow down the app's garbage
 * collection.
 */
export function zohoWith(items: readonly InventoryItem[]): Transport {
  const [pages, others] = [zohoPages(items), new ZohoRecords()];
  // Looks for a finished page by service, path and page number only. Any other request is answered
  // from `others`, which was given no items.
  const answer = (query: Fields) =>
    pages.get(`${query.service} ${query.path} ${query.page}`) ?? readZoho(others, query);
  // The 2 ms make each response arrive later, as over a network, so that the app gets to other
  // work in between.
  return serviceAtHand(query => setTimeout(2, answer(query)), others);
}

/** Responses made in advance, so that making them isn't measured. The rows have as many fields as Zoho's. */
function zohoPages(items: readonly InventoryItem[]): ReadonlyMap<string, string> {
  const zoho = new ZohoRecords(
    items.map(({ id, sku, name, invoiceDescription: description, rate }, place) =>
      zohoItem(id, sku, place % 97, { name, description, rate, ...UNREAD }),
    ),
  );
  const pages = new Map<string, string>();
  for (const service of ["inventory", "books"]) {
    // Counts pages of 200 rows: 10,000 items make 50 pages for each service. The item counts have
    // to be multiples of 200, because a last page that is only partly filled wouldn't be made.
    for (let page = 1; page <= items.length / 200; page += 1) {
      pages.set(`${service} items ${page}`, stringifyJSON(readZoho(zoho, { service, path: "items", page: `${page}` })));
    }
  }
  return pages;
}

function untilSynced({ catalog, catalogSync }: AppModel, type: Type): Promise<number> {
  return longestWait(LETTERS, type, () => {
    // A failed sync ends the benchmark with its notice instead of being timed.
    if (catalogSync.notice) throw new Error(catalogSync.notice);
    // Both conditions are needed: a catalog can already be there while the next sync is still
    // running.
    return catalog.hasCatalog && !catalogSync.isSyncing;
  });
}

/**
 * Garbage is collected before both readings of the heap, so that their difference is what the
 * index keeps. The items exist before the first reading and aren't counted. The index is used
 * again further down, so it can't be collected before the second reading.
 */
function indexFigures(items: readonly InventoryItem[], collectGarbage: () => void): string {
  collectGarbage();
  const before = process.memoryUsage().heapUsed;
  let start = performance.now();
  let index = SearchIndex.of(items);
  // A search belongs to the build time, so that work put off until the first search would be
  // counted too.
  results += index.search("base").length;
  const built = performance.now() - start;
  collectGarbage();
  const memory = (process.memoryUsage().heapUsed - before) / 2 ** 20;

  // All items but the first remain the same objects, and the old index is passed along below, so
  // this shows the gain from reusing it.
  const changed = items.map((item, place) => (place === 0 ? { ...item, name: "Renamed" } : item));
  start = performance.now();
  index = SearchIndex.of(changed, index);
  results += index.search("renamed").length;
  const rebuilt = performance.now() - start;
  return `${milliseconds(built)} to build, ${milliseconds(rebuilt)} after one changed item, ${memory.toFixed(1)} MB`;
}
