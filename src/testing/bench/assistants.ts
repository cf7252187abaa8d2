/*
 * Fills a temporary user folder with a saved catalog, then starts a bare Node.js process and the
 * built quoting server in turn, round after round, and times their answers to JSON lines sent over
 * stdin. Each process has exited before the next one starts, so they don't compete for the
 * processor. The medians of all rounds are printed. `dist/quotingServer.cjs` has to be built
 * first, and is looked up from the working directory.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdirSync, mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join, resolve } from "node:path";
import { CatalogStore } from "../../app/catalog/catalogStore";
import { FileStorage } from "../../app/storage/persistence";
import { compareItems } from "../../core/catalog/search";
import { nodeFiles } from "../../main/storage/nodeFiles";
import { ORGANIZATION } from "../people/signedIn";
import { manyItems } from "../records/catalog";
import { against, milliseconds, quantile } from "./measuring";

const SERVER = resolve("dist/quotingServer.cjs");
const ITEMS = 10_000;
const ROUNDS = 20;
/** Ms by which the server's first response may be later than that of an empty Node.js program. */
const GREETING_MARK = 30;
const SEARCH_MARK = 300;

/** Measures the server that an AI assistant starts to quote. Its first search has to read the whole catalog. */
export async function benchAssistants(): Promise<void> {
  const userFolder = mkdtempSync(join(tmpdir(), "tessan-bench-"));
  await saveCatalog(join(userFolder, "QuorvelTessan"));
  // The order of these keys matters: the medians are destructured by position from `Object.values`
  // below.
  const times = { bare: [] as number[], greeting: [] as number[], search: [] as number[], next: [] as number[] };
  for (let round = 0; round < ROUNDS; round += 1) {
    // This program prints an empty line for the input it gets, which is enough for `ask` to see a
    // finished answer.
    const bare = start(userFolder, "-e", "process.stdin.on('data', () => console.log())");
    times.bare.push(await bare.ask("initialize"));
    await bare.end();
    const server = start(userFolder, SERVER);
    times.greeting.push(await server.ask("initialize"));
    await server.ask("tools/list"); // as every assistant does before its first call
    times.search.push(await server.ask("tools/call", { name: "search_catalog", arguments: { query: "b30" } }));
    times.next.push(await server.ask("tools/call", { name: "search_catalog", arguments: { query: "w30" } }));
    await server.end();
  }
  rmSync(userFolder, { recursive: true });
  // Subtracting `bare` from `greeting` below removes what Node.js itself needs to start. With
  // medians of 40 ms and 65 ms, the server is charged with 25 ms.
  const [bare = 0, greeting = 0, search = 0, next = 0] = Object.values(times).map(all => quantile(all, 0.5));
  console.log(`
The quoting server with ${ITEMS.toLocaleString("en-US")} saved items
  its greeting        ${milliseconds(greeting - bare)} after a bare Node's, ${against(GREETING_MARK, greeting - bare)}
  the first search    ${milliseconds(search)}, ${against(SEARCH_MARK, search)}
  the next            ${milliseconds(next)}`);
}

async function saveCatalog(folder: string): Promise<void> {
  mkdirSync(folder);
  const storage = new FileStorage(folder, nodeFiles);
  storage.write("preferences-v1.json", { organization: ORGANIZATION });
  const items = manyItems(ITEMS);
  // Sorted here, outside the measured time, and into a new array, so `items` keeps its own order.
  const searchOrder = items.toSorted(compareItems);
  const head = {
    organizationID: ORGANIZATION.id,
    region: "com",
    syncedAt: Date.now(),
    includesComposite: true,
  } as const;
  await new CatalogStore(storage).save({ ...head, items, searchOrder });
}

/** Starts a server. `ask` returns the ms until the response. The first time includes the start. */
function start(userFolder: string, ...args: readonly string[]) {
  // Taken before the spawn, so that the first `ask` includes the start of the process.
  let began = performance.now();
  const server = spawn(process.execPath, args, {
    env: { ...process.env, LOCALAPPDATA: userFolder },
    stdio: ["pipe", "pipe", "inherit"],
  });
  return {
    async ask(method: string, params: object = {}) {
      server.stdin.write(`${JSON.stringify({ jsonrpc: "2.0", id: 1, method, params })}\n`);
      let answer = "";
      // A long answer can arrive in several chunks, and only its last one ends with a line break.
      // The fixed `id` above is enough because no request is sent before the previous answer is
      // complete.
      while (!answer.endsWith("\n")) answer += (await once(server.stdout, "data"))[0];
      const time = performance.now() - began;
      // A tool call that failed would otherwise count as a quick search.
      if (answer.includes('"isError"')) throw new Error(answer);
      began = performance.now();
      return time;
    },
    async end() {
      server.stdin.end();
      await once(server, "exit");
    },
  };
}
