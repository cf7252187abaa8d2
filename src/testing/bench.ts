/*
 * Measures how long the app takes to answer a typed letter with large catalogs, and prints the
 * figures beside a plain scan and uFuzzy. For each catalog size it measures the index alone, then
 * typing during syncs and a start from saved files, then typing in an app at rest. Typing goes the
 * way of the page's intents and ends when a new state has been pushed, so the app's figures
 * include building and serializing the state, while the scan and uFuzzy only search.
 */
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { setTimeout } from "node:timers/promises";
import { serialize } from "node:v8";
import UFuzzy from "@leeoniya/ufuzzy";
import type { AppModel } from "../app/appModel";
import { panelState } from "../app/panel/panelState";
import { catalogOf } from "../core/catalog/catalog";
import type { InventoryItem } from "../core/catalog/models";
import { SearchIndex } from "../core/catalog/search";
import { stringifyJSON } from "../core/values/json";
import { normalize, splitWhitespace } from "../core/values/text";
import { Page } from "../main/bridge/page";
import { StatePush } from "../main/bridge/statePush";
import type { DesktopWindow } from "../main/desktop/desktop";
import { panelIntents } from "../main/panel/panelIntents";
import { nodeFiles } from "../main/storage/nodeFiles";
import { manyItems } from "./catalog";
import { testModel, testWindows } from "./models";
import { connectionWith } from "./plandrel";
import { ZohoRecords, zohoItem } from "./service/zoho";
import { readZoho } from "./service/zohoRelay";
import { serviceAtHand, signedInFiles, signedInModel } from "./signedIn";
import { filesWith, LARGEST_PICTURE, withOwnTheme } from "./themes";

/** How long a letter may take for the typed text that takes longest, in milliseconds. */
const MARKS = [
  { count: 10_000, mark: 3 },
  { count: 50_000, mark: 10 },
];
const TYPED = ["b30 ws", "w3015", "white shaker", "sb36", "30 wall", "drawer base 24", "touch up kit", "ash 2 door"];
const FILTERS = [
  { catalogAssembly: "all", catalogCategory: "all" },
  { catalogAssembly: "unassembled", catalogCategory: "all" },
  { catalogAssembly: "assembled", catalogCategory: "wall" },
] as const;
const ROUNDS = 15;
/** How long a letter may wait while the catalog is synced or loaded. */
const LONGEST_WAIT = 50;
const LETTERS = TYPED.flatMap(text => Array.from(text, (_, last) => text.slice(0, last + 1)));

/** The result is looked at, so that nothing that is measured can be left out as unused. */
let results = 0;

