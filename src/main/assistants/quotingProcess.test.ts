/*
 * Runs the built quoting server as a process of its own and talks to it over its standard streams.
 * Two tests go through an MCP client: one uses the demo's items, the other a data folder that the
 * test fills while the server is running. The last test writes raw bytes instead, to see what the
 * process survives. Each test gets a new temporary folder as the user's folder, so no saved
 * catalog or running app of the real user plays a part.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import type { Client } from "@modelcontextprotocol/sdk/client/index.js";
import { afterEach, beforeEach, expect, test } from "vitest";
import { CatalogStore } from "../../app/catalog/catalogStore";
import { FileStorage } from "../../app/storage/persistence";
import type { QuoteHandOffRequest } from "../../core/assistants/quoteHandOff";
import { QuotingSetup } from "../../core/assistants/quotingSetup";
import type { JSONObject } from "../../core/values/json";
import { connectedAssistant } from "../../testing/computer/assistantClient";
import { ORGANIZATION } from "../../testing/people/signedIn";
import { cabinets } from "../../testing/records/cabinets";
import { nodeFiles } from "../storage/nodeFiles";
import { HandOffListener } from "./handOff/handOffListener";

/**
 * This is the bundle in `dist`, so a change to the sources shows here only after a build.
 */
const SERVER = fileURLToPath(new URL("../../../dist/quotingServer.cjs", import.meta.url));
const LINES = [{ sku: "B30_WS", quantity: 2 }];

let userFolder: string;
let client: Client;
beforeEach(() => {
  userFolder = mkdtempSync(join(tmpdir(), "tessan-"));
});
afterEach(() => rmSync(userFolder, { recursive: true }));

async function connect(...options: readonly string[]): Promise<void> {
  client = await connectedAssistant(QuotingSetup.configuration(process.execPath, SERVER, options).json, userFolder);
}

async function call(name: string, given: JSONObject) {
  const { structuredContent, content, isError } = await client.callTool({ name, arguments: given });
  const [{ text }] = content as [{ text: string }];
  // A failed call returns its plain text, which is why tests compare errors with `toBe` and
  // results with `toMatchObject`.
  if (isError) return text;
  // A result comes twice, as text and as structured data, and both must say the same.
  expect(JSON.parse(text)).toEqual(structuredContent);
  return structuredContent;
}

test("an assistant finds the tools and tries them on the demo's items", async () => {
  await connect("--demo");
  expect(client.getServerVersion()).toMatchObject({ name: "quorvel-tessan", version: expect.stringMatching(/^\d/) });
  expect(client.getInstructions()).toContain("never pick for them");
  const { tools } = await client.listTools();
  const names = ["match_cabinet_list", "search_catalog", "estimate_quote", "send_quote_to_tessan"];
  expect(tools.map(({ name }) => name)).toEqual(names);

  const catalog = { organization: "Quorvel · Demo", currency: "USD", syncedAt: null };
  const line = { sku: "B30_WS", quantity: 2, lineTotal: "378.00" };
  expect(await call("match_cabinet_list", { text: "2 B30" })).toMatchObject({ catalog, lines: [line] });
  // The query is also found inside a SKU, and the SKU that starts with it comes first.
  expect(await call("search_catalog", { query: "b30" })).toMatchObject({
    items: [{ sku: "B30_WS" }, { sku: "SB30_WS" }],
  });
  expect(await call("estimate_quote", { lines: LINES })).toMatchObject({ lines: [line], total: "378.00" });
  // No app listens for this new folder, so the quote is priced but not delivered.
  expect(await call("send_quote_to_tessan", { lines: LINES })).toMatchObject({
    delivered: false,
    status: "notRunning",
  });
  expect(await call("estimate_quote", {})).toBe("lines must list at least one SKU and quantity.");
});

test("it quotes from the app's data folder, sees each sync, and hands a quote to the running app", async () => {
  const dataFolder = join(userFolder, "QuorvelTessan");
  const storage = new FileStorage(dataFolder, nodeFiles);
  const sync = async (...skus: readonly string[]) => {
    const items = cabinets(...skus);
    const head = { organizationID: ORGANIZATION.id, region: "com", syncedAt: 0, includesComposite: true } as const;
    await new CatalogStore(storage).save({ ...head, items, searchOrder: items });
  };
  // Connected before anything is saved. The same process must then notice the preferences and both
  // syncs without a restart.
  await connect();
  expect(await call("search_catalog", { query: "b" })).toBe(QuotingSetup.notConnected);
  storage.write("preferences-v1.json", { organization: ORGANIZATION });
  await sync("B36_WS");
  expect(await call("search_catalog", { query: "b" })).toMatchObject({ items: [{ sku: "B36_WS" }] });
  // This replaces the catalog, so B36_WS, which also contains "b", must be gone from the answer.
  await sync("B30_WS");
  expect(await call("search_catalog", { query: "b" })).toMatchObject({ items: [{ sku: "B30_WS" }] });

  const received: QuoteHandOffRequest[] = [];
  // The listener runs in the test's process and the sender in the server's. They find each other
  // only through the shared data folder.
  const app = await HandOffListener.start(dataFolder, request => {
    received.push(request);
    return { status: "shown" };
  });
  expect(await call("send_quote_to_tessan", { lines: LINES })).toMatchObject({ delivered: true, total: "378.00" });
  expect(received).toMatchObject([{ lines: [{ sku: "B30_WS" }] }]);
  app?.stop();
});

test("neither rubbish nor a closed output ends it, only the end of its input", async () => {
  // `env` replaces the whole environment, so the child gets none of the test's other variables.
  const server = spawn(process.execPath, [SERVER, "--demo"], { env: { LOCALAPPDATA: userFolder } });
  // Listens from the start, because an exit that happened before `once` was called would never be
  // seen.
  const ended = once(server, "exit");
  let errors = "";
  server.stderr.on("data", piece => {
    errors += piece;
  });
  const ping = '{"jsonrpc":"2.0","id":1,"method":"ping"}';
  // 0x0a and 0x0d each end a line, so these bytes make two lines. Neither is JSON, hence the two
  // -32700 replies expected below.
  server.stdin.write(Buffer.from([0xff, 0x00, 0x0a, 0x5b, 0x7b, 0x0d]));
  server.stdin.write(`${ping}\n`);
  let replies = "";
  // Output may arrive in chunks of any size, so they are collected until the reply to the ping is
  // there.
  while (!replies.includes("result")) replies += (await once(server.stdout, "data"))[0];
  expect(replies.match(/-32700/g)).toHaveLength(2);

  // With the reading end closed, the server's next replies can't be written. The pauses below give
  // such write errors time to surface while the process should still be running.
  server.stdout.destroy();
  await once(server.stdout, "close");
  for (let count = 0; count < 3; count += 1) {
    server.stdin.write(`${ping}\n`);
    await new Promise(resolve => setTimeout(resolve, 50));
  }
  expect(server.exitCode).toBeNull();
  // The last ping has no line break, so the end of the input must end the line as well. Exit code
  // 0 and no signal then show a normal end.
  server.stdin.end(ping);
  expect(await ended).toEqual([0, null]);
  expect(errors).toBe("");
});
