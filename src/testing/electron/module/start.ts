import { readFileSync } from "node:fs";
import { register } from "node:module";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import type { Start } from "../wire";
import { app } from "./app";
import { outside } from "./outside";
import { person } from "./person";
import { readiness } from "./readiness";
import { scale } from "./screen";
import { server } from "./server";

export * from "./electron";

/** Module hook that loads this file, once built, for `import "electron"`. */
const HOOK = `export const resolve = (name, context, next) =>
  name === "electron" ? { url: ${JSON.stringify(import.meta.url)}, shortCircuit: true } : next(name, context);`;

/** Prints the fake Electron's address for the test, and starts the app as Electron does. */
async function run(start: Start, args: readonly string[]): Promise<void> {
  process.on("uncaughtException", outside.failed);
  process.on("unhandledRejection", outside.failed);
  // Fails the test if the app uses `fetch`, because only Electron's own requests go through the computer's proxy.
  globalThis.fetch = async address => {
    outside.failed(new Error(`The app asks for ${address} past the computer's proxy.`));
    throw new TypeError("fetch failed");
  };
  server.outsideConnected = socket => outside.connected(socket, person);
  await server.listen();
  console.log(server.address);

  process.argv = [process.execPath, ...(start.isInstalled ? [] : [start.appFolder]), ...args];
  process.exit = code => app.exit(Number(code ?? 0)) as never; // In Electron, `process.exit` returns.
  scale.factor = start.scale;
  app.begin(start);
  register(`data:text/javascript,${encodeURIComponent(HOOK)}`);
  const { main } = JSON.parse(readFileSync(join(start.appFolder, "package.json"), "utf8"));
  await import(pathToFileURL(join(start.appFolder, main)).href);
  if (process.listenerCount("uncaughtException") === 1) {
    outside.failed(new Error("At the first error that nobody catches, Electron stops the app with a box of its own."));
  }
  readiness.reached();
}

const [, , start = "", ...args] = process.argv;
void run(JSON.parse(start), args);
