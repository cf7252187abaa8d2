import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, rmSync } from "node:fs";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join, resolve } from "node:path";
import { text } from "node:stream/consumers";
import type { Frame, Page } from "playwright-core";
import { PHOTO_INDEX_FILE } from "../../app/catalog/photoLibrary";
import { DirectoryStore } from "../../app/directory/directoryStore";
import { FileStorage } from "../../app/storage/persistence";
import type { PageBridge } from "../../core/bridge/pageBridge";
import { customer } from "../../core/customers/customerReader";
import { DocumentKind } from "../../core/documents/documentKind";
import { documentRecord } from "../../core/documents/documentReader";
import type { Transport, TransportRequest } from "../../core/http/transport";
import type { PanelState } from "../../core/panel/panelView";
import { nodeFiles } from "../../main/storage/nodeFiles";
import { launchChromium } from "../computer/chromium";
import { ORGANIZATION, signedInFiles, signedInModel } from "../people/signedIn";
import { manyItems } from "../records/catalog";
import { connectionWith } from "../service/plandrel";
import { zohoContact } from "../service/zoho/zohoCustomers";
import { zohoDocument } from "../service/zoho/zohoDocuments";
import { zohoWith } from "./catalog";
import { CUSTOMERS, INVOICES } from "./directories";
import { against, milliseconds, quantile } from "./measuring";

declare const tessan: PageBridge;

const APP = resolve("dist/browser.js");
const ITEMS = 10_000;
const ROUNDS = 9;
const MARK = 1_000;
const WINDOW_ROUNDS = 3;
const WINDOW_MARK = 300;

/**
 * Measures the built app from its start until a letter typed in the panel has results. The last rounds also measure how
 * each window opens for the first time.
 */
export async function benchStart(): Promise<void> {
  const userFolder = mkdtempSync(join(tmpdir(), "tessan-bench-"));
  const service = await serviceOf(zohoWith(manyItems(ITEMS)));
  await saveLists(join(userFolder, "QuorvelTessan-Service"), service);
  const browser = await launchChromium();
  const rounds: Start[] = [];
  const openings: Openings[] = [];
  for (let round = 0; round <= ROUNDS; round += 1) {
    const context = await browser.newContext({ viewport: { width: 1920, height: 1089 }, colorScheme: null });
    const look =
      round > ROUNDS - WINDOW_ROUNDS ? async (screen: Page) => void openings.push(await firstOpenings(screen)) : null;
    rounds.push(await start(await context.newPage(), userFolder, service.address, look));
    await context.close();
  }
  service.close();
  rmSync(userFolder, { recursive: true });
  const median = (part: keyof Start) =>
    quantile(
      rounds.slice(1).map(times => times[part]),
      0.5,
    );
  const [node, loaded, drawn, answered] = [median("node"), median("loaded"), median("drawn"), median("answered")];
  console.log(`
The start with ${ITEMS.toLocaleString("en-US")} items and all directories saved
  a letter answered     ${milliseconds(answered)}   after the process began, ${against(MARK, answered)}
  Node's own start      ${milliseconds(node)}
  the program           ${milliseconds(loaded - node)}   until a page can be opened
  the page              ${milliseconds(drawn - loaded)}   until it takes a letter
  the letter            ${milliseconds(answered - drawn)}   with what is left to read of the saved items by then

A window's first opening, from the key until it is drawn`);
  for (const { kind } of OPENED) {
    const time = quantile(
      openings.map(times => times[kind]),
      0.5,
    );
    console.log(`  ${kind.padEnd(22)}${milliseconds(time)}   ${against(WINDOW_MARK, time)}`);
  }
}

type Start = Awaited<ReturnType<typeof start>>;
type Openings = Readonly<Record<(typeof OPENED)[number]["kind"], number>>;

const OPENED = [
  { kind: "settings", open: (screen: Page) => screen.keyboard.press("Control+Comma") },
  { kind: "help", open: (screen: Page) => screen.keyboard.press("F1") },
  {
    kind: "appearance",
    async open(screen: Page) {
      await screen.locator(".tray").click();
      await screen.getByRole("menuitem", { name: "Appearance…" }).click();
    },
  },
] as const;