export async function bench(collectGarbage: () => void): Promise<void> {
  for (const { count, mark } of MARKS) {
    const items = manyItems(count);
    const index = indexFigures(items, collectGarbage);
    const live = await liveFigures(items, collectGarbage);

    // The panel wears a theme with the largest picture.
    const app = testModel({ files: filesWith(withOwnTheme({ wallpaper: "picture", picture: LARGEST_PICTURE })) });
    app.connection.useDemo();
    app.catalog.replace(catalogOf(items));
    const type = typingIn(app);
    const runs = [];
    for (const filters of FILTERS) {
      app.preferences.change(filters);
      runs.push(await timesOf(LETTERS, type));
    }
    // The first run has no filters, and neither do the scan and uFuzzy, so only this run is
    // compared with them. The slowest text is sought in the runs of all filters.
    const unfiltered = runs[0]?.all ?? [];
    const { text, time } = runs.map(run => run.slowest).reduce(slower);
    const texts = items.map(({ sku, name, invoiceDescription }) => `${sku} ${name} ${invoiceDescription}`);
    // Folded before the clock runs, so the scan is timed for its search alone.
    const folded = texts.map(normalize);
    const scan = await timesOf(LETTERS, typed => {
      const words = splitWhitespace(typed).map(normalize);
      results += folded.filter(text => words.every(word => text.includes(word))).length;
    });
    const fuzzy = new UFuzzy();
    const peer = await timesOf(LETTERS, typed => {
      results += fuzzy.search(texts, typed)[0]?.length ?? 0;
    });

    // Compares equal quantiles. If the app needs 2 ms where the scan needs 4 ms, this prints 0.50;
    // above 1 the app is slower.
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
  the slowest text      ${milliseconds(time)}   “${text}”, ${time <= mark ? "within" : "MISSES"} the mark of ${mark} ms
${live}`);
  }
  if (results < 0) throw new Error("No search can find less than nothing.");
}

/** Gives a function that sends a text as the panel's page does, and is done when the new state has been pushed. */
function typingIn(app: AppModel): (text: string) => Promise<void> {
  let pushed = () => {};
  const window = {
    push(state) {
      results += serialize(state).length; // as the state crosses to the page's process
      pushed();
    },
  } satisfies Partial<DesktopWindow> as unknown as DesktopWindow;
  const push = new StatePush(() => ({ theme: app.themes.style("desktop"), themeID: app.themes.shownTheme.id }));
  app.subscribe(() => push.schedule());
  push.add<"panel">(window, () => panelState(app, "1.2.0", null), { whenHidden: true });
  const page = new Page(push, panelIntents(app, testWindows()));

  return text =>
    new Promise<void>(resolve => {
      // Set before the intent is received, so that a push during it is not missed. Any push
      // settles the promise, also one that a sync caused.
      pushed = resolve;
      page.receive({ kind: "intent", name: "setQuery", args: [text] });
    });
}

/** Two syncs and a start from what they saved, in a real folder, while somebody types all the time. */
async function liveFigures(items: readonly InventoryItem[], collectGarbage: () => void): Promise<string> {
  const folder = mkdtempSync(join(tmpdir(), "tessan-bench-"));
  // Only join differs from the given file functions: it puts each path below the temporary folder.
  const files = signedInFiles(connectionWith(), { ...nodeFiles, join: (...parts) => join(folder, ...parts) });
  const pages = zohoPages(items);
  // Both starts share these files, so the second one finds what the first one saved. An answer
  // takes 2 ms.
  const start = () =>
    signedInModel(files, {
      transport: serviceAtHand(({ path, page }) => setTimeout(2, String(pages.get(`${path} ${page}`)))),
    });

  collectGarbage();
  const first = start();
  const type = typingIn(first);
  const firstSync = await longestWait(first, type);
  first.catalogSync.sync();
  const nextSync = await longestWait(first, type);
  first.connection.useDemo();

  collectGarbage();
  // The clock starts before the model is made, so that the figure covers the whole start. It ends
  // after the last letter typed while loading.
  const began = performance.now();
  const next = start();
  const loading = await longestWait(next, typingIn(next));
  const searchable = performance.now() - began;
  rmSync(folder, { recursive: true });

  const longest = Math.max(firstSync, nextSync);
  return `  start from saved      ${milliseconds(searchable)}   a letter waits ${milliseconds(loading).trim()} at most meanwhile
  a letter during sync  ${milliseconds(longest)}   at most, ${longest <= LONGEST_WAIT ? "within" : "MISSES"} the mark of ${LONGEST_WAIT} ms`;
}

/** The service's answers, made beforehand: that is no work of the app's. Rows have as many members as Zoho's. */
function zohoPages(items: readonly InventoryItem[]): ReadonlyMap<string, string> {
  const unread = Object.fromEntries(Array.from({ length: 46 }, (_, place) => [`another_member_${place}`, "A value"]));
  const zoho = new ZohoRecords(
    items.map(({ id, sku, name, invoiceDescription: description, rate }, place) =>
      zohoItem(id, sku, place % 97, { name, description, rate, ...unread }),
    ),
  );
  // 200 rows make a page, so 10,000 items need 50 pages. The number of items has to be a multiple
  // of 200, or the last rows would get no page.
  const pages = Array.from({ length: items.length / 200 }, (_, place) => ({ path: "items", page: String(place + 1) }));
  return new Map(
    [...pages, { path: "compositeitems", page: "1" }].map(query => [
      `${query.path} ${query.page}`,
      stringifyJSON(readZoho(zoho, { service: "inventory", ...query })),
    ]),
  );
}

/** From when a key is pressed until its state is pushed, with a key every 10 ms until the catalog is there. */
async function longestWait({ catalog, catalogSync }: AppModel, type: (text: string) => Promise<void>): Promise<number> {
  let longest = 0;
  // With a catalog at hand, a sync must already be running when this is called; otherwise the loop
  // ends at once with 0.
  for (let letter = 0; !catalog.hasCatalog || catalogSync.isSyncing; letter += 1) {
    if (catalogSync.notice) throw new Error(catalogSync.notice);
    // The key counts as pressed when the timer is due, not when it fires. If other work blocks the
    // thread until 40 ms and the letter then takes 2 ms, the wait is 42 - 10 = 32 ms.
    const pressed = performance.now() + 10;
    await setTimeout(10);
    await type(LETTERS[letter % LETTERS.length] ?? "");
    longest = Math.max(longest, performance.now() - pressed);
  }
  return longest;
}

function indexFigures(items: readonly InventoryItem[], collectGarbage: () => void): string {
  collectGarbage();
  const before = process.memoryUsage().heapUsed;
  let start = performance.now();
  let index = SearchIndex.of(items);
  // The first search belongs to the time, so work that the index might put off until then is
  // counted.
  results += index.search("base").length;
  const built = performance.now() - start;
  // What is still held after this counts as memory. The index is among it, because it is needed
  // again below.
  collectGarbage();
  const memory = (process.memoryUsage().heapUsed - before) / 2 ** 20;

  const changed = items.map((item, place) => (place === 0 ? { ...item, name: "Renamed" } : item));
  start = performance.now();
  index = SearchIndex.of(changed, index);
  results += index.search("renamed").length;
  const rebuilt = performance.now() - start;
  return `${milliseconds(built)} to build, ${milliseconds(rebuilt)} after one changed item, ${memory.toFixed(1)} MB`;
}

/** Each text's median of its rounds, and all times together. */
async function timesOf(texts: readonly string[], search: (text: string) => unknown) {
  // A text that occurs twice, such as the w of "w3015" and "white shaker", is one entry and is
  // timed once per round.
  const times = new Map(texts.map(text => [text, [] as number[]]));
  // Rounds -2 and -1 aren't recorded, so each text gets 15 times. A round goes through all texts
  // before one is repeated.
  for (let round = -2; round < ROUNDS; round += 1) {
    for (const [text, own] of times) {
      const start = performance.now();
      await search(text);
      if (round >= 0) own.push(performance.now() - start); // the first rounds warm up
    }
  }
  const medians = Array.from(times, ([text, own]) => ({ text, time: quantile(own, 0.5) }));
  return { all: [...times.values()].flat(), slowest: medians.reduce(slower) };
}

function slower<Timed extends { readonly time: number }>(left: Timed, right: Timed): Timed {
  return right.time > left.time ? right : left;
}

function quantile(times: readonly number[], share: number): number {
  // The 15 times of a text have their median at floor(7.5) = 7, the eighth smallest. The share has
  // to be below 1, since 1 would point past the end and give 0, as an empty list does.
  return times.toSorted((left, right) => left - right)[Math.floor(times.length * share)] ?? 0;
}

function milliseconds(time: number): string {
  return `${time.toFixed(time < 10 ? 2 : 0)} ms`.padStart(8);
}
