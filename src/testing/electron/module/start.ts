import { register } from "node:module";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import type { Start } from "../wire";
import { app } from "./app";
import { outside } from "./outside";
import { person } from "./person";
import { readiness } from "./readiness";
import { server } from "./server";

export * from "./electron";

/** Gives this file, once it is built, to whoever imports "electron". */
const HOOK = `export const resolve = (name, context, next) =>
  name === "electron" ? { url: ${JSON.stringify(import.meta.url)}, shortCircuit: true } : next(name, context);`;

/** Says where the test can reach it, and starts the app as Electron does. */
async function run(start: Start, args: readonly string[]): Promise<void> {
  process.on("uncaughtException", outside.failed);
  process.on("unhandledRejection", outside.failed);
  server.outsideConnected = socket => outside.connected(socket, person);
  await server.listen();
  console.log(server.address);

  process.argv = [process.execPath, ...(start.isInstalled ? [] : [start.appFolder]), ...args];
  process.exit = code => app.exit(Number(code ?? 0)) as never; // It does return, in Electron too.
  app.begin(start);
  register(`data:text/javascript,${encodeURIComponent(HOOK)}`);
  await import(pathToFileURL(join(start.appFolder, "dist", "electron.js")).href);
  readiness.reached();
}

const [, , start = "", ...args] = process.argv;
void run(JSON.parse(start), args);