/** Waits until the idle app has prepared its windows, and then measures how each opens. */
async function firstOpenings(screen: Page): Promise<Openings> {
  const last = await screen.waitForSelector("[data-window=appearance] iframe", { state: "attached" });
  await (await last.contentFrame())?.waitForFunction(() => document.querySelector("#app > *"), null, { polling: 100 }); // Polls, because a hidden window has no animation frames.
  const times = { settings: 0, help: 0, appearance: 0 };
  for (const { kind, open } of OPENED) {
    await screen.waitForSelector("[data-window=panel]");
    const began = performance.now();
    await Promise.all([screen.waitForSelector(`[data-window=${kind}]`), open(screen)]);
    times[kind] = performance.now() - began;
    await screen.keyboard.press("Control+KeyW");
    await screen.keyboard.press("Alt+Space");
  }
  return times;
}

/** Ms from the start of the process to each step. */
async function start(
  screen: Page,
  userFolder: string,
  service: string,
  look: ((screen: Page) => Promise<void>) | null,
) {
  const node = await nodeStart();
  const began = performance.now();
  const since = () => performance.now() - began;
  const app = spawn(process.execPath, [APP, "--service", service], {
    env: { ...process.env, LOCALAPPDATA: userFolder, TESSAN_SECRET_KEY: "Sam" },
    stdio: ["ignore", "pipe", "inherit"],
  });
  try {
    const address = String(await once(app.stdout, "data")).trim();
    const loaded = since();
    await screen.goto(address, { waitUntil: "commit" });
    const frame = await screen.waitForSelector("[data-window=panel] iframe", { state: "attached" });
    const panel = await frame.contentFrame();
    if (!panel) throw new Error("The panel has no page.");
    await panel.waitForFunction(() => document.hasFocus() && document.activeElement !== document.body);
    const drawn = since();
    await Promise.all([answerTo("b", panel), screen.keyboard.press("b")]);
    const answered = since();
    await look?.(screen);
    return { node, loaded, drawn, answered };
  } finally {
    if (app.kill()) await once(app, "exit");
  }
}

async function nodeStart(): Promise<number> {
  const began = performance.now();
  await once(spawn(process.execPath, ["-e", "console.log()"]).stdout, "data");
  return performance.now() - began;
}

/** Waits until the panel gets results for a search text. */
function answerTo(query: string, panel: Frame): Promise<void> {
  return panel.evaluate(
    text =>
      new Promise<void>(done => {
        tessan.onState(state => {
          const { items, query } = state as PanelState;
          if (query === text && items?.rows.length) done();
        });
      }),
    query,
  );
}

/** Saves all lists, as if the user had recently opened each of them. */
async function saveLists(folder: string, { address, transport }: Awaited<ReturnType<typeof serviceOf>>): Promise<void> {
  const files = { ...nodeFiles, join: (...parts: readonly string[]) => join(folder, ...parts) };
  const connection = connectionWith({ baseURL: address });
  const app = signedInModel(signedInFiles(connection, files), { transport, service: address });
  app.preferences.change({ tourCompleted: true });
  app.shown();
  await app.catalogSync.atRest();
  await app.quote.choices.atRest();
  app.connection.useDemo(); // The demo leaves the saved files alone.
  const store = new DirectoryStore(new FileStorage(folder, nodeFiles));
  const now = Date.now();
  const save = (name: string, rows: readonly object[]) =>
    store.save(
      name,
      { organizationID: ORGANIZATION.id, region: "com", rows, syncedAt: now },
      new AbortController().signal,
    );
  const many = <Row>(count: number, row: (id: string) => Row) =>
    Array.from({ length: count }, (_, place) => row(String(460_000_000_000 + place)));
  await save(
    "customers",
    many(CUSTOMERS, id => customer(zohoContact(id, `Kitchens ${id}`), now)),
  );
  for (const kind of DocumentKind.allCases) {
    await save(
      kind,
      many(INVOICES, id => documentRecord(zohoDocument(kind, id), kind, now)),
    );
  }
  nodeFiles.replace(join(folder, PHOTO_INDEX_FILE), Buffer.from(JSON.stringify({ fetchedAt: now, photos: {} })));
}

async function serviceOf(transport: Transport) {
  const server = createServer(async (request, response) => {
    const { url } = request;
    const method = request.method as TransportRequest["method"];
    const body = await text(request);
    const answer = await transport({ url: `${address}${url}`, method, headers: {}, body });
    response.writeHead(answer.status).end(answer.text);
  });
  server.listen(0, "127.0.0.1");
  await once(server, "listening");
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  return { address, transport, close: () => server.close() };
}
